import { Injectable, inject } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import {
  DocumentView,
  action,
  characteristic,
  converted,
  dataObjects,
  formObject,
  formatting,
} from '@core/config/document-view';
import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer } from '@core/http/response-envelope';
import { ActivationOrder, writeParameters } from '@journey/activation-order';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { CustomerOptions, DocumentTypeOption } from '@journey/summary-texts';
import { PrevalidationCustomerIdentityService } from '../identity/prevalidation/prevalidation-customer-identity.service';
import { JourneyFactsService } from '../order/journey-facts.service';

const view = {
  actions: { confirm: action('confirm'), confirmSignContract: action('confirm_sign_contract') },
  forms: {
    title: formObject('title'),
    titleCard: formObject('title_card'),
    transactionType: formObject('transaction_type'),
    phoneNumberPortability: formObject('phone_number_portability'),
    customerNationality: formObject('customer_nationality'),
    customerIdentificationType: formObject('customer_identification_type'),
    customerIdentification: formObject('customer_identification'),
    phoneNumber: formObject('phone_number'),
    customerDob: formObject('customer_dob'),
    identificationExpDate: formObject('identification_exp_date'),
    customerIssueDate: formObject('customer_issueDate'),
    customerName: formObject('customer_name'),
    customerSurname: formObject('customer_surname'),
    gender: formObject('gender'),
    neighborhood: formObject('neighborhood'),
    city: formObject('city'),
    state: formObject('state'),
    street: formObject('street'),
    newLine: formObject('new_line'),
    sim: formObject('sim'),
    imei: formObject('imei'),
    couponId: formObject('coupon_id'),
    couponAmount: formObject('coupon_amount'),
    address: formObject('address'),
    planPospaid: formObject('planPospaid'),
    pricePospaid: formObject('pricePospaid'),
    productName: formObject('product_name'),
    productDescription: formObject('product_description'),
    productComission: formObject('product_comission'),
    productValidity: formObject('product_validity'),
    productTotal: formObject('product_total'),
    email: formObject('email'),
    pep: formObject('pep'),
    contractPospaid: formObject('contractPospaid'),
    chkConfirmActivation: formObject('chk_confirm_activation'),
    chkConfirmContract: formObject('chk_confirm_contract'),
    chkKuvoMoney: formObject('chk_kuvo_money'),
  },
  /** Under which the order takes them. */
  names: {
    phoneNumber: characteristic(formObject('phone_number'), 'backend_property'),
    newLine: characteristic(formObject('new_line'), 'backend_property'),
    couponId: characteristic(formObject('coupon_id'), 'backend_property'),
    couponAmount: characteristic(formObject('coupon_amount'), 'backend_property'),
  },
  couponCurrency: characteristic(formObject('coupon_amount'), 'display_currency'),
  displayCurrency: formatting('display_currency'),
  /** Any text switches it on, "false" too. */
  signContract: converted(Boolean, formatting('sign_contract')),
  dataObjects: dataObjects<
    CustomerOptions & { radio_gender?: DocumentTypeOption[]; radio_pep?: DocumentTypeOption[] }
  >(),
};

export type WalletConfirmationConfig = DocumentView<typeof view>;

export interface WalletAccountResult {
  email?: WrappedValue;
  transaction_id?: WrappedValue;
  reference_number?: WrappedValue;
}

/** The order that opens or validates a customer's wallet account. */
@Injectable({ providedIn: 'root' })
export class KuvoMoneyAccountConfirmationService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationsService = inject(ActivationsService);
  private readonly httpService = inject(HttpService);
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly ocrDocumentScanService = inject(OcrDocumentScanService);
  private readonly prevalidationCustomerIdentityService = inject(PrevalidationCustomerIdentityService);

  getConfig(): Promise<WalletConfirmationConfig> {
    const { getConfirmationConfig } = environment.endpoints.kuvoMoney;
    return this.journeyDocumentsService.view(getConfirmationConfig, view, ['flow', 'typeDocument'], {
      showToast: false,
    });
  }

  /** Adds what only the confirmation knows. A second try writes the same names again. */
  completeOrder({ forms, names }: WalletConfirmationConfig, wantsWallet: boolean): ActivationOrder {
    const order = this.activationsService.dataConfirmActivation;
    const { headerXFunction = '', journey = '' } = this.activationPortabilityService;
    const { coupon, customerPhone } = this.journeyFactsService;
    order.customer.manual_input = this.activationsService.manualInputOCR;
    Object.assign(order.order, {
      action: headerXFunction,
      journey,
      reference_number: this.prevalidationCustomerIdentityService.reference,
    });
    if (forms.phoneNumber?.show && customerPhone) order.customer[names.phoneNumber || 'phone_number'] = customerPhone;
    writeParameters(order, [
      { name: 'request_id', value: this.ocrDocumentScanService.requestId },
      { name: 'financial_registration', value: wantsWallet },
    ]);
    const whenKnown = [
      { name: names.newLine || 'new_line', value: forms.newLine?.show && customerPhone },
      { name: names.couponId || 'coupon_id', value: coupon?.id?.formattedValue },
      { name: names.couponAmount || 'coupon_amount', value: String(coupon?.amount?.value ?? '') },
    ];
    for (const { name, value } of whenKnown) if (value) writeParameters(order, [{ name, value }]);
    return order;
  }

  postOrder(order: ActivationOrder, xFunction = ''): Promise<DataAnswer<WalletAccountResult | undefined>> {
    return this.httpService.post(environment.endpoints.kuvoMoney.postCreateValidateAccount, order, {
      options: { headers: { 'x-function': xFunction } },
      showToast: false,
    });
  }
}
