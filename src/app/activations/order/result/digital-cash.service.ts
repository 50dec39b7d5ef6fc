/*
 * Reads the document behind the advance payment page and gives it the shape that page works with.
 * The view names, for each member, which entry of the document it is read from, and the config
 * type is derived from that same view. The detail rows are the exception to reading by name: they
 * are picked by their characteristic "type" being "label-info" and then sorted.
 */
import { Injectable, inject } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';
import { DocumentView, Read, action, dataObjects, formObject, formatting, parameter } from '@core/config/document-view';
import { sortByOrder } from '@core/config/ordering';
import { environment } from '@core/environment/environment';
import { JourneyDocumentsService, RESULT_RULES } from '@journey/journey-documents.service';
import { CustomerOptions } from '@journey/summary-texts';
import { ArrivalToasts } from './arrival-toast.service';

/** The rows of the list that the first card opens. */
const details: Read<FormObject[]> = ({ form_objects = [] }) =>
  sortByOrder(
    form_objects.filter(({ characteristics }) =>
      characteristics?.some(({ key, value }) => key === 'type' && value === 'label-info'),
    ),
  );

// Several names are spelled so in the document.
const view = {
  title: formObject('title'),
  subTitleCard: formObject('subTitleCard'),
  titleCard: formObject('titleCard'),
  stepOne: { step: formObject('stepOne'), line: formObject('stepOneLine'), tittle: formObject('stepOneTittle') },
  stepTwo: { step: formObject('stepTwo'), line: formObject('stepTwoLine'), tittle: formObject('stepTwoTittle') },
  aditonalDetailData: formObject('aditonalDetailData'),
  showToastOnInit: formObject('show_toast_on_init'),
  details,
  moreInfo: action('stepOneMoreInfo'),
  lessInfoLabel: parameter(action('stepOneMoreInfo'), 'label_up'),
  cardAction: action('stepTwoCardAction'),
  confirm: action('confirm'),
  displayCurrency: formatting('display_currency'),
  dataObjects: dataObjects<CustomerOptions & ArrivalToasts>(),
};

/**
 * Derived from the view, so a member added or renamed there changes the type too, and the compiler
 * points to the places that still use the old name.
 */
export type DigitalCashConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class DigitalCashService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  /**
   * The view is applied under RESULT_RULES, shared with the processing page's document. The toast
   * is turned off because the page has words of its own to show when no document comes.
   */
  getConfig(): Promise<DigitalCashConfig> {
    return this.journeyDocumentsService.view(
      environment.endpoints.activations.digitalCash.getDigitalCashConfig,
      view,
      RESULT_RULES,
      {
        showToast: false,
      },
    );
  }
}
