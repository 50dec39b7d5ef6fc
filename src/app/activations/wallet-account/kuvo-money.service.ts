/*
 * Talks to the backend for the wallet account that follows an activation, and carries state
 * between its two screens. The form page writes `phone` on init and `data` just before the post;
 * the success page reads both. As the service is provided in root, they outlive the screens and
 * hold their last values until they are written again.
 */
import { Injectable, inject } from '@angular/core';

import { action, dataObjects, formObject, formatting, inputs } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer } from '@core/http/response-envelope';
import { ActivationOrder, ActivationOrderResult } from '@journey/activation-order';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { JourneyMemory } from '@journey/journey-memory';
import { FormOptions } from '@kit/widgets/choice-option';
import { country } from '../identity/customer/customer-identity.service';
import { openedView } from './wallet-opened.component';

/**
 * The type of the form page's `config` is inferred from this, so removing a member that the page
 * reads shows up as a type error there.
 */
const formView = {
  formObjects: inputs,
  forms: {
    title: formObject('title'),
    titleCard: formObject('title_card'),
    /** The heading of the failed screen. */
    errorMessage: formObject('error_message'),
  },
  actions: { confirm: action('confirm') },
  formatting: { displayCurrency: formatting('display_currency') },
  country,
  dataObjects: dataObjects<FormOptions>(),
};

/**
 * Only a top-level member is added, so the shared `forms` come through the spread whole and need
 * no spread of their own.
 */
const successView = { ...openedView, displayCurrency: formatting('display_currency') };

/** A wallet account for the customer whose line was just activated. */
@Injectable({ providedIn: 'root' })
export class KuvoMoneyService {
  /** The line's number, as the activation showed it. */
  phone = '';
  /** The order as it was posted. */
  data?: ActivationOrder;

  private readonly httpService = inject(HttpService);
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);
  private readonly journeyMemory = inject(JourneyMemory);
  private readonly endpoints = environment.endpoints.activations.kuvoMoney;

  /**
   * Leaves the toast setting at its default, unlike the two calls below, which turn it off.
   */
  getKuvoMoneyFormConfig() {
    return this.journeyDocumentsService.view(this.endpoints.getKuvoMoneyFormConfig, formView, ['version']);
  }

  getConfirmKuvoMoneyConfig() {
    const { getConfirmationKuvoMoneyConfig } = this.endpoints;
    return this.journeyDocumentsService.view(getConfirmationKuvoMoneyConfig, successView, [], { showToast: false });
  }

  /**
   * The body is what `orderOf` makes of the order, not the order object itself. The data in the
   * answer may be undefined even when the post succeeds, so callers have to allow for that. The
   * toast is off because the form page opens a screen for each outcome.
   */
  postKuvoMoneReques(order: ActivationOrder): Promise<DataAnswer<ActivationOrderResult | undefined>> {
    return this.httpService.post(this.endpoints.postKuvoMoneRequest, this.journeyMemory.orderOf(order), {
      showToast: false,
    });
  }
}
