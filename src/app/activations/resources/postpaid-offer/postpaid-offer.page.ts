/*
 * Lets the retailer choose a postpaid plan and writes it into the order. The configuration loads
 * first, then the plans, and after them the customer's scoring, which runs on by itself while the
 * plans can already be used. Opening a card fetches its promotions for display; choosing a plan
 * waits a limited time for the scoring's activation fee, fetches the promotions afresh, fills the
 * order and goes to the next step. `left` is checked after the waits, so that an answer for a step
 * already closed doesn't reach the order or the screen.
 */
import { Component, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { ActivationFlowType } from '@core/constants/constants';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { inTime } from '@core/http/no-answer';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { ActivationsService } from '@journey/activations.service';
import { ConfiguredAlertsService } from '@journey/configured-alerts.service';
import { PlanPromotions, PostpaidOffer } from '@journey/journey-record';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { OfferScoringCard, ScoringRow, hasScoringAlert, scoringCard, scoringRows } from './offer-scoring';
import { PlanCardComponent } from './plan-card.component';
import { PostpaidOfferConfig, PostpaidOfferService } from './postpaid-offer.service';

const ERROR_DELAY_MS = 500;
/** So long a chosen plan waits for its activation fee. One that comes later still reaches the summary. */
const FEE_MS = 10_000;

/** The plan that the customer takes. */
@Component({
  selector: 'kv-postpaid-offer',
  imports: [IconComponent, IonButton, LoadFailedComponent, PlanCardComponent, StepFrameComponent],
  templateUrl: './postpaid-offer.page.html',
  styleUrl: './postpaid-offer.page.scss',
})
export class PostpaidOfferPage extends StepScreen implements OnInit {
  protected readonly config = new Loading(() => this.postpaidOfferService.getConfig());
  protected readonly choosing = new OneAtATime();
  protected listOffers: PostpaidOffer[] = [];
  protected isLoading = false;
  /** Nobody knows whether there are plans for this customer. */
  protected isUnknown = false;

  protected dataOfferScoringArray: ScoringRow[] = [];
  protected configOfferScoringCard?: OfferScoringCard;
  protected showErrorCardScoring = false;
  protected showAdditionalInformationScoring = false;

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly configuredAlertsService = inject(ConfiguredAlertsService);
  private readonly postpaidOfferService = inject(PostpaidOfferService);
  private readonly sharedService = inject(SharedService);
  private readonly utilsService = inject(UtilsService);
  private readonly waitingService = inject(WaitingService);

  ngOnInit(): void {
    void this.analyticsService.pageOrScreen('Selección de Plan');
    // The list is shared with the analytics service, so promotions from an earlier visit have to
    // go before anything is reported here.
    this.analyticsService.promotionsList = [];
    void this.initialData();
  }

  protected get scoring(): ScoringRow[] {
    // Without a scoring card the count is 0 and no rows show. With 8 rows and a count of 5 the
    // first 5 show until more are asked for.
    const count = this.configOfferScoringCard?.quantityInitialScoring || 0;
    return this.showAdditionalInformationScoring
      ? this.dataOfferScoringArray
      : this.dataOfferScoringArray.slice(0, count);
  }

  protected async initialData(): Promise<void> {
    const config = await this.config.load();
    // Who has left meanwhile would be covered by a question for nobody.
    if (!config || this.left) return;
    // Both flags are set anew, so the method can run again after a failure without the old error
    // staying in view.
    this.isLoading = true;
    this.isUnknown = false;
    try {
      this.listOffers = await this.waitingService.during(() =>
        this.postpaidOfferService.getListOfferPospaid(this.journey),
      );
      this.reportOffers();
    } catch {
      // The retailer has been told.
      this.isUnknown = true;
    } finally {
      this.isLoading = false;
    }
    if (this.left) return;
    // An empty list means 'no plans' only if the request succeeded. After a failure nobody knows,
    // and the customer must not be told that there are none.
    if (!this.listOffers.length && !this.isUnknown) this.openFullscreenError(config);
    // Keeps the promise without waiting for it: the plans are usable at once, and
    // selectPlanPospaid waits on it later.
    this.postpaidOfferService.scored = this.getDataOfferScoring(config);
  }

  protected toggleShowMoreLess(): void {
    this.showAdditionalInformationScoring = !this.showAdditionalInformationScoring;
    this.track(this.showAdditionalInformationScoring ? 'Customer Check Loaded' : 'Customer Check Clicked');
  }

  protected async searchPromotionsPlan({ id, name, ...plan }: PostpaidOffer): Promise<void> {
    const report = { plan_id: id?.value, plan_name: name?.value };
    // The list can hold a plan's id more than once, so all entries with it are updated together.
    const same = this.listOffers.filter((offer) => offer.id?.value === id?.value);
    this.analyticsService.promotionsList = [];
    this.track('Plan Expanded', report);
    // Hidden while the request runs and shown again in `finally`, whether it brought promotions or
    // not.
    for (const offer of same) offer.showPromotions = false;
    try {
      const extras = await this.postPlanPromotion({ id, name, ...plan });
      for (const offer of same) offer.extras = extras;
      this.track('Plans Promo Loaded', { ...report, promotions: extras?.promotions?.attributes });
    } catch {
      // Drops the promotions of an earlier opening, so that no outdated price stays on the card.
      for (const offer of same) offer.extras = undefined;
      this.track('Plans Promo Failed', report);
    } finally {
      for (const offer of same) offer.showPromotions = true;
    }
  }

  protected selectPlanPospaid(plan: PostpaidOffer): Promise<void> {
    return this.choosing.run(async () => {
      // Clears the message of a failed attempt before the next one starts.
      this.sharedService.clearErrors();
      try {
        // What the order says of the price comes fresh from the backend.
        const promotions = await this.waitingService.during(async () => {
          // The activation fee is a part of what the customer agrees to.
          await inTime(this.postpaidOfferService.scored, FEE_MS).catch(() => undefined);
          // Comes after the wait for the fee. A scoring that takes longer than FEE_MS is ignored
          // there and doesn't stop the sale, but a failure of this request does.
          return this.postPlanPromotion(plan);
        });
        // Otherwise the order would be changed for a step that the retailer has already left.
        if (this.left) return;
        this.take(plan, promotions);
      } catch {
        await this.sharedService.presentFailure('No pudimos confirmar el precio del plan. Intenta de nuevo.');
        // Without a confirmed price the retailer stays on this step. If the request was what
        // failed, the order is untouched, since take() comes after it.
        return;
      }
      // Outside the `try`, so that trouble in moving on isn't reported as a price that couldn't be
      // confirmed.
      await this.next();
    });
  }

  private get journey(): string {
    return this.activationPortabilityService.journey ?? '';
  }

  /** A migration has events of its own. */
  private get tittleSegment(): string {
    const isMigration = this.activationPortabilityService.currentFlow === ActivationFlowType.migrationPreToPost;
    return isMigration ? 'Migration Postpaid ' : '';
  }

  private async postPlanPromotion(plan: PostpaidOffer): Promise<PlanPromotions | undefined> {
    // Undefined here means that promotions are switched off, not that they failed: the plan is
    // then sold at its own price.
    if (!this.config.value?.forms.showPromotions?.show) return undefined;
    return this.postpaidOfferService.getListPromotionsPlan(this.journey, plan);
  }

  private take(plan: PostpaidOffer, promotions: PlanPromotions | undefined): void {
    // Comes before the order is read and written, so that starting over can't undo the choice made
    // below.
    this.startOver();
    const order = this.activationsService.dataConfirmActivation;
    const promotionPrice = promotions?.price?.value;
    // Replaces the whole activation with one entry: the resources of the first one are carried
    // over, the device is emptied. Prices become text, and a promotional price that is missing or
    // 0 is left out. A price of 40 with a promotion of 30 gives '40' and '30'; with a promotion of
    // 0 just '40' remains.
    order.activation = [
      {
        offer: {
          id: plan.id?.value,
          name: plan.name?.value,
          price: String(plan.price?.value ?? ''),
          ...(Number(promotionPrice) !== 0 && promotionPrice && { promotionPrice: String(promotionPrice) }),
        },
        offer_device: {},
        resources: [...(order.activation[0]?.resources ?? [])],
      },
    ];
    this.postpaidOfferService.offerSelect = plan;
    // The summary gets a promotional price only if it is above 0 and below the plan's own. A
    // missing one gives NaN, fails both comparisons and clears what an earlier choice had set.
    const isCheaper = Number(promotionPrice) > 0 && Number(promotionPrice) < Number(plan.price?.value);
    this.postpaidOfferService.promotionSelect = isCheaper
      ? { object: this.config.value?.forms.promotionPrice, price: promotions?.price?.formattedValue }
      : undefined;
    // These come from the opened card, not from the promotions just fetched. A plan whose card was
    // never opened leaves the list as it was.
    const chosen = plan.extras?.promotions?.attributes;
    if (chosen) this.analyticsService.promotionsList = chosen;
    this.track(`${this.tittleSegment}Plan Selected`, {
      plan_id: plan.id?.value,
      plan_name_selected: plan.name?.value,
      plan_included_mbs: plan.short_name_product?.value,
      plan_characteristics: plan.characteristics?.attributes,
      plan_type: Number(plan.type?.value),
      plan_price_selected: plan.price?.value,
      currency: plan.currency?.value,
      roaming_option: '',
      plan_addons: '',
      insurance: '',
      delivery_method: '',
      basic_charge: '',
    });
  }

  /** Without it the plans can be sold all the same. */
  private async getDataOfferScoring({ forms: { scoringCard: card } }: PostpaidOfferConfig): Promise<void> {
    if (!card?.show) return;
    // Emptied before the request, so that a failed one doesn't leave the fee of an earlier scoring
    // behind.
    this.postpaidOfferService.activationFeeAmount = '';
    // Set before the rows arrive, because `scoring` takes the number of visible rows from it.
    this.configOfferScoringCard = scoringCard(card);
    try {
      const { data } = (await this.postpaidOfferService.getOfferScoring()).response;
      // The fee would stand on the next customer's summary.
      if (this.left) return;
      // The plan may have been chosen meanwhile.
      this.journeyMemory.learn(this, {
        activationFeeAmount: data?.activation_fee_amount?.formattedValue,
      });
      // The rows come first, as the alert compares the configured limits with them and not with
      // the raw answer.
      this.dataOfferScoringArray = scoringRows(data);
      this.showErrorCardScoring = hasScoringAlert(card, this.dataOfferScoringArray, this.utilsService.customCompare);
    } catch (error) {
      // Nothing is shown to the retailer. The promise still resolves, so whoever waits for
      // `scored` goes on without a fee.
      console.warn(error);
    }
  }

  /** No plan suits this customer: says so over the whole screen, where it is configured. */
  private openFullscreenError({ forms: { showFullscreenError } }: PostpaidOfferConfig): void {
    if (!showFullscreenError?.show) return;
    this.track('Link Clicked', { flag: 'ANALISIS DE CLIENTE' });
    // The delay lets the step stay visible for a moment, and the check inside covers a retailer
    // who leaves during it.
    setTimeout(async () => {
      // The retailer may have left meanwhile.
      if (this.left) return;
      await this.configuredAlertsService.present(
        showFullscreenError,
        [
          { name: 'button_modal', fill: 'solid' },
          { name: 'button_home', fill: 'clear', run: () => this.modalsService.closeAll() },
        ],
        { ownWords: 'No hay planes para este cliente' },
      );
    }, ERROR_DELAY_MS);
  }

  /**
   * Also runs for an empty list, which is then reported with empty arrays and no currency. The
   * currency is that of the first plan.
   */
  private reportOffers(): void {
    const plans = this.listOffers;
    const names = plans.map(({ name }) => name?.value);
    this.track(`${this.tittleSegment}Plans Offer Loaded`, {
      plans_shown: names,
      plans_shown_ids: plans.map(({ id }) => id?.value),
      plans_shown_prices: plans.map(({ price }) => Number(price?.value)),
      plans_shown_names: names,
      plans_show_characteristics: plans.map(({ characteristics }) =>
        characteristics?.attributes?.map(({ description }) => description?.value),
      ),
      currency: plans[0]?.currency?.value,
    });
  }

  /**
   * The event's own properties come last and win over common ones of the same name.
   */
  private track(event: string, properties: Record<string, unknown> = {}): void {
    void this.analyticsService.track(event, { ...this.analyticsService.currentPropertiesActivation(), ...properties });
  }
}
