/*
 * Asks the journey's documents for the contact form and has them read through one view table. The
 * table's keys are the members that the page gets; the texts in it are the names looked up in the
 * document, so 'title_card' arrives as forms.titleCard.
 */
import { Injectable, inject } from '@angular/core';

import { action, dataObjects, formObject, inputsByCategory } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { FormOptions } from '@kit/widgets/choice-option';

const contactInfoView = {
  formObjects: inputsByCategory,
  forms: { title: formObject('title'), titleCard: formObject('title_card'), helpCard: formObject('help_card') },
  actions: { confirm: action('confirm') },
  dataObjects: dataObjects<FormOptions>(),
};

@Injectable({ providedIn: 'root' })
export class ContactInfoService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  getContacInfoConfig() {
    const { module_activations_customer_contact_info } = environment.endpoints.activations;
    return this.journeyDocumentsService.view(module_activations_customer_contact_info, contactInfoView, [
      'version',
      'flow',
    ]);
  }
}
