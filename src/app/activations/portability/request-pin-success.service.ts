/*
 * Reads the texts and actions of the PIN confirmation out of its configuration document. `view`
 * names the parts to pick and gives RequestPinSuccessConfig its type, while getConfig first drops
 * the form objects meant for another kind of document.
 */
import { Injectable, inject } from '@angular/core';

import { ConfigurationDocument } from '@core/config/configuration-document';
import { DocumentView, action, formObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { ActivationPortabilityService } from '@journey/activation-portability.service';

const view = {
  forms: {
    confirm: formObject('confirm'),
    confirmMessage: formObject('confirm_message'),
    phone: formObject('phone'),
    document: formObject('document'),
    date: formObject('date'),
    detailMessage: formObject('detail_message'),
  },
  actions: {
    activationContinue: action('activation_continue'),
    continueIndependent: action('continue'),
    activationReturn: action('activation_return'),
  },
};

export type RequestPinSuccessConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class RequestPinSuccessService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly documentsService = inject(DocumentsService);

  getConfig(): Promise<RequestPinSuccessConfig> {
    const { currentUserType } = this.activationPortabilityService;
    // An object without `apply_to_type_doc`, or with an empty list, suits everybody. Otherwise one
    // entry with the key 'type_document' must equal currentUserType exactly: for 'AB', an object
    // listing 'AB' and 'CD' stays and one listing 'CD' goes. The type is read when getConfig is
    // called, so it must be set by then.
    const ofThisDocumentType = ({ form_objects = [], ...others }: ConfigurationDocument) => ({
      ...others,
      form_objects: form_objects.filter(
        ({ apply_to_type_doc: types }) =>
          !types?.length || types.some(({ key, value }) => key === 'type_document' && value === currentUserType),
      ),
    });
    const { getSuccessRequestPinConfig } = environment.endpoints.activations.portability;
    return this.documentsService.view(getSuccessRequestPinConfig, view, {
      filters: [ofThisDocumentType],
      showToast: false,
    });
  }
}
