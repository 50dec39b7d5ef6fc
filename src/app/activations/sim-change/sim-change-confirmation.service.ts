import { Injectable, inject } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { DocumentView, action, characteristic, dataObjects, formObject } from '@core/config/document-view';
import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer } from '@core/http/response-envelope';
import { CustomerRecord } from '@journey/activation-order';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { JourneyMemory } from '@journey/journey-memory';
import { CustomerOptions } from '@journey/summary-texts';
import { PrevalidationCustomerIdentityService } from '../identity/prevalidation/prevalidation-customer-identity.service';
import { JourneyFactsService } from '../order/journey-facts.service';

const view = {
  actions: { confirm: action('confirm') },
  forms: {
    title: formObject('title'),
    titleCard: formObject('title_card'),
    transactionType: formObject('transaction_type'),
    phoneNumber: formObject('phone_number'),
    customerIdentification: formObject('customer_identification'),
    customerName: formObject('customer_name'),
    customerSurname: formObject('customer_surname'),
    customerDob: formObject('customer_dob'),
    sim: formObject('sim'),
    customerNationality: formObject('customer_nationality'),
    customerIdentificationType: formObject('customer_identification_type'),
    chkConfirm: formObject('chkConfirm'),
    imei: formObject('imei'),
    couponId: formObject('coupon_id'),
    couponAmount: formObject('coupon_amount'),
    sendAllCustomer: formObject('send_all_customer'),
  },
  /** Under which the coupon goes into the order. */
  parameterNames: {
    couponId: characteristic(formObject('coupon_id'), 'backend_property'),
    couponAmount: characteristic(formObject('coupon_amount'), 'backend_property'),
  },
  couponCurrency: characteristic(formObject('coupon_amount'), 'display_currency'),
  dataObjects: dataObjects<CustomerOptions>(),
};

export type SimChangeConfirmationConfig = DocumentView<typeof view>;

interface SimCard {
  id: '';
  name: 'old_simcard' | 'new_simcard';
  type: 'simcard';
  parameters: { name: string; value: unknown }[];
}

/** The customer keeps the number and gets a new card. */
export interface SimsOrderRequest {
  customer: CustomerRecord;
  /** The old card, then the new one. */
  resources: [SimCard, SimCard];
  order: { reference_number: ''; date: ''; action: string; journey?: string };
}

export interface SimsOrderResult {
  transaction_id?: WrappedValue;
  transaction_date?: WrappedValue;
  kuvo_reward?: WrappedValue<unknown>;
}

@Injectable({ providedIn: 'root' })
export class SimChangeConfirmationService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly httpService = inject(HttpService);
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly journeyMemory = inject(JourneyMemory);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly ocrDocumentScanService = inject(OcrDocumentScanService);
  private readonly prevalidationCustomerIdentityService = inject(PrevalidationCustomerIdentityService);
  private readonly endpoints = environment.endpoints.activations.changeRecoverySim;

  getConfig(): Promise<SimChangeConfirmationConfig> {
    return this.journeyDocumentsService.view(this.endpoints.getConfirmationConfig, view, ['typeDocument', 'flow'], {
      showToast: false,
    });
  }

  /** The order as the steps have left it. Each confirmation makes its own. */
  createOrder({ forms, parameterNames }: SimChangeConfirmationConfig): SimsOrderRequest {
    const { headerXFunction, journey } = this.activationPortabilityService;
    const { coupon, customer, imei, sim } = this.journeyFactsService;
    const { dataForm } = this.prevalidationCustomerIdentityService.dataPrevalidationCustomerIdentity;
    const { phone_number, reason, identification, identification_type, nationality } = dataForm;
    const card = (name: SimCard['name'], parameters: SimCard['parameters']): SimCard => ({
      id: '',
      name,
      type: 'simcard',
      parameters,
    });
    return {
      customer: forms.sendAllCustomer?.show
        ? customer
        : ({ identification, identification_type, nationality } as CustomerRecord),
      resources: [
        card('old_simcard', [
          { name: 'msisdn', value: phone_number },
          ...(reason ? [{ name: 'reason', value: reason }] : []),
        ]),
        card('new_simcard', [
          ...(imei ? [{ name: 'imei', value: imei }] : []),
          ...(coupon
            ? [
                { name: parameterNames.couponId || 'coupon_id', value: String(coupon.id?.formattedValue ?? '') },
                { name: parameterNames.couponAmount || 'coupon_amount', value: String(coupon.amount?.value ?? '') },
              ]
            : []),
          { name: 'iccid', value: sim },
          { name: 'request_id', value: this.ocrDocumentScanService.requestId },
        ]),
      ],
      order: { reference_number: '', date: '', action: headerXFunction || 'sim_change', journey },
    };
  }

  /** An empty function goes out as it is: only the order's action has a name of its own then. */
  postSimsOrder(order: SimsOrderRequest, xFunction = ''): Promise<DataAnswer<SimsOrderResult | undefined>> {
    return this.httpService.post(this.endpoints.postSimsOrder, this.journeyMemory.orderOf(order), {
      options: { headers: { 'x-function': xFunction } },
      showToast: false,
    });
  }
}
