import { Injectable, inject } from '@angular/core';

import { Sent, sendOnce } from '@core/http/send-once';
import { ReportActionService } from '../report-action.service';
import { BalanceService } from './balance.service';

/** Sends whatever may move the store's money. The balance is asked for anew after every end of it. */
@Injectable({ providedIn: 'root' })
export class StoreOrdersService {
  private readonly balanceService = inject(BalanceService);
  private readonly reportActionService = inject(ReportActionService);

  async send<A>(call: () => Promise<A>, isProof: (answer: A) => boolean): Promise<Sent<A>> {
    // The app may be closed before the answer comes.
    await this.balanceService.expectMove().catch(() => undefined);
    let isLate = false;
    const answer = (async () => call())();
    const renew = () => {
      if (!isLate) return;
      void this.balanceService.renewBalance();
      // What has been booked meanwhile may stand there as if it could still be done.
      this.reportActionService.refresh();
    };
    answer.then(renew, renew);
    const sent = await sendOnce(() => answer, isProof);
    isLate = true;
    // What isn't done may still be booked, such as a sale that the backend is at: the next start asks anew as well.
    void (sent.outcome === 'done' ? this.balanceService.endMove() : this.balanceService.renewBalance());
    return sent;
  }
}
