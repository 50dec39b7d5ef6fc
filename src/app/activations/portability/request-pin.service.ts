import { Injectable, inject } from '@angular/core';

import { ConfigurationDocument, WrappedValue } from '@core/config/configuration-document';
import { Read, action, dataObjects, formObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { filterByFlow } from '@core/config/ordering';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer } from '@core/http/response-envelope';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { FormOptions, inputs } from '../identity/customer/customer-forms.service';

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
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly utilsService = inject(UtilsService);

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
    const ofThisVersion = (document: ConfigurationDocument) => ({
      ...document,
      form_objects: this.utilsService.filterFormObjects(document),
    });
    const { getRequestPinConfig } = environment.endpoints.activations.portability;
    return this.documentsService.view(getRequestPinConfig, view, { filters: [ofThisVersion] });
  }

  postRequestPin(form: Record<string, unknown>): Promise<DataAnswer<{ date?: WrappedValue } | undefined>> {
    const { postRequestPin } = environment.endpoints.activations.portability;
    return this.httpService.post(postRequestPin, form, { showToast: false });
  }
}
