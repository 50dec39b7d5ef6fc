import { Injectable, inject } from '@angular/core';

import { DocumentView, action, characteristic, dataObjects, formObject } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { JourneyDocumentsService, RESULT_RULES } from '@journey/journey-documents.service';
import { CustomerOptions } from '@journey/summary-texts';

const view = {
  actions: { goToHome: action('activations'), report: action('report') },
  forms: {
    confirm: formObject('confirm'),
    confirmMessage: formObject('confirm_message'),
    phone: formObject('phone'),
    sim: formObject('sim'),
    date: formObject('date'),
    customerIdentification: formObject('customer_identification'),
    customerIdentificationType: formObject('customer_identification_type'),
    transactionType: formObject('transaction_type'),
    transactionId: formObject('transaction_id'),
    imei: formObject('imei'),
    couponId: formObject('coupon_id'),
    couponAmount: formObject('coupon_amount'),
  },
  couponCurrency: characteristic(formObject('coupon_amount'), 'display_currency'),
  dataObjects: dataObjects<CustomerOptions>(),
};

export type SimChangeSuccessConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class SimChangeSuccessService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  getConfig(): Promise<SimChangeSuccessConfig> {
    const { getSuccessConfig } = environment.endpoints.activations.changeRecoverySim;
    return this.journeyDocumentsService.view(getSuccessConfig, view, RESULT_RULES, { showToast: false });
  }
}
