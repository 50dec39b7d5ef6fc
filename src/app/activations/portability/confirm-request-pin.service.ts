/*
 * Talks to the backend for the PIN step: it loads the step's document in the shape that the screen
 * reads, and asks whether the number may go with the PIN that was given. The record of the step's
 * answers belongs to the journey's memory through the base class, so other services can read and
 * restore it. The screen stores the record first and then passes it to the check, which turns it
 * into the query of the address.
 */
import { Injectable, inject } from '@angular/core';

import { action, dataObjects, formObject, inputs } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { ToastType } from '@core/feedback/toast-type';
import { HttpService } from '@core/http/http.service';
import { ResponseEnvelope, isAccepted } from '@core/http/response-envelope';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { viewOfJourney } from '@journey/journey-memory';
import { ConfirmRequestPinData } from '@journey/journey-record';
import { FormOptions } from '@kit/widgets/choice-option';

/** How the backend's refusals are told to the retailer. */
interface PinStatus {
  /**
   * May be a number or a text, so the PIN screen turns it into a text before comparing.
   */
  id?: string | number;
  message?: string;
  type?: ToastType;
}

const view = {
  formObjects: inputs,
  forms: {
    title: formObject('title'),
    titleCard: formObject('title_card'),
    subtitleCard: formObject('subtitle_card'),
    resendPin: formObject('resend_pin'),
    preloadPortabilityRetry: formObject('preload_portability_retry'),
  },
  actions: { confirm: action('confirm'), pinCode: action('pin_code') },
  dataObjects: dataObjects<FormOptions & { portability_pin_status?: PinStatus[] }>(),
};

@Injectable({ providedIn: 'root' })
export class ConfirmRequestPinService extends viewOfJourney('dataPostConfirmRequestPin') {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly httpService = inject(HttpService);

  getConfirmRequestPinConfig() {
    const { getConfirmRequestPinConfig } = environment.endpoints.activations.portability;
    return this.journeyDocumentsService.view(getConfirmRequestPinConfig, view, ['shown', 'flow', 'typeDocument']);
  }

  /** Whether the PIN lets the number go. A refusal comes as a failure. */
  getConfirmRequestPin(record: ConfirmRequestPinData): Promise<ResponseEnvelope> {
    // Shows no toast here because the PIN screen presents the message of a refusal itself.
    return this.httpService.get(this.formattedEndpoint(record), { showToast: false, proof: isAccepted });
  }

  /**
   * Encodes names and values, so a PIN of 'a&b=1' goes as pin_code=a%26b%3D1 and cannot split the
   * query. Null and undefined become empty values, and the pairs keep the record's order. The
   * configured address has to end where the first pair can follow directly.
   */
  formattedEndpoint(record: ConfirmRequestPinData): string {
    const pairs = Object.entries(record).map((pair) =>
      pair.map((text) => encodeURIComponent(String(text ?? ''))).join('='),
    );
    return environment.endpoints.activations.portability.getConfirmRequestPin + pairs.join('&');
  }
}
