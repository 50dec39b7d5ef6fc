/*
 * Reads the document of the processing page and sorts its entries into actions, forms, currency
 * and data objects. The view is the single description of that shape: it drives the reading, and
 * the config type comes from it.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentView, action, dataObjects, formObject, formatting } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { JourneyDocumentsService, RESULT_RULES } from '@journey/journey-documents.service';
import { CustomerOptions } from '@journey/summary-texts';

/**
 * The names in quotes are the document's and the others are the page's. They differ in places, as
 * goToHome is read from "activations". A wrong name on the page's side is caught by the compiler,
 * but one in quotes is just a string and is not.
 */
const view = {
  actions: { goToHome: action('activations'), report: action('report') },
  forms: {
    confirm: formObject('confirm'),
    confirmMessage: formObject('confirm_message'),
    phone: formObject('phone'),
    sim: formObject('sim'),
    product: formObject('product'),
    date: formObject('date'),
    purchaseTotal: formObject('purchase_total'),
    customerIdentification: formObject('customer_identification'),
    contractMessage: formObject('contract_message'),
    email: formObject('email'),
    pospaidPrice: formObject('pospaid_price'),
    transactionId: formObject('transaction_id'),
    transactionType: formObject('transaction_type'),
    phoneNumberPortability: formObject('phone_number_portability'),
    customerIdentificationType: formObject('customer_identification_type'),
    orderId: formObject('order_id'),
    names: formObject('names'),
    surnames: formObject('surnames'),
    contractNumberInfo: formObject('contract_number_info'),
    billingAccount: formObject('billing_account'),
    activationFeeAmount: formObject('activation_fee_amount'),
  },
  displayCurrency: formatting('display_currency'),
  dataObjects: dataObjects<CustomerOptions>(),
};

export type ProcessingConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class ProcessingService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  /**
   * The toast is turned off, as the page has a heading and a message of its own for a missing
   * document and still offers both buttons.
   */
  getConfig(): Promise<ProcessingConfig> {
    return this.journeyDocumentsService.view(environment.endpoints.activations.processingConfig, view, RESULT_RULES, {
      showToast: false,
    });
  }
}
