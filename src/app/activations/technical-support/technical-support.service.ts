/*
 * Holds the service order while its steps fill it, loads the configuration documents of those
 * steps and posts the finished order. The order and two option lists live in the journey's memory
 * and are reached here as properties, so they go when the journey is forgotten; the brands are a
 * field of this service and stay. Form answers come in through writeAnswers, which splits them
 * between the device and a list of named parameters, while writeParameters adds to that list
 * alone. Both replace the warranty with a single new item at each write.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentView, action, dataObjects, formObject, inputs } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer } from '@core/http/response-envelope';
import { ResourceParameter, withParameters } from '@journey/activation-order';
import { DocumentRule, JourneyDocumentsService } from '@journey/journey-documents.service';
import { viewOfJourney } from '@journey/journey-memory';
import { TechnicalSupportOrder, WarrantyOption } from '@journey/journey-record';
import { CustomerOptions } from '@journey/summary-texts';
import { FormSubmitEvent, emptiedKeys } from '@kit/form/form-submission';
import { FormOptions } from '@kit/widgets/choice-option';
import { TechnicalSupportResult, WarrantyLists } from './technical-support-order';

/** All actions apply. */
const rules: readonly DocumentRule[] = ['flow', 'typeDocument'];
/**
 * Shared by the confirmation and both result documents. The device document is requested without
 * it and so keeps the default.
 */
const quietly = { showToast: false };

/**
 * Maps the document's own names to the members that the screen reads. The config type below is
 * derived from this object, so an entry added or renamed here changes the type with it.
 */
const confirmationView = {
  actions: {
    confirm: action('confirm'),
    editClientInfo: action('edit_client_info'),
    editPhoneInfo: action('edit_phone_info'),
    editFailedInfo: action('edit_failed_info'),
  },
  forms: {
    title: formObject('title'),
    titleCard: formObject('title_card'),
    clientInfo: formObject('client_info'),
    phoneInfo: formObject('phone_info'),
    failedInfo: formObject('failed_info'),
    transactionType: formObject('transaction_type'),
    newLine: formObject('new_line'),
    customerName: formObject('customer_name'),
    customerSurname: formObject('customer_surname'),
    customerIdentificationType: formObject('customer_identification_type'),
    customerIdentification: formObject('customer_identification'),
    guideReference: formObject('guide_reference'),
    brand: formObject('brand'),
    imei: formObject('imei'),
    activationDate: formObject('activation_date'),
    failedType: formObject('failed_type'),
    failedPhoneAccessories: formObject('failed_phone_accessories'),
    failedDescription: formObject('failed_description'),
    msisdn: formObject('msisdn'),
  },
  dataObjects: dataObjects<CustomerOptions>(),
};
export type TechnicalSupportConfirmationConfig = DocumentView<typeof confirmationView>;

/**
 * Here goToHome is bound to the action 'sales', in the success view to 'activations': one member
 * name for two different document entries.
 */
const failedView = {
  actions: { retry: action('retry'), goToHome: action('sales') },
  forms: {
    error: formObject('error'),
    errorMessage: formObject('error_message'),
    transactionType: formObject('transaction_type'),
    customerIdentification: formObject('customer_identification'),
  },
};

const successView = {
  actions: { goToHome: action('activations'), report: action('report') },
  forms: {
    confirm: formObject('confirm'),
    confirmMessage: formObject('confirm_message'),
    transactionType: formObject('transaction_type'),
    ticketNumber: formObject('ticket_number'),
    loteNumber: formObject('lote_number'),
    customerName: formObject('customer_name'),
    customerSurname: formObject('customer_surname'),
    brand: formObject('brand'),
    imei: formObject('imei'),
  },
};
export type TechnicalSupportSuccessConfig = DocumentView<typeof successView>;

const deviceView = {
  formObjects: inputs,
  forms: { title: formObject('title'), titleCard: formObject('title_card'), subtitleCard: formObject('subtitle') },
  actions: { confirm: action('confirm') },
  dataObjects: dataObjects<FormOptions>(),
};

/** A faulty device on its way into repair: the one owner of the order that the steps fill. */
@Injectable({ providedIn: 'root' })
export class TechnicalSupportService extends viewOfJourney('dataConfirmOrder', 'listFailures', 'listAccesories') {
  /** To turn chosen ids back into names. They are the same for every customer. */
  listBrands: WarrantyOption[] = [];

