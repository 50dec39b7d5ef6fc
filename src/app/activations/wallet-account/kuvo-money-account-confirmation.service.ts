/*
 * Loads the document of the wallet confirmation, completes the order and posts it. Completion
 * starts with the shared ActivationDetailService, as for a line, and then adds the reference of
 * the identity check and, where the document shows the fields, the customer's phone. The names
 * under which the phone is written come from that same document, so the config from getConfig has
 * to be passed back into completeOrder before postOrder is called.
 */
import { Injectable, inject } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { DocumentView, characteristic, dataObjects, formObject } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer } from '@core/http/response-envelope';
import { ActivationOrder, writeParameters } from '@journey/activation-order';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { JourneyMemory } from '@journey/journey-memory';
import { CustomerOptions, DocumentTypeOption } from '@journey/summary-texts';
import { PrevalidationCustomerIdentityService } from '../identity/prevalidation/prevalidation-customer-identity.service';
import { ActivationDetailService, detailView } from '../order/confirmation/activation-detail.service';
import { JourneyFactsService } from '../order/journey-facts.service';

/**
 * Extends the shared detail view. The forms are spread a second time because a plain forms member
 * here would replace the inherited ones instead of adding to them.
 */
const view = {
  ...detailView,
  forms: {
    ...detailView.forms,
    phoneNumber: formObject('phone_number'),
    identificationExpDate: formObject('identification_exp_date'),
    gender: formObject('gender'),
    neighborhood: formObject('neighborhood'),
    city: formObject('city'),
    state: formObject('state'),
    street: formObject('street'),
    pep: formObject('pep'),
  },
  /** Under which the customer's record takes it. */
  phoneName: characteristic(formObject('phone_number'), 'backend_property'),
  dataObjects: dataObjects<
    CustomerOptions & { radio_gender?: DocumentTypeOption[]; radio_pep?: DocumentTypeOption[] }
  >(),
};

/**
 * Derived from the view, so the fields that screens and completeOrder can read follow the object
 * above.
 */
export type WalletConfirmationConfig = DocumentView<typeof view>;

export interface WalletAccountResult {
  email?: WrappedValue;
  transaction_id?: WrappedValue;
  reference_number?: WrappedValue;
}

/** The order that opens or validates a customer's wallet account. */
@Injectable({ providedIn: 'root' })
export class KuvoMoneyAccountConfirmationService {
  private readonly activationDetailService = inject(ActivationDetailService);
  private readonly httpService = inject(HttpService);
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly journeyMemory = inject(JourneyMemory);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly prevalidationCustomerIdentityService = inject(PrevalidationCustomerIdentityService);

  /**
   * Loaded with the toast off, so a caller has to deal with a failure itself.
   */
  getConfig(): Promise<WalletConfirmationConfig> {
    const { getConfirmationConfig } = environment.endpoints.kuvoMoney;
    return this.journeyDocumentsService.view(getConfirmationConfig, view, ['flow', 'typeDocument'], {
      showToast: false,
    });
  }

  /** As for a line, and with what the wallet needs of the customer. */
  completeOrder({ forms, parameterNames, phoneName }: WalletConfirmationConfig, wantsWallet: boolean): ActivationOrder {
    // The shared step gets no name for newLine, because that parameter is written further down
    // with the customer's phone. The copy leaves the document's own parameterNames intact, and
    // they are still needed there.
    const names = { ...parameterNames, newLine: undefined };
    const order = this.activationDetailService.completeOrder({ parameterNames: names }, wantsWallet);
    const { customerPhone } = this.journeyFactsService;
    // Comes before the check on the phone, so an order without one carries the reference as well.
    // The order is changed in place.
    Object.assign(order.order, { reference_number: this.prevalidationCustomerIdentityService.reference });
    if (!customerPhone) return order;
    // With the phone '55512345' and no phoneName in the document, order.customer.phone_number
    // becomes '55512345'; a phoneName of 'mobile' would put it under mobile instead. The || also
    // falls back on an empty name. The phone can go to the customer, to the parameters below, to
    // both or to neither, as each field has its own show.
    if (forms.phoneNumber?.show) order.customer[phoneName || 'phone_number'] = customerPhone;
    if (forms.newLine?.show)
      writeParameters(order, [{ name: parameterNames.newLine || 'new_line', value: customerPhone }]);
    return order;
  }

  /**
   * An undefined xFunction takes the default, so the header is set on each post. The body is what
   * journeyMemory.orderOf makes of the order.
   */
  postOrder(order: ActivationOrder, xFunction = ''): Promise<DataAnswer<WalletAccountResult | undefined>> {
    return this.httpService.post(
      environment.endpoints.kuvoMoney.postCreateValidateAccount,
      this.journeyMemory.orderOf(order),
      {
        options: { headers: { 'x-function': xFunction } },
        showToast: false,
      },
    );
  }
}
