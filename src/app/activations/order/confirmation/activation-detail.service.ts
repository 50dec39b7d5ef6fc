/*
 * Decides what the confirmation reads from its document and turns the collected order into the one
 * that is posted. The document also supplies the names under which some parameters travel, so
 * completeOrder needs a loaded config. It returns a new order and leaves the journey's own
 * untouched; postOrder then picks the address and sends what the journey memory makes of that
 * order. The view and the type derived from it also serve the code that builds the rows.
 */
import { Injectable, inject } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';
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
import { ResponseEnvelope } from '@core/http/response-envelope';
import { ActivationOrder, ActivationOrderResult, writeParameters } from '@journey/activation-order';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { JourneyDocumentsService, RESULT_RULES } from '@journey/journey-documents.service';
import { JourneyMemory } from '@journey/journey-memory';
import { CustomerOptions } from '@journey/summary-texts';
import { JourneyFactsService } from '../journey-facts.service';

/** What the confirmation of an order is made of. */
export const detailView = {
  actions: { confirm: action('confirm'), confirmSignContract: action('confirm_sign_contract') },
  forms: {
    title: formObject('title'),
    titleCard: formObject('title_card'),
    transactionType: formObject('transaction_type'),
    phoneNumberPortability: formObject('phone_number_portability'),
    customerNationality: formObject('customer_nationality'),
    customerIdentificationType: formObject('customer_identification_type'),
    customerIdentification: formObject('customer_identification'),
    customerName: formObject('customer_name'),
    customerSurname: formObject('customer_surname'),
    customerIssueDate: formObject('customer_issueDate'),
    newLine: formObject('new_line'),
    customerDob: formObject('customer_dob'),
    sim: formObject('sim'),
    imei: formObject('imei'),
    couponId: formObject('coupon_id'),
    couponAmount: formObject('coupon_amount'),
    email: formObject('email'),
    address: formObject('address'),
    activationFeeAmount: formObject('activation_fee_amount'),
    planPospaid: formObject('planPospaid'),
    pricePospaid: formObject('pricePospaid'),
    productName: formObject('product_name'),
    productDescription: formObject('product_description'),
    productComission: formObject('product_comission'),
    productValidity: formObject('product_validity'),
    productTotal: formObject('product_total'),
    contractPospaid: formObject('contractPospaid'),
    chkConfirmActivation: formObject('chk_confirm_activation'),
    chkConfirmContract: formObject('chk_confirm_contract'),
    chkKuvoMoney: formObject('chk_kuvo_money'),
    retryPortability: formObject('retry_portability_flow'),
  },
  /** Under which the order's parameters go. */
  parameterNames: {
    newLine: characteristic(formObject('new_line'), 'backend_property'),
    couponId: characteristic(formObject('coupon_id'), 'backend_property'),
    couponAmount: characteristic(formObject('coupon_amount'), 'backend_property'),
  },
  couponCurrency: characteristic(formObject('coupon_amount'), 'display_currency'),
  displayCurrency: formatting('display_currency'),
  /** Any text switches it on, "false" too. */
  signContract: converted(Boolean, formatting('sign_contract')),
  dataObjects: dataObjects<CustomerOptions>(),
};

/**
 * Derived from the view, so an entry added to detailView is known here and to the rows without a
 * second declaration.
 */
export type ActivationDetailConfig = DocumentView<typeof detailView>;

/** The status says which screen is next. */
export type OrderAnswer = ResponseEnvelope<{ status?: string; data?: ActivationOrderResult }>;

/** A document that asks for either tick wants no order without one, not even where it shows none. */
export const asksForTick = (forms: Partial<Record<'chkConfirmActivation' | 'chkConfirmContract', FormObject>> = {}) =>
  [forms.chkConfirmActivation, forms.chkConfirmContract].some((tick) => !!tick && tick.show !== false);

/** The order of a journey: what its confirmation shows, and how it goes to the backend. */
@Injectable({ providedIn: 'root' })
export class ActivationDetailService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationsService = inject(ActivationsService);
  private readonly httpService = inject(HttpService);
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly journeyMemory = inject(JourneyMemory);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly ocrDocumentScanService = inject(OcrDocumentScanService);

  getConfig(): Promise<ActivationDetailConfig> {
    // The toast is off for this read, so a caller should not count on one when the document fails
    // to load.
    return this.journeyDocumentsService.view(environment.endpoints.activations.detailConfig, detailView, RESULT_RULES, {
      showToast: false,
    });
  }

  /** A copy of the order with what only the confirmation knows: a refused try leaves nothing behind. */
  completeOrder(
    { parameterNames }: Pick<ActivationDetailConfig, 'parameterNames'>,
    wantsWallet: boolean,
  ): ActivationOrder {
    // Both describe the kind of activation under way and are undefined when none has been set;
    // further down they become empty text.
    const { headerXFunction, journey } = this.activationPortabilityService;
    // The customer is taken from the facts rather than from the collected order. In a journey
    // without an identity step the facts know the customer from the prevalidation, and the order
    // alone would go without these data.
    const { coupon, customer, order: collected, prevalidatedNumber } = this.journeyFactsService;
    // A deep copy is needed, since the lines below write into nested objects. With a spread alone,
    // customer, action and parameters would be changed in the journey's own order.
    const order = structuredClone({ ...collected, customer });
    order.customer.manual_input = this.activationsService.manualInputOCR;
    order.order.action = headerXFunction ?? '';
    order.order.journey = journey ?? '';
    // These two are written whatever their value is, so a customer who declines the wallet is sent
    // as false and not left out.
    writeParameters(order, [
      { name: 'request_id', value: this.ocrDocumentScanService.ensureRequestId() },
      { name: 'financial_registration', value: wantsWallet },
    ]);
    // The coupon's parameters have fixed names to fall back on when the document gives none or an
    // empty one. The new number has no such name and is then left out. Without an amount the value
    // is empty text and is skipped, whereas an amount of 0 becomes '0', which counts as known and
    // is written.
    const whenKnown = [
      { name: parameterNames.newLine, value: prevalidatedNumber },
      { name: parameterNames.couponId || 'coupon_id', value: coupon?.id?.formattedValue },
      { name: parameterNames.couponAmount || 'coupon_amount', value: String(coupon?.amount?.value ?? '') },
    ];
    // Needs both a name and a value; an entry that lacks either leaves no trace in the order.
    for (const { name, value } of whenKnown) if (name && value) writeParameters(order, [{ name, value }]);
    return order;
  }

  /**
   * The default turns a missing function into empty text, so the header is never undefined. The
   * caller passes the completed order, not the collected one.
   */
  postOrder(order: ActivationOrder, xFunction = '', endPoint?: string): Promise<OrderAnswer> {
    const options = { options: { headers: { 'x-function': xFunction } }, showToast: false };
    // The journey memory has the last word on the body: what it returns is posted, not the
    // argument itself.
    return this.httpService.post(this.findEndpoint(endPoint), this.journeyMemory.orderOf(order), options);
  }

  /** The backend spells the name of device registrations so. */
  findEndpoint(endPoint?: string): string {
    // Any other value, undefined included, goes to the general order address. The spelling in the
    // comparison has to stay as the backend sends it, otherwise device registrations would be
    // posted as ordinary orders.
    const { postOrder, postRegisterCustomerDevice } = environment.endpoints.activations;
    return endPoint === 'regsitrationDevice' ? postRegisterCustomerDevice : postOrder;
  }
}
