import { Injectable, inject } from '@angular/core';

import { action, dataObjects, formObject } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { CustomerFormsService, FormOptions, inputsByCategory } from './customer-forms.service';

const contactInfoView = {
  formObjects: inputsByCategory,
  forms: { title: formObject('title'), titleCard: formObject('title_card'), helpCard: formObject('help_card') },
  actions: { confirm: action('confirm') },
  dataObjects: dataObjects<FormOptions>(),
};

@Injectable({ providedIn: 'root' })
export class ContactInfoService {
  private readonly customerFormsService = inject(CustomerFormsService);

  getContacInfoConfig() {
    const { module_activations_customer_contact_info } = environment.endpoints.activations;
    return this.customerFormsService.view(module_activations_customer_contact_info, contactInfoView);
  }
}
