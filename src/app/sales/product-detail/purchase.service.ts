import { Injectable, inject } from '@angular/core';

import { afterPaint } from '@core/after-paint';
import { SharedService } from '@core/feedback/shared.service';
import { BalanceService } from '@session/balance/balance.service';
import { PurchaseResultsService } from '../purchase-result/purchase-results.service';
import { Sale, SaleTicket } from '../purchase-result/sale-ticket';
import { SalesService } from '../sales-tab/sales.service';
import { purchaseRequest } from './purchase-request';

/** How long a retailer sits before a spinner. The order itself has no time-out. */
const PATIENCE_MS = 60_000;

/** Posts a sale, once, and shows how it ended. */
@Injectable({ providedIn: 'root' })
export class PurchaseService {
  private readonly balanceService = inject(BalanceService);
  private readonly purchaseResultsService = inject(PurchaseResultsService);
  private readonly salesService = inject(SalesService);
  private readonly sharedService = inject(SharedService);

  /** Whether it was sold. Else it resolves when the checkout may be used again. */
  async sell(sale: Sale): Promise<boolean> {
    await afterPaint();
    let ticket: SaleTicket;
    try {
      ticket = await this.sharedService.whileLoading(() => this.order(sale));
    } catch (error) {
      await this.purchaseResultsService.showFailure(error, sale);
      return false;
    }
    // Sold it is, whether or not its ticket can be shown.
    await this.purchaseResultsService.showSuccess(ticket, sale.item).catch(() => undefined);
    return true;
  }

  private async order({ item, receiver }: Sale): Promise<SaleTicket> {
    // The app may be closed before the answer comes.
    await this.balanceService.expectMove().catch(() => undefined);
    const request = purchaseRequest(item, receiver);
    const renew = () => void this.balanceService.renewBalance();
    const answer = this.salesService.postProductPurchase<{ data?: SaleTicket }>(request, item.type.value ?? '');
    // After a failure it may still be booked.
    answer.then(() => this.balanceService.endMove(), renew).catch(console.warn);
    const ticket = answer.then((envelope) => {
      const data = envelope?.response?.data;
      if (!data) throw new Error('A sale without a ticket');
      return data;
    });
    let waiting: ReturnType<typeof setTimeout>;
    const patience = new Promise<never>((_, reject) => {
      waiting = setTimeout(() => {
        renew();
        reject(new Error('No answer to the sale'));
      }, PATIENCE_MS);
    });
    return Promise.race([ticket, patience]).finally(() => clearTimeout(waiting));
  }
}
