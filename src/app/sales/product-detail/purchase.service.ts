import { Injectable, inject } from '@angular/core';

import { afterPaint } from '@core/after-paint';
import { SharedService } from '@core/feedback/shared.service';
import { hasValue } from '@core/http/response-envelope';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { PurchaseResultsService } from '../purchase-result/purchase-results.service';
import { Sale, SaleTicket } from '../purchase-result/sale-ticket';
import { SalesService } from '../sales-tab/sales.service';
import { purchaseRequest } from './purchase-request';

/** Posts a sale, once, and shows how it ended. */
@Injectable({ providedIn: 'root' })
export class PurchaseService {
  private readonly purchaseResultsService = inject(PurchaseResultsService);
  private readonly salesService = inject(SalesService);
  private readonly sharedService = inject(SharedService);
  private readonly storeOrdersService = inject(StoreOrdersService);

  /** Whether it was sold. Else it resolves when the checkout may be used again. */
  async sell(sale: Sale): Promise<boolean> {
    await afterPaint();
    const { item, receiver } = sale;
    const request = { ...purchaseRequest(item, receiver), request_id: crypto.randomUUID() };
    const sent = await this.sharedService.whileLoading(() =>
      this.storeOrdersService.send(
        () => this.salesService.postProductPurchase<{ data?: SaleTicket }>(request, item.type.value ?? ''),
        (answer) => hasValue(answer?.response?.data),
      ),
    );
    if (sent.outcome !== 'done') {
      await this.purchaseResultsService.showFailure(sent, sale);
      return false;
    }
    // Sold it is, whether or not its ticket can be shown.
    await this.purchaseResultsService.showSuccess(sent.answer.response.data!, item).catch(() => undefined);
    return true;
  }
}
