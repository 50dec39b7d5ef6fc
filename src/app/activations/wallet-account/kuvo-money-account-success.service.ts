import { Injectable, inject } from '@angular/core';

import { DocumentView, action, dataObjects, formObject, formatting } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { JourneyDocumentsService, RESULT_RULES } from '@journey/journey-documents.service';
import { CustomerOptions } from '@journey/summary-texts';

const view = {
  actions: { goToHome: action('activations'), report: action('report') },
  forms: {
    confirm: formObject('confirm'),
    confirmMessage: formObject('confirm_message'),
    transactionType: formObject('transaction_type'),
    customerIdentificationType: formObject('customer_identification_type'),
    customerIdentification: formObject('customer_identification'),
    phone: formObject('phone'),
    sim: formObject('sim'),
    imei: formObject('imei'),
    email: formObject('email'),
    product: formObject('product'),
    purchaseTotal: formObject('purchase_total'),
    date: formObject('date'),
    transactionId: formObject('transaction_id'),
    orderId: formObject('order_id'),
  },
  displayCurrency: formatting('display_currency'),
  dataObjects: dataObjects<CustomerOptions>(),
};

export type WalletSuccessConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class KuvoMoneyAccountSuccessService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  getConfig(): Promise<WalletSuccessConfig> {
    const { getSuccessConfig } = environment.endpoints.kuvoMoney;
    return this.journeyDocumentsService.view(getSuccessConfig, view, RESULT_RULES, { showToast: false });
  }
}
