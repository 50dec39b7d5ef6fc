/*
 * Supplies the configuration for the screen of a refused order, cut down to what that screen uses.
 * `failedView` pairs each name the screen knows with a reader for one entry of the document, and
 * `getConfig` hands the view and the shared result rules to the journey documents service.
 * ActivationFailedPage then takes its rows, currency and retry action from the typed outcome.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentView, Read, action, dataObjects, formObject, formatting } from '@core/config/document-view';
import { FormObject } from '@core/config/configuration-document';
import { environment } from '@core/environment/environment';
import { JourneyDocumentsService, RESULT_RULES } from '@journey/journey-documents.service';
import { CustomerOptions } from '@journey/summary-texts';

/** Each kind of transaction may have a title of its own. */
const error: Read<FormObject | undefined> = (document) =>
  formObject('error_type_transaction')(document) ?? formObject('error')(document);

/** What a refused order is summed up with. */
export const failedView = {
  actions: { retry: action('retry'), goToHome: action('sales') },
  forms: {
    error,
    errorMessage: formObject('error_message'),
    transactionDetail: formObject('transaction_detail'),
    transactionType: formObject('transaction_type'),
    newLine: formObject('new_line'),
    phoneNumberPortability: formObject('phone_number_portability'),
    sim: formObject('sim'),
    customerIdentificationType: formObject('customer_identification_type'),
    customerIdentification: formObject('customer_identification'),
    productName: formObject('product_name'),
    purchaseTotal: formObject('product_price'),
    planPospaid: formObject('planPospaid'),
    pospaidPrice: formObject('pricePospaid'),
    date: formObject('date'),
    dateValidatePostpaidPayment: formObject('date_validate_postpaid_payment'),
  },
  displayCurrency: formatting('display_currency'),
  dataObjects: dataObjects<CustomerOptions>(),
};

/**
 * Derived from `failedView`, so a reader added, renamed or removed there changes this type too,
 * and the compiler points at code that still uses the old name.
 */
export type ActivationErrorConfig = DocumentView<typeof failedView>;

@Injectable({ providedIn: 'root' })
export class ActivationErrorConfigService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  /**
   * Keeps nothing here: each call goes to the documents service again, and the page holds on to
   * the outcome through its `Loading`.
   */
  getConfig(): Promise<ActivationErrorConfig> {
    return this.journeyDocumentsService.view(environment.endpoints.activations.errorConfig, failedView, RESULT_RULES, {
      showToast: false,
    });
  }
}
