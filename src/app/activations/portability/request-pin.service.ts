import { Injectable, inject } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { Read, action, dataObjects, formObject, inputs } from '@core/config/document-view';
import { filterByFlow } from '@core/config/ordering';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer, isAccepted } from '@core/http/response-envelope';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { FormOptions } from '@kit/widgets/choice-option';

export interface RequestPinData {
  document: string;
  /** The number to bring. */
  phone: string;
  /** As the backend writes it. */
  date?: string;
}

const emptyData = (): RequestPinData => ({ document: '', phone: '', date: '' });

/** Asks the customer's present operator for the PIN that lets the number go. */
@Injectable({ providedIn: 'root' })
export class RequestPinService {
  data = emptyData();

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly httpService = inject(HttpService);
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  constructor() {
    inject(ActivationsService).reset$.subscribe(() => (this.data = emptyData()));
  }

  getRequestPinConfig() {
    const flow = this.activationPortabilityService.currentFlowAllFlow;
    // Only the fields depend on the flow: the texts around them are the same on every road.
    const fields: Read<ReturnType<typeof inputs>> = (document) =>
      inputs({ ...document, form_objects: filterByFlow(document.form_objects ?? [], flow) });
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
    return this.httpService.post(postRequestPin, form, { showToast: false, proof: isAccepted });
  }
}
