/*
 * Turns the outcome of a sent wallet account order into the screen that fits it. An unknown
 * outcome goes to the notice for unanswered orders and a failed one to the failed page; what
 * remains is a success. Only the success reports a coupon and resets the activation, so after the
 * other two the state of the journey is still there.
 */
import { Injectable, Type, inject } from '@angular/core';

import { ActivationModalId } from '@core/constants/constants';
import { DataAnswer } from '@core/http/response-envelope';
import { Sent } from '@core/http/send-once';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationsService } from '@journey/activations.service';
import { UnansweredOrderService } from '@journey/unanswered-order.service';
import { CouponsService } from '../resources/coupons/coupons.service';
import { WalletAccountResult } from './kuvo-money-account-confirmation.service';
import { KuvoMoneyAccountFailedPage } from './kuvo-money-account-failed.page';
import { KuvoMoneyAccountSuccessPage } from './kuvo-money-account-success.page';

/** Opens the screen that says how the order of a wallet account ended, over its confirmation. */
@Injectable({ providedIn: 'root' })
export class KuvoMoneyAccountResultsService {
  private readonly activationsService = inject(ActivationsService);
  private readonly couponsService = inject(CouponsService);
  private readonly modalsService = inject(ModalsService);
  private readonly unansweredOrderService = inject(UnansweredOrderService);

  async show(sent: Sent<DataAnswer<WalletAccountResult | undefined>>, showKuvoMoney: boolean): Promise<void> {
    if (sent.outcome === 'unknown') return this.unansweredOrderService.show('No sabemos si la cuenta quedó abierta');
    if (sent.outcome === 'failed') {
      const errorMessage = sent.result.result_message?.value;
      await this.open(ActivationModalId.failedMFS, KuvoMoneyAccountFailedPage, { errorMessage });
      return;
    }
    // Reached only by an order that went through, so a coupon is not reported as exchanged for a
    // failed or unanswered one. The tracking is not awaited and does not hold up the screen.
    const coupon = this.couponsService.getCurrentCouponsResponse();
    if (coupon) void this.couponsService.tracksSegmentCoupons('Exchange Coupon Succeeded', coupon);
    const { data } = sent.answer.response;
    // `show` settles once this screen is open, not when it is left. The reset hangs on the
    // dismissal because the page still reads ActivationsService after its own document has loaded.
    const modal = await this.open(ActivationModalId.successMFS, KuvoMoneyAccountSuccessPage, { data, showKuvoMoney });
    // However the screen is left, the order ends with it.
    void modal.onWillDismiss().then(() => this.activationsService.reset());
  }

  private open(id: string, screen: Type<unknown>, componentProps: object): Promise<HTMLIonModalElement> {
    // The screen's class is already imported, so `load` merely wraps it in a promise. A tap on the
    // backdrop does not close the modal.
    return this.modalsService.open({ id, load: async () => screen, componentProps, backdropDismiss: false });
  }
}
