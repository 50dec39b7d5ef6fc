/*
 * Loads the configuration of the customer documents form, reduced to the fields by category,
 * titles, help card, confirm action, data objects and one formatting entry that documentFilesView
 * names.
 */
import { Injectable, inject } from '@angular/core';

import { action, dataObjects, formObject, formatting, inputsByCategory } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { FormOptions } from '@kit/widgets/choice-option';

/**
 * The result has the shape of this object, so a template can use only what has a reader here.
 */
const documentFilesView = {
  formObjects: inputsByCategory,
  forms: { title: formObject('title'), titleCard: formObject('title_card'), helpCard: formObject('help_card') },
  actions: { confirm: action('confirm') },
  dataObjects: dataObjects<FormOptions>(),
  formatting: { otherStyleCategory: formatting('other_style_category') },
};

@Injectable({ providedIn: 'root' })
export class DocumentFilesService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  /**
   * Each call asks JourneyDocumentsService again; nothing is kept in this class.
   */
  getDocumentFilesConfig() {
    const { module_activations_customer_documents_form } = environment.endpoints.activations;
    return this.journeyDocumentsService.view(module_activations_customer_documents_form, documentFilesView, [
      'version',
      'flow',
    ]);
  }
}
