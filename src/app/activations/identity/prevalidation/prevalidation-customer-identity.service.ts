/*
 * Reads the step's configuration document, builds the prevalidation request and sends the
 * questions about customer and line to the backend. Activations and SIM changes have documents of
 * their own, and both are mapped onto one partial type, so the page can treat an absent form
 * object like a hidden one. The page stores request and answer in the journey's record, and status
 * and reference are read from there each time instead of being kept here.
 */
import { Injectable, inject } from '@angular/core';

import { EnableService } from '@core/access/enable.service';
import { FormObject, WrappedValue } from '@core/config/configuration-document';
import { DocumentView, action, dataObjects, formObject, formatting, inputs } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer, isAccepted } from '@core/http/response-envelope';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { viewOfJourney } from '@journey/journey-memory';
import { PrevalidationAnswer, PrevalidationRequest } from '@journey/journey-record';
import { FormOptions } from '@kit/widgets/choice-option';

/**
 * Described alike in both kinds of document, so it is spread into each of the two maps below.
 */
const common = {
  title: formObject('title'),
  titleCard: formObject('title_card'),
  phoneNumberPreload: formObject('phone_number_preload'),
  sendRequestCouponsApi: formObject('send_request_coupons_api'),
  couponsCard: formObject('coupons_card'),
  skipComponentInFlow: formObject('skip_component_in_flow'),
  validateSuccessErrorResponseMFS: formObject('validate_success_error_response_MFS'),
};

/**
 * The keys are the page's names and the strings the document's. showToastApiResponse is read from
 * 'validate_response_api_toast' here and from 'show_toast_api_response' for a SIM change, so the
 * page needs no case for either.
 */
const ofActivations = {
  ...common,
  chkConfirmSimcardChange: formObject('chk_confirm_activations'),
  showToastApiResponse: formObject('validate_response_api_toast'),
  validatePrepaidLine: formObject('validate_prepaid_line'),
  validateKuvoLine: formObject('validate_kuvo_line'),
  jumpForm: formObject('jump_form'),
  showPageError: formObject('show_page_error'),
};

/**
 * Only a SIM change can do without the backend's check, through noValidate. It has no line checks,
 * no jumpForm and no showPageError, so its failures are explained by a message or an alert.
 */
const ofSimChange = {
  ...common,
  chkConfirmSimcardChange: formObject('chk_confirm_simcard_change'),
  showToastApiResponse: formObject('show_toast_api_response'),
  noValidate: formObject('no_validate_api'),
};

const rest = {
  formObjects: inputs,
  actions: { confirm: action('confirm') },
  formatting: { displayCurrency: formatting('display_currency') },
  dataObjects: dataObjects<FormOptions>(),
};

/** What each kind of journey lacks is as good as not shown. */
export type PrevalidationConfig = DocumentView<typeof rest> & {
  forms: Partial<DocumentView<typeof ofActivations> & DocumentView<typeof ofSimChange>>;
};

/**
 * Every level is optional, so a reader has to expect undefined at each step down to the value.
 */
export type LineContractAnswer = DataAnswer<{
  Plan?: { attributes?: { planType?: WrappedValue } };
  asset?: { attributes?: { imsi?: WrappedValue } };
  ClientType?: { attributes?: { documenNumber?: WrappedValue } };
}>;

/** Whether the customer may have what the journey is for. */
@Injectable({ providedIn: 'root' })
export class PrevalidationCustomerIdentityService extends viewOfJourney('dataPrevalidationCustomerIdentity') {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly enableService = inject(EnableService);
  private readonly httpService = inject(HttpService);
  private readonly endpoints = environment.endpoints.activations;

  /** What the backend said of the customer; nothing while it wasn't asked. */
  get status(): unknown {
    const { responsePost } = this.dataPrevalidationCustomerIdentity;
    // The member is tested first because responsePost may hold the request itself, which the page
    // stores when no validation is wanted.
    return 'response' in responsePost ? statusOf(responsePost as PrevalidationAnswer) : undefined;
  }

  /** Under which the backend keeps that answer. */
  get reference(): string | undefined {
    const { responsePost } = this.dataPrevalidationCustomerIdentity;
    if (!('response' in responsePost)) return undefined;
    return (responsePost as PrevalidationAnswer).response?.data?.status?.attributes?.id?.value;
  }

  getActivationsCustomerPrevalidationConfig(): Promise<PrevalidationConfig> {
    return this.getConfig(this.endpoints.getActivationsCustomerPrevalidationConfig, ofActivations);
  }

  getPrevalidationCustomerIdentityConfig(): Promise<PrevalidationConfig> {
    return this.getConfig(this.endpoints.changeRecoverySim.getPrevalidationCustomerIdentityConfig, ofSimChange);
  }

  /**
   * The page explains a refusal in its own way, so the general error toast is switched off.
   */
  postPrevalidationCustomerIdentity(request: PrevalidationRequest): Promise<PrevalidationAnswer> {
    return this.httpService.post(this.endpoints.changeRecoverySim.postCustomerPrevalidate, request, {
      showToast: false,
      proof: isAccepted,
    });
  }

  /** What the operator has on a line. Fails for one that isn't its own. */
  postIsLinePrepaid(request: { customer: { msisdn: string } }): Promise<LineContractAnswer> {
    return this.httpService.post(this.endpoints.postLineIsPrepaid, request, { showToast: false, proof: isAccepted });
  }

  async validateAccessFormObject(object: FormObject | undefined): Promise<FormObject | undefined> {
    if (!object) return undefined;
    const { access } = object;
    // Access is asked about only for an object that is shown at all. The result is a copy whose
    // show is a real boolean: shown but without access gives false.
    return { ...object, show: !!object.show && (await this.enableService.getEnabled({ access })) };
  }

  /**
   * The typed fields are sent twice over: the three that identify the customer under customer, and
   * all of them, these three included, as parameters of the plan. A field phone_number with '123'
   * becomes { name: 'phone_number', value: '123' }.
   */
  requestFor(dataForm: Record<string, unknown>): PrevalidationRequest {
    // Without a headerXFunction, or with an empty one, the action sent is 'sim_change'.
    const { headerXFunction, journey } = this.activationPortabilityService;
    const { identification, identification_type, nationality } = dataForm;
    const parameters = Object.entries(dataForm).map(([name, value]) => ({ name, value }));
    return {
      customer: { identification, identification_type, nationality },
      resources: [{ id: '1', name: 'plan_details', type: 'plan', parameters }],
      order: { reference_number: '', date: '', action: headerXFunction || 'sim_change', journey },
    };
  }

  private async getConfig(
    address: string,
    forms: typeof ofActivations | typeof ofSimChange,
  ): Promise<PrevalidationConfig> {
    const config: PrevalidationConfig = await this.journeyDocumentsService.view(address, { ...rest, forms }, [
      'version',
      'flow',
    ]);
    // Done while loading, so the page can decide on the coupon by show alone.
    const sendRequestCouponsApi = await this.validateAccessFormObject(config.forms.sendRequestCouponsApi);
    // Copies both levels, so the view that the documents service handed out stays as it was.
    return { ...config, forms: { ...config.forms, sendRequestCouponsApi } };
  }
}

/**
 * Gives undefined when any level is missing. It may stand below the class that uses it, because
 * the getter runs only after the module has been evaluated.
 */
export const statusOf = (answer: PrevalidationAnswer): unknown =>
  answer.response?.data?.status?.attributes?.name?.value;
