/*
 * Loads the configuration of the code steps and of the failed screen, has a code sent and has the
 * entered one checked. The request and validation steps read one document through two views, with
 * inputsOf picking the fields of each screen. The phone number and its prefix come from the base
 * class that viewOfJourney makes, and msisdn joins them.
 */
import { Injectable, inject } from '@angular/core';

import { ConfigurationDocument, FormObject } from '@core/config/configuration-document';
import { DocumentView, Read, action, dataObjects, formObject, formatting, inputs } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { isAccepted } from '@core/http/response-envelope';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { viewOfJourney } from '@journey/journey-memory';
import { FormOptions } from '@kit/widgets/choice-option';

/** One document serves both steps: each field names the screen that shows it. */
const inputsOf =
  (screen: 'RequestOtpPage' | 'ValidationOtpPage'): Read<FormObject[]> =>
  (document: ConfigurationDocument) =>
    inputs(document).filter(({ parameters }) =>
      parameters?.some(({ key, value }) => key === 'componentShow' && value === screen),
    );

/**
 * A field whose parameters don't name a screen under "componentShow" appears in neither view.
 */
const requestView = {
  formObjects: inputsOf('RequestOtpPage'),
  forms: { title: formObject('title'), titleCard: formObject('title_card') },
  actions: { confirm: action('confirm') },
  formatting: { phoneNumberPrefix: formatting('phone_number_prefix') },
  dataObjects: dataObjects<FormOptions>(),
};
/**
 * Derived from the view, so a reader added above shows up in the type by itself.
 */
export type OtpRequestConfig = DocumentView<typeof requestView>;

/**
 * The card is read from "title_card_otp", since "title_card" in the same document belongs to the
 * request step.
 */
const validationView = {
  formObjects: inputsOf('ValidationOtpPage'),
  forms: {
    title: formObject('title'),
    titleCard: formObject('title_card_otp'),
    aditionInfo: formObject('adition_info'),
    line: formObject('line'),
    resendPin: formObject('resend_pin'),
  },
  actions: { confirm: action('confirm'), pinCode: action('pin_code') },
  formatting: { errorMessageCode: formatting('error_message_code') },
  dataObjects: dataObjects<FormOptions>(),
};
export type OtpValidationConfig = DocumentView<typeof validationView>;

const failedView = {
  forms: { error: formObject('error'), errorMessage: formObject('error_message') },
  actions: { goToHome: action('sales') },
};

/** The code that proves whose line it is. */
@Injectable({ providedIn: 'root' })
export class OtpService extends viewOfJourney('phoneOtp', 'phoneOtpPrefix') {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly endpoints = environment.endpoints.activations.otp;

  /** The number as the backend knows it; empty before the customer has named one. */
  get msisdn(): string {
    // Prefix "505" and number "88451207" give "50588451207". A missing prefix counts as empty, and
    // without a number the result is empty even when a prefix is set.
    return this.phoneOtp ? `${this.phoneOtpPrefix ?? ''}${this.phoneOtp}` : '';
  }

  getRequesOtpConfig(): Promise<OtpRequestConfig> {
    return this.journeyDocumentsService.view(this.endpoints.getOtpRequestConfig, requestView, ['version', 'flow']);
  }

  /**
   * Uses the same endpoint as the request step on purpose; only the view differs.
   */
  getValidationOtpConfig(): Promise<OtpValidationConfig> {
    return this.journeyDocumentsService.view(this.endpoints.getOtpRequestConfig, validationView, ['version', 'flow']);
  }

  getConfigFalid(): Promise<DocumentView<typeof failedView>> {
    return this.journeyDocumentsService.view(this.endpoints.getOtpFailedConfig, failedView, ['flow', 'actions'], {
      showToast: false,
    });
  }

  /** Has a code sent. */
  postOtpRequest(request: { customer: Record<string, unknown> }): Promise<unknown> {
    return this.httpService.post(this.endpoints.postOtpRequest, request, { proof: isAccepted });
  }

  /** Fails on a wrong code. */
  getOtpValidation(given: { msisdn: string; customer_otpcode: string }): Promise<unknown> {
    // Both values become part of the address, so they are encoded: a "+" in the number goes out as
    // "%2B".
    const address = this.endpoints.getOtpValidation(
      encodeURIComponent(given.msisdn),
      encodeURIComponent(given.customer_otpcode),
    );
    // Toasts are switched off, so a step that wants a wrong code to be noticed has to show it
    // itself.
    return this.httpService.get(address, { showToast: false, proof: isAccepted });
  }
}
