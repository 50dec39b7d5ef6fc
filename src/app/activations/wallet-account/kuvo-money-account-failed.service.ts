import { Injectable, inject } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';
import { DocumentView, Read, action, dataObjects, formObject, formatting } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { CustomerOptions } from '@journey/summary-texts';

/** Each kind of transaction may have a title of its own. */
const error: Read<FormObject | undefined> = (document) =>
  formObject('error_type_transaction')(document) ?? formObject('error')(document);

const view = {
  actions: { retry: action('retry'), goToHome: action('sales') },
  forms: {
    error,
    errorMessage: formObject('error_message'),
    transactionDetail: formObject('transaction_detail'),
    transactionType: formObject('transaction_type'),
    newLine: formObject('new_line'),
    sim: formObject('sim'),
    customerIdentificationType: formObject('customer_identification_type'),
    customerIdentification: formObject('customer_identification'),
    phone: formObject('phone'),
    productName: formObject('product_name'),
    purchaseTotal: formObject('product_price'),
    date: formObject('date'),
  },
  displayCurrency: formatting('display_currency'),
  dataObjects: dataObjects<CustomerOptions>(),
};

export type WalletFailedConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class KuvoMoneyAccountFailedService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  getConfig(): Promise<WalletFailedConfig> {
    const { getFailedConfig } = environment.endpoints.kuvoMoney;
    return this.journeyDocumentsService.view(getFailedConfig, view, ['flow', 'typeDocument'], { showToast: false });
  }
}
