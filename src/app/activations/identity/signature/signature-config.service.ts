/*
 * Reads the document behind the signature page and reduces it to the buttons, texts and loading
 * message the page uses. One constant describes this view and serves both the request and the
 * result type.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentView, action, formObject, formatting } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';

const view = {
  actions: { delete: action('delete'), end: action('end') },
  forms: {
    title: formObject('title'),
    help_signature: formObject('help_signature'),
    footer: formObject('footer'),
    footerLink: formObject('footer_link'),
  },
  formatting: { messageLoading: formatting('message_loading') },
};
/**
 * Derived from the constant, so an entry added there shows up in the type without further work.
 */
export type SignatureConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class SignatureConfigService {
  private readonly documentsService = inject(DocumentsService);

  getConfing(): Promise<SignatureConfig> {
    return this.documentsService.view(environment.endpoints.activations.getDinamicSignature, view, {
      showToast: false,
    });
  }
}
