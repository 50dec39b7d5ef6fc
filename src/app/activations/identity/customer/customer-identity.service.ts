/*
 * Loads the configuration of two customer forms and sends the requests that check a customer,
 * check an email address and list professions or places. Each form has a view, an object of
 * readers, which goes to JourneyDocumentsService together with the endpoint and a list of names.
 * The requests go through HttpService with isAccepted as the proof of the answer. Both checks hand
 * the whole answer to the caller, whereas the lists are unwrapped to plain options first. No
 * answer is kept here between calls.
 */
import { Injectable, inject } from '@angular/core';

import { ConfigurationDocument, WrappedValue } from '@core/config/configuration-document';
import {
  Read,
  action,
  dataObjects,
  formObject,
  formatting,
  inputs,
  inputsByCategory,
} from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer, isAccepted } from '@core/http/response-envelope';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { ChoiceOption, FormOptions } from '@kit/widgets/choice-option';

/**
 * Takes the fields through inputs, while registrationView takes them through inputsByCategory, so
 * the two results can't be swapped in a template.
 */
const validationView = {
  formObjects: inputs,
  forms: {
    title: formObject('title'),
    titleCard: formObject('title_card'),
    chkConfirmSimcardChange: formObject('chk_confirm_activations'),
  },
  actions: { confirm: action('confirm') },
  dataObjects: dataObjects<FormOptions>(),
  formatting: {
    /** Says that the backend refused the customer, in place of its own words. */
    errorUserIncorrect: formatting('error_User_incorrect'),
    /** Set where a customer whom the backend doesn't know may go on. */
    nextStep: formatting('next_step'),
  },
};

/** The address is in the document's country: without one the form can't be used. */
export const country: Read<string> = (document: ConfigurationDocument & { country?: string[] }) => {
  // A missing list and an empty one both end in the error below. Of several countries only the
  // first counts: ['Nicaragua', 'Panama'] gives 'Nicaragua'.
  const [first] = document.country ?? [];
  if (first === undefined) throw new Error('The registration form has no country');
  return first;
};

const registrationView = {
  formObjects: inputsByCategory,
  forms: {
    title: formObject('title'),
    titleCard: formObject('title_card'),
    validationEmail: formObject('validation_email'),
    searchApiDeparment: formObject('search_api_deparment'),
    searchApiProfession: formObject('search_api_profession'),
  },
  actions: { confirm: action('confirm') },
  dataObjects: dataObjects<FormOptions>(),
  country,
};

export interface CustomerValidationRequest {
  customer: Record<string, unknown>;
  order: { action: string; journey?: string };
}

/**
 * Each level may be absent, so readers have to go down with optional chaining. An attribute can
 * also be there by key and still be undefined.
 */
export interface CustomerValidationResult {
  status?: { attributes?: { name?: WrappedValue; description?: WrappedValue } };
  customer?: { attributes?: Record<string, WrappedValue | undefined> };
}

type ListAnswer = { data?: { value?: ChoiceOption[] } };

/** Asks the backend about customers, and for what their forms offer. */
@Injectable({ providedIn: 'root' })
export class CustomerIdentityService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly httpService = inject(HttpService);

  getCustomerValidationConfig() {
    const { getCustomerValidationConfig } = environment.endpoints.activations;
    return this.journeyDocumentsService.view(getCustomerValidationConfig, validationView, [
      'shown',
      'flow',
      'typeDocument',
    ]);
  }

  getAditionCustomerDataConfig() {
    const { getAditionCustomerDataConfig } = environment.endpoints.activations;
    return this.journeyDocumentsService.view(getAditionCustomerDataConfig, registrationView, [
      'shown',
      'flow',
      'typeDocument',
    ]);
  }

  /**
   * The caller decides about the toast here; the email check below passes no such option and gets
   * HttpService's default.
   */
  postCustomerValidation(
    request: CustomerValidationRequest,
    showToast: boolean,
  ): Promise<DataAnswer<CustomerValidationResult | undefined>> {
    return this.httpService.post(environment.endpoints.activations.postCustomerValidation, request, {
      showToast,
      proof: isAccepted,
    });
  }

  /** The value "rejected" refuses the address. */
  postEmailCustomerValidation(request: { email: string }): Promise<DataAnswer<WrappedValue | undefined>> {
    return this.httpService.post(environment.endpoints.activations.postEmailCustomerValidation, request, {
      proof: isAccepted,
    });
  }

  async getProfesionList(): Promise<ChoiceOption[]> {
    const answer = await this.httpService.get<ListAnswer>(environment.endpoints.activations.getProfectionsList, {
      proof: isAccepted,
    });
    // An accepted answer without data or without a value gives an empty list, so callers need no
    // check for undefined. A failed request still rejects.
    return answer.response.data?.value ?? [];
  }

  /** Departments; those of a department, its municipalities; those of both, the neighbourhoods. */
  async getStatesList(department: string, municipality: string): Promise<ChoiceOption[]> {
    // Names may hold spaces, accents or slashes, which would change the address if they went in
    // raw: "León" becomes "Le%C3%B3n". An empty name stays empty.
    const address = environment.endpoints.activations.getStatesList(
      encodeURIComponent(department),
      encodeURIComponent(municipality),
    );
    const answer = await this.httpService.get<ListAnswer>(address, { proof: isAccepted });
    return answer.response.data?.value ?? [];
  }
}
