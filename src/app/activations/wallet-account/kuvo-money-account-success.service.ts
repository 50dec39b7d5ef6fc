/*
 * Loads the configuration document for the screen of an opened wallet account, read through the
 * shared `openedView` and the extra rows of this flow.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentView, dataObjects, formObject, formatting } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { JourneyDocumentsService, RESULT_RULES } from '@journey/journey-documents.service';
import { CustomerOptions } from '@journey/summary-texts';
import { openedView } from './wallet-opened.component';

/**
 * The outer spread brings the shared actions along. The forms need a spread of their own, since
 * this `forms` key replaces the shared one: without it `confirm`, `phone` and the others that
 * WalletOpenedComponent and the page read would be gone.
 */
const view = {
  ...openedView,
  forms: {
    ...openedView.forms,
    transactionType: formObject('transaction_type'),
    customerIdentificationType: formObject('customer_identification_type'),
    imei: formObject('imei'),
    product: formObject('product'),
    purchaseTotal: formObject('purchase_total'),
    transactionId: formObject('transaction_id'),
    orderId: formObject('order_id'),
  },
  displayCurrency: formatting('display_currency'),
  dataObjects: dataObjects<CustomerOptions>(),
};

/**
 * Follows `view`, so the page can read just the members that are listed there.
 */
export type WalletSuccessConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class KuvoMoneyAccountSuccessService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  getConfig(): Promise<WalletSuccessConfig> {
    const { getSuccessConfig } = environment.endpoints.kuvoMoney;
    return this.journeyDocumentsService.view(getSuccessConfig, view, RESULT_RULES, { showToast: false });
  }
}
