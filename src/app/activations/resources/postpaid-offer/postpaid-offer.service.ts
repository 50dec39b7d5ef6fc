/*
 * Fetches what the postpaid offer step shows: its texts, the plans open to the customer, the
 * promotions of one plan and the customer's scoring. The three customer calls build their
 * addresses from the same getter, so prevalidation or the identity step must have supplied the
 * document data first. What was chosen sits in the journey memory under three names, which the
 * class exposes as its own members and drops together when the step is cleared.
 */
import { Injectable, inject } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { DocumentView, action, formObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer, holdsListOrNull, isAccepted } from '@core/http/response-envelope';
import { ActivationsService } from '@journey/activations.service';
import { viewOfJourney } from '@journey/journey-memory';
import { PlanPromotions, PostpaidOffer } from '@journey/journey-record';
import { PrevalidationCustomerIdentityService } from '../../identity/prevalidation/prevalidation-customer-identity.service';

const view = {
  forms: {
    title: formObject('title'),
    description: formObject('description'),
    price: formObject('price'),
    before: formObject('before'),
    showPromotions: formObject('show_promotions'),
    promotionsTittle: formObject('promotions_tittle'),
    noPromotionsDescription: formObject('no_promotions_description'),
    promotionsError: formObject('promotions_error'),
    promotionPrice: formObject('promotion_price'),
    scoringCard: formObject('scoring_card'),
    showFullscreenError: formObject('show_fullscreen_error'),
    emptyOfferCard: formObject('empty_offer_card'),
  },
  actions: { confirm: action('confirm'), retryPromotions: action('retry_promotions') },
};
export type PostpaidOfferConfig = DocumentView<typeof view>;

export interface OfferScoring {
  activation_fee_amount?: WrappedValue;
  /**
   * Lets the answer carry further members under names not known here; readers must check their
   * type before use.
   */
  [member: string]: unknown;
}

/** The plans that suit the customer, and the one that was chosen. */
@Injectable({ providedIn: 'root' })
export class PostpaidOfferService extends viewOfJourney('offerSelect', 'promotionSelect', 'activationFeeAmount') {
  /** Resolves when the fee has come, or won't. */
  scored = Promise.resolve();

  private readonly activationsService = inject(ActivationsService);
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly prevalidationService = inject(PrevalidationCustomerIdentityService);
  private readonly endpoints = environment.endpoints.activations.offers;

  /**
   * Forgets the same three names that the class is built on. A name added to one list must be
   * added to the other, or an old choice outlives the reset.
   */
  clear(): void {
    this.journeyMemory.forget('offerSelect', 'promotionSelect', 'activationFeeAmount');
    // Puts back a settled promise, so whoever awaits the fee after a reset doesn't wait on the
    // former customer's call.
    this.scored = Promise.resolve();
  }

  /** Who the plans are for: as prevalidated, or else as the identity step has written it into the order. */
  get customer(): { identification: string; identificationType: string } {
    const { dataForm } = this.prevalidationService.dataPrevalidationCustomerIdentity;
    const { customer } = this.activationsService.dataConfirmActivation;
    return {
      identification: String(dataForm['identification'] || customer.identification || ''),
      identificationType: String(dataForm['identification_type'] || customer.identification_type || ''),
    };
  }

  getConfig(): Promise<PostpaidOfferConfig> {
    return this.documentsService.view(this.endpoints.getPospaidOfferConfig, view);
  }

  async getListOfferPospaid(journey: string): Promise<PostpaidOffer[]> {
    const [identification, type] = this.encodedCustomer();
    const address = this.endpoints.getPospaidOffer(encodeURIComponent(journey), identification, type);
    const answer = await this.httpService.get<{ data?: PostpaidOffer[] }>(address, { proof: holdsListOrNull });
    // A null or absent list becomes an empty one. The order values are subtracted as numbers, so 9
    // comes before 10, where a comparison of texts would put 10 first. A missing order gives NaN,
    // which the final zero turns into a tie.
    return (answer.response.data ?? [])
      .filter(({ status_product }) => status_product?.value === 'active')
      .sort((one, other) => Number(one.order?.value) - Number(other.order?.value) || 0);
  }

  /**
   * A plan without id or price still gets asked about, with empty texts in those places of the
   * address.
   */
  async getListPromotionsPlan(journey: string, { id, price }: PostpaidOffer): Promise<PlanPromotions | undefined> {
    const [identification, type] = this.encodedCustomer();
    const address = this.endpoints.getPromotionsOffer(
      encodeURIComponent(journey),
      identification,
      type,
      encodeURIComponent(id?.value ?? ''),
      encodeURIComponent(price?.value ?? ''),
    );
    // The toast is switched off for this call, so a caller has to show a failure itself.
    const answer = await this.httpService.get<{ data?: PlanPromotions }>(address, {
      showToast: false,
      proof: isAccepted,
    });
    return answer.response.data;
  }

  getOfferScoring(): Promise<DataAnswer<OfferScoring | undefined>> {
    const [identification] = this.encodedCustomer();
    return this.httpService.get(this.endpoints.getOfferScoring(identification), { showToast: false });
  }

  /**
   * Encodes both parts for use inside an address: a slash in an identification would otherwise
   * split the path. Callers must not encode them again.
   */
  private encodedCustomer(): [string, string] {
    const { identification, identificationType } = this.customer;
    return [encodeURIComponent(identification), encodeURIComponent(identificationType)];
  }
}