  private readonly httpService = inject(HttpService);
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly endpoints = environment.endpoints.activations.technicalSupport;

  /**
   * The keys are the ones given to viewOfJourney above. A key added there has to be added here
   * too, or it outlives a reset.
   */
  reset(): void {
    this.journeyMemory.forget('dataConfirmOrder', 'listFailures', 'listAccesories');
  }

  getConfirmationConfig(): Promise<TechnicalSupportConfirmationConfig> {
    return this.journeyDocumentsService.view(this.endpoints.getConfirmationConfig, confirmationView, rules, quietly);
  }

  getFaliedConfig() {
    return this.journeyDocumentsService.view(this.endpoints.getFailedConfig, failedView, rules, quietly);
  }

  getSuccessConfig(): Promise<TechnicalSupportSuccessConfig> {
    return this.journeyDocumentsService.view(this.endpoints.getSuccessConfig, successView, rules, quietly);
  }

  getDeviceConfig() {
    return this.journeyDocumentsService.view(this.endpoints.getDeviceDetail, deviceView, ['shown', ...rules]);
  }

  /**
   * Each flag asks for one list. The endpoint builder is given text, so the booleans travel as
   * 'true' and 'false'.
   */
  async getListSelect(brands: boolean, failures: boolean, accesories: boolean): Promise<WarrantyLists> {
    const { getDeviceWarrantyLists } = environment.endpoints.activations.technicalSupport;
    const answer = await this.httpService.get<{ data: WarrantyLists }>(
      getDeviceWarrantyLists(String(brands), String(failures), String(accesories)),
    );
    return answer.response.data;
  }

  /**
   * The body is what journeyMemory.orderOf makes of the order, not the order as passed in. The
   * toast is off, as the outcome gets a screen of its own.
   */
  postOrder(order: TechnicalSupportOrder): Promise<DataAnswer<TechnicalSupportResult>> {
    const { postTechnicalSupportOrder } = environment.endpoints.activations.technicalSupport;
    return this.httpService.post(postTechnicalSupportOrder, this.journeyMemory.orderOf(order), { showToast: false });
  }

  /**
   * Takes what a form gave: into the device what `isOfDevice` says, the rest beside it. A field that was emptied takes
   * its former answer away.
   */
  writeAnswers(event: FormSubmitEvent, isOfDevice: (key: string) => boolean = () => true): void {
    // For example, the device is { brand_id: '1', imei: '35' }, the form emptied imei and gives
    // brand_id '2' and comment 'x', and isOfDevice is false for comment alone. Then kept holds
    // brand_id '1', the device becomes { brand_id: '2' }, and comment goes to the parameters.
    const [{ device, resources }] = this.dataConfirmOrder.warranty;
    const emptied = emptiedKeys(event);
    const kept = Object.entries(device).filter(([key]) => !emptied.has(key));
    const given = Object.entries(event.dataForm);
    // Emptied names have to be dropped here, because writeParameters adds or replaces and does not
    // remove.
    const parameters = (resources[0]?.parameters ?? []).filter(({ name }) => !emptied.has(name));
    // Given entries follow the kept ones, since Object.fromEntries lets the last of a repeated key
    // win. The assignment comes before the call to writeParameters, which reads the item back from
    // the order.
    this.dataConfirmOrder.warranty = [
      {
        device: Object.fromEntries([...kept, ...given.filter(([key]) => isOfDevice(key))]),
        resources: [{ parameters }],
      },
    ];
    // With the default isOfDevice nothing is left over, and the call passes an empty list.
    this.writeParameters(
      given.filter(([key]) => !isOfDevice(key)).map(([name, value]) => ({ name, value: value as string })),
    );
  }

  /** Adds what a step asked beside the device, such as a comment, and leaves the device as it is. */
  writeParameters(entries: readonly ResourceParameter[]): void {
    const order = this.dataConfirmOrder;
    const [item] = order.warranty;
    // Matching goes by name: writing comment twice leaves one comment, with the later value.
    const parameters = withParameters(item?.resources?.[0]?.parameters ?? [], entries);
    // The new item has the device and the parameters alone; other members, such as the offer of a
    // fresh order, are not carried over. A missing item counts as one with an empty device.
    order.warranty = [{ device: item?.device ?? {}, resources: [{ parameters }] }];
  }
}
