/*
 * Supplies the configuration for the success screen, cut down to the entries it uses. The `view`
 * maps the screen's names to readers of the document, and `getConfig` passes it with the shared
 * result rules to the journey documents service. The page gets back actions, form objects, two
 * currencies and the data objects, among them the toasts that ArrivalToastService chooses from.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentView, action, characteristic, dataObjects, formObject, formatting } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { JourneyDocumentsService, RESULT_RULES } from '@journey/journey-documents.service';
import { CustomerOptions } from '@journey/summary-texts';
import { ArrivalToasts } from './arrival-toast.service';

/**
 * The keys are the screen's names and the strings are the document's, and they may differ:
 * `goToHome` reads 'activations' and `pospaidPrice` reads 'price_pospaid'. Renaming a key concerns
 * only code, while a string must match the document.
 */
const view = {
  actions: { goToHome: action('activations'), kuvoMoney: action('kuvo_money'), report: action('report') },
  forms: {
    confirm: formObject('confirm'),
    confirmMessage: formObject('confirm_message'),
    confirmMessagePrePost: formObject('confirm_message_pre_post'),
    phone: formObject('phone'),
    phoneNumberPortability: formObject('phone_number_portability'),
    transactionType: formObject('transaction_type'),
    customerIdentificationType: formObject('customer_identification_type'),
    customerIdentification: formObject('customer_identification'),
    sim: formObject('sim'),
    imei: formObject('imei'),
    couponId: formObject('coupon_id'),
    couponAmount: formObject('coupon_amount'),
    email: formObject('email'),
    product: formObject('product'),
    purchaseTotal: formObject('purchase_total'),
    date: formObject('date'),
    transactionId: formObject('transaction_id'),
    orderId: formObject('order_id'),
    billingAccount: formObject('billing_account'),
    planPospaid: formObject('plan_pospaid'),
    pospaidPrice: formObject('price_pospaid'),
    showToastOnInit: formObject('show_toast_on_init'),
  },
  couponCurrency: characteristic(formObject('coupon_amount'), 'display_currency'),
  displayCurrency: formatting('display_currency'),
  dataObjects: dataObjects<CustomerOptions & ArrivalToasts>(),
};

/**
 * Follows `view`, so a new row on the screen starts with a reader there and is then known to the
 * page by type.
 */
export type ActivationSuccessConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class ActivationSuccessService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  getConfig(): Promise<ActivationSuccessConfig> {
    return this.journeyDocumentsService.view(environment.endpoints.activations.confirmationConfig, view, RESULT_RULES, {
      showToast: false,
    });
  }
}
