import { Injectable, inject } from '@angular/core';

import { action, dataObjects, formObject, formatting } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { CustomerFormsService, FormOptions, inputsByCategory } from './customer-forms.service';

const documentFilesView = {
  formObjects: inputsByCategory,
  forms: { title: formObject('title'), titleCard: formObject('title_card'), helpCard: formObject('help_card') },
  actions: { confirm: action('confirm') },
  dataObjects: dataObjects<FormOptions>(),
  formatting: { otherStyleCategory: formatting('other_style_category') },
};

@Injectable({ providedIn: 'root' })
export class DocumentFilesService {
  private readonly customerFormsService = inject(CustomerFormsService);

  getDocumentFilesConfig() {
    const { module_activations_customer_documents_form } = environment.endpoints.activations;
    return this.customerFormsService.view(module_activations_customer_documents_form, documentFilesView);
  }
}
