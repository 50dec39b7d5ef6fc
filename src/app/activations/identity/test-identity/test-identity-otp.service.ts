/*
 * Serves the step in which the customer proves a phone number with a one-time code. The document
 * read by getConfig gives the screen its texts and buttons, then one post has a code sent and a
 * second one has it validated. Nothing is kept between the calls, so the caller hands over the
 * customer's data again each time.
 */
import { Injectable, inject } from '@angular/core';

import { action, formObject, inputs } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { isAccepted } from '@core/http/response-envelope';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { IdentityTestUserData } from './test-identity-flows.service';

/**
 * Keys are the names that the screen's code uses, strings are the names looked up in the document.
 * Renaming a key is a matter for the compiler, changing a string is not.
 */
const view = {
  actions: { next: action('next'), confirm: action('confirm') },
  inputs,
  forms: {
    title: formObject('title'),
    subtitle_card_1: formObject('subtitle_card_1'),
    not_identified: formObject('not_identified'),
    phone_numbers: formObject('phone_numbers'),
    title_card_2: formObject('title_card_2'),
    subtitle_card_2: formObject('subtitle_card_2'),
    not_code_arrived: formObject('not_code_arrived'),
    terms_conditions: formObject('terms_conditions'),
  },
};

/** Codes to a number that the customer registered earlier. */
@Injectable({ providedIn: 'root' })
export class TestIdentityOtpService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly endpoints = environment.endpoints.testIdentity;

  getConfig() {
    // The toast is turned off for this read only; the two posts below do not set that option.
    return this.journeyDocumentsService.view(this.endpoints.getTestIdentityConfig, view, ['version', 'flow'], {
      showToast: false,
    });
  }

  /**
   * Each field of the body is optional, so the compiler does not notice a missing number or
   * document.
   */
  testIdentitySendOtp(body: Partial<IdentityTestUserData> & { phoneNumber?: string }): Promise<unknown> {
    return this.httpService.post(this.endpoints.sendTestIdentityOtp, body, { proof: isAccepted });
  }

  /** Fails on a wrong code. */
  testIdentityValidateOtp(documentId?: string, documentType?: string, OTPCode?: string): Promise<unknown> {
    return this.httpService.post(
      this.endpoints.validTestIdentityOtp,
      { documentId, documentType, OTPCode },
      { proof: isAccepted },
    );
  }
}
