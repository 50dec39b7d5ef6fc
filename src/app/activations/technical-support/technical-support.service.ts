import { Injectable, inject } from '@angular/core';

import { ConfigurationDocument, FormObject } from '@core/config/configuration-document';
import { DocumentView, Read, ViewTable, action, dataObjects, formObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { filterByFlow, sortByOrder } from '@core/config/ordering';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer } from '@core/http/response-envelope';
import { ResourceParameter, withParameters } from '@journey/activation-order';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { FlowStarterService } from '@journey/flow-starter.service';
import {
  TechnicalSupportOrder,
  TechnicalSupportResult,
  WarrantyLists,
  WarrantyOption,
  emptyTechnicalSupportOrder,
} from './technical-support-order';

type Options = Record<string, { name?: string; value?: unknown; [member: string]: unknown }[] | undefined>;

const inputs: Read<FormObject[]> = ({ form_objects = [] }) =>
  sortByOrder(form_objects.filter(({ subtype }) => subtype === 'input'));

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
  dataObjects: dataObjects<Options>(),
};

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

const deviceView = {
  formObjects: inputs,
  forms: { title: formObject('title'), titleCard: formObject('title_card'), subtitleCard: formObject('subtitle') },
  actions: { confirm: action('confirm') },
  dataObjects: dataObjects<Options>(),
};

/** A faulty device on its way into repair: the one owner of the order that the steps fill. */
@Injectable({ providedIn: 'root' })
export class TechnicalSupportService {
  dataConfirmOrder: TechnicalSupportOrder = emptyTechnicalSupportOrder();
  /** What the steps offered, to turn chosen ids back into names. Brands are the same for every customer. */
  listBrands: WarrantyOption[] = [];
  listFailures: WarrantyOption[] = [];
  listAccesories: WarrantyOption[] = [];

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly utilsService = inject(UtilsService);

  constructor() {
    // An order that was left half-way would go on with the next customer's device.
    inject(FlowStarterService).newCustomer$.subscribe(() => this.reset());
  }

  reset(): void {
    this.dataConfirmOrder = emptyTechnicalSupportOrder();
    this.listFailures = [];
    this.listAccesories = [];
  }

  getConfirmationConfig() {
    return this.view(environment.endpoints.activations.technicalSupport.getConfirmationConfig, confirmationView);
  }

  getFaliedConfig() {
    return this.view(environment.endpoints.activations.technicalSupport.getFailedConfig, failedView);
  }

  getSuccessConfig() {
    return this.view(environment.endpoints.activations.technicalSupport.getSuccessConfig, successView);
  }

  getDeviceConfig() {
    const shown = (document: ConfigurationDocument) => ({
      ...document,
      form_objects: this.utilsService.filterFormObjects(document),
    });
    return this.view(environment.endpoints.activations.technicalSupport.getDeviceDetail, deviceView, true, [shown]);
  }

  async getListSelect(brands: boolean, failures: boolean, accesories: boolean): Promise<WarrantyLists> {
    const { getDeviceWarrantyLists } = environment.endpoints.activations.technicalSupport;
    const answer = await this.httpService.get<{ data: WarrantyLists }>(
      getDeviceWarrantyLists(String(brands), String(failures), String(accesories)),
    );
    return answer.response.data;
  }

  postOrder(order: TechnicalSupportOrder): Promise<DataAnswer<TechnicalSupportResult>> {
    const { postTechnicalSupportOrder } = environment.endpoints.activations.technicalSupport;
    return this.httpService.post(postTechnicalSupportOrder, order, { showToast: false });
  }

  /** Adds what a step asked beside the device, such as a comment, and leaves the device as it is. */
  writeParameters(entries: readonly ResourceParameter[]): void {
    const order = this.dataConfirmOrder;
    const [item] = order.warranty;
    const parameters = withParameters(item?.resources?.[0]?.parameters ?? [], entries);
    order.warranty = [{ device: item?.device ?? {}, resources: [{ parameters }] }];
  }

  /** What applies to the running flow and to the customer's document type. All actions do. */
  private view<const V extends ViewTable>(
    address: string,
    view: V,
    showToast = false,
    before: ((document: ConfigurationDocument) => ConfigurationDocument)[] = [],
  ): Promise<DocumentView<V>> {
    const { currentFlowAllFlow, currentUserType } = this.activationPortabilityService;
    const applying = (document: ConfigurationDocument) => ({
      ...document,
      form_objects: filterByFlow(document.form_objects ?? [], currentFlowAllFlow, currentUserType),
    });
    return this.documentsService.view(address, view, { showToast, filters: [...before, applying] });
  }
}
