import { Injectable, inject } from '@angular/core';

import { DocumentView, action, dataObjects, formObject } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { CustomerOptions } from '@journey/summary-texts';

const view = {
  actions: { retry: action('retry'), goToHome: action('sales') },
  forms: {
    error: formObject('error'),
    errorMessage: formObject('error_message'),
    transactionType: formObject('transaction_type'),
    customerIdentificationType: formObject('customer_identification_type'),
    customerIdentification: formObject('customer_identification'),
    phoneNumber: formObject('phone_number'),
    sim: formObject('sim'),
    transactionDetail: formObject('transaction_detail'),
    date: formObject('date'),
  },
  dataObjects: dataObjects<CustomerOptions>(),
};

export type SimChangeFailedConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class SimChangeFailedService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  getConfig(): Promise<SimChangeFailedConfig> {
    const { getFailedConfig } = environment.endpoints.activations.changeRecoverySim;
    return this.journeyDocumentsService.view(getFailedConfig, view, ['flow', 'typeDocument'], { showToast: false });
  }
}
