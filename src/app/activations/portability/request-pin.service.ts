/*
 * Loads the configuration of the PIN form, sends the request and gives access to the data that
 * both PIN screens share. That data lives in the journey's memory and not in this service: the
 * request screen writes phone, document and date, and the confirmation reads them.
 */
import { Injectable, inject } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { Read, action, dataObjects, formObject, inputs } from '@core/config/document-view';
import { filterByFlow } from '@core/config/ordering';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer, isAccepted } from '@core/http/response-envelope';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { JourneyMemory } from '@journey/journey-memory';
import { RequestPinData } from '@journey/journey-record';
import { FormOptions } from '@kit/widgets/choice-option';

/** Asks the customer's present operator for the PIN that lets the number go. */
@Injectable({ providedIn: 'root' })
export class RequestPinService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly httpService = inject(HttpService);
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly journeyMemory = inject(JourneyMemory);

  /**
   * Looked up at each access, so it belongs to the record that is current then. Callers change its
   * members directly, and there is no setter to replace the whole object.
   */
  get data(): RequestPinData {
    return this.journeyMemory.record.requestPin;
  }

  getRequestPinConfig() {
    // Taken once per call: a configuration loaded before the flow changes keeps the fields of the
    // earlier flow.
    const flow = this.activationPortabilityService.currentFlowAllFlow;
    // Only the fields depend on the flow: the texts around them are the same on every road.
    const fields: Read<ReturnType<typeof inputs>> = (document) =>
      inputs({ ...document, form_objects: filterByFlow(document.form_objects ?? [], flow) });
    // The filter is applied inside `formObjects` alone, so title and help card are found even
    // where they are not marked for this flow. A document without form objects yields no fields.
    const view = {
      formObjects: fields,
      forms: { title: formObject('title'), titleCard: formObject('title_card'), helpCard: formObject('help_card') },
      actions: { confirm: action('confirm') },
      dataObjects: dataObjects<FormOptions>(),
    };
    const { getRequestPinConfig } = environment.endpoints.activations.portability;
    return this.journeyDocumentsService.view(getRequestPinConfig, view, ['version']);
  }

  postRequestPin(form: Record<string, unknown>): Promise<DataAnswer<{ date?: WrappedValue } | undefined>> {
    const { postRequestPin } = environment.endpoints.activations.portability;
    // No toast, because the request screen presents the failure itself and would otherwise report
    // it twice. `isAccepted` is handed over as the proof that an answer counts as a success.
    return this.httpService.post(postRequestPin, form, { showToast: false, proof: isAccepted });
  }
}
