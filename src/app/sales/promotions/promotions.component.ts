/*
 * Gathers the slides from several services and reports offers and cards as viewed. The marketing
 * cards load on their own, while the other kinds follow one another, so a failure among these
 * keeps out the ones behind it. Every number from phone$ goes through searchRecommendedOffer,
 * which drops answers that come too late, and on to showOffers, which puts up the slides and moves
 * the carousel to its start. The subscriptions hang together on one object, whose closed state
 * also tells late answers that the component is gone.
 */
import {
  ChangeDetectorRef,
  Component,
  EventEmitter,
  Input,
  OnDestroy,
  OnInit,
  Output,
  ViewChild,
  inject,
} from '@angular/core';
import { Subscription } from 'rxjs';

import { LoanCreditBannerService } from '@cash-in/methods/loan-credit-banner.service';
import { RoleEntry } from '@core/access/access-rule';
import { RolesService } from '@core/access/roles.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { BrazeService, ContentCard } from '@core/analytics/braze.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { ContentCardFilter } from '@core/constants/constants';
import { NextBestOfferComponent } from '../offers/next-best-offer.component';
import { NextBestOfferConfig, NextBestOfferService, RecommendedOffer } from '../offers/next-best-offer.service';
import { PhoneNumberService } from '../phone-number/phone-number.service';
import { SalesService } from '../sales-tab/sales.service';
import { CarouselComponent, SlideDirective } from './carousel.component';
import { ContentCardBannerComponent } from './content-card-banner.component';
import { LoansBannerComponent } from './loans-banner.component';
import { PreSalesCardBannerComponent } from './pre-sales-card-banner.component';
import { cardProperties, offerProperties } from './promotion-events';
import { PromotionsService } from './promotions.service';
import { WorkingCapitalBannerComponent } from './working-capital-banner.component';

/**
 * The carousel of promotions: offers for the customer whose number is typed, the store's credit, marketing cards,
 * pre-sales and working capital. A kind shows where its input is set and its role list admits the user; without a
 * list nobody is admitted.
 */
@Component({
  selector: 'kv-promotions',
  imports: [
    CarouselComponent,
    ContentCardBannerComponent,
    LoansBannerComponent,
    NextBestOfferComponent,
    PreSalesCardBannerComponent,
    SlideDirective,
    WorkingCapitalBannerComponent,
  ],
  templateUrl: './promotions.component.html',
  styles: `
    :host {
      display: block;
    }

    // Without slides it takes no room.
    :host:not(:has([kvSlide])) {
      display: none;
    }
  `,
})
export class PromotionsComponent implements OnInit, OnDestroy {
  /** Which marketing cards are meant for this place. */
  @Input() page?: ContentCardFilter;
  @Input() nbo = true;
  @Input() braze = true;
  @Input() preSales = true;
  @Input() workingCapital = true;
  @Input() loansBanner = true;
  @Input() rolesNbo?: RoleEntry[];
  @Input() rolesPreSales?: RoleEntry[];
  @Input() rolesWorkingCapital?: RoleEntry[];
  @Input() rolesLoansBanner?: RoleEntry[];
  /** The product of the checkout in which it stands, which needs no offer any more. */
  @Input() currentProduct?: string | number;
  /** Whether there are offers for the customer. */
  @Output() readonly offersChange = new EventEmitter<boolean>();

  protected nboConfig?: NextBestOfferConfig;
  protected allowedPreSales = false;
  protected allowedWorkingCapital = false;
  /** Set when there is something to tell about the store's credit. */
  protected loansConfig?: MappedModule;
  protected contentCards: ContentCard[] = [];
  /**
   * Written by both the card settings and the offer settings; the one that arrives last holds.
   */
  protected delay = 5000;
  protected autoplay = true;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly brazeService = inject(BrazeService);
  private readonly changeDetectorRef = inject(ChangeDetectorRef);
  private readonly loanCreditBannerService = inject(LoanCreditBannerService);
  private readonly nextBestOfferService = inject(NextBestOfferService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly promotionsService = inject(PromotionsService);
  private readonly rolesService = inject(RolesService);
  private readonly salesService = inject(SalesService);
  private readonly utilsService = inject(UtilsService);
  private readonly numbers = new Subscription();
  private allowedNbo = false;
  /**
   * Holds what was found whether or not the roles admit the user; the template should go through
   * the offers getter, which checks that.
   */
  private dataProductsCatalog: RecommendedOffer[] = [];
  /** The last answer, with the number that it was asked for. */
  private backup?: { number: string; offers: Promise<RecommendedOffer[]> };

  @ViewChild(CarouselComponent) private readonly carousel?: CarouselComponent;

  async ngOnInit(): Promise<void> {
    // Not awaited, so slow cards do not hold up the other kinds, and a failure in those does not
    // cost the cards.
    if (this.braze) void this.getAndProcessContentCards();
    try {
      if (this.nbo) await this.startOffers();
      this.allowedPreSales = this.preSales && (await this.admits(this.rolesPreSales));
      this.allowedWorkingCapital = this.workingCapital && (await this.admits(this.rolesWorkingCapital));
      if (this.loansBanner && (await this.admits(this.rolesLoansBanner))) await this.readLoanState();
    } catch {
      // The kinds that come later stay away; the sale goes on.
    }
  }

  ngOnDestroy(): void {
    this.numbers.unsubscribe();
  }

  protected get offers(): RecommendedOffer[] {
    // For a user who is not admitted the list is empty, so onSlideChange counts from the loan
    // slide or the first card.
    return this.allowedNbo ? this.dataProductsCatalog : [];
  }

  protected onSlideChange(index: number): void {
    const { offers, contentCards } = this;
    const offer = offers[index];
    // Offers come first, then the loan banner, then the cards. With 2 offers and a loan banner,
    // slide 3 is card 3 - 2 - 1 = 0, while slide 2, the loan itself, gives -1 and so no card.
    // Slides behind the cards run past the end of the array and are not reported here.
    const card = contentCards[index - offers.length - (this.loansConfig ? 1 : 0)];
    // The segment mark is set on reporting, so swiping back to a slide does not report it again.
    if (offer && !offer.segment) this.reportOffer(offer, index + 1);
    else if (card && !card.segment) this.reportCard(card, index + 1);
  }

  private async startOffers(): Promise<void> {
    // Must be there before the subscription below, since searchRecommendedOffer reads nboConfig
    // without a check.
    this.nboConfig = await this.nextBestOfferService.getConfig();
    this.allowedNbo = await this.admits(this.rolesNbo);
    this.numbers.add(this.phoneNumberService.phone$.subscribe(({ value }) => void this.searchRecommendedOffer(value)));
  }

  private async admits(roles: RoleEntry[] | undefined): Promise<boolean> {
    return !!roles && this.rolesService.checkRoles(await this.rolesService.getRoles(), roles);
  }

  private async readLoanState(): Promise<void> {
    const config = await this.loanCreditBannerService.getLoanCreditBannerConfig();
    await this.loanCreditBannerService.getLoanCreditHistory();
    // The use case is judged only after the history has been fetched and this step has run.
    this.loanCreditBannerService.validationBalance();
    // Keeps the config at hand, so that each renewal can bring the banner up or take it away
    // without loading the config again.
    const show = () => (this.loansConfig = this.loanCreditBannerService.validateBannerUseCase() ? config : undefined);
    show();
    this.numbers.add(this.loanCreditBannerService.renewed$.subscribe(show));
  }

  private async getAndProcessContentCards(): Promise<void> {
    try {
      const { formatting, dataObjects } = await this.promotionsService.getConfig();
      // Set before the check below, so the rotation time also serves the other kinds when
      // marketing cards are switched off.
      this.delay = this.utilsService.toSecsToMs(formatting.slideRotationTimeSecs);
      if (!dataObjects.enabled || !this.page) return;
      const cards = await this.brazeService.getContentCardsFromServer(this.page.typeContentCard ?? '', this.page);
      this.contentCards = cards.slice(0, formatting.maxSliderCards);
    } catch {
      // No cards, then.
      return;
    }
    if (!this.contentCards.length) return;
    this.salesService.existBraze = true;
    // The carousel starts at slide 0 and tells only of changes, so the first card would go
    // unreported at the start.
    this.reportCard(this.contentCards[0], 1);
  }

  private async searchRecommendedOffer(number: string): Promise<void> {
    // Withdraws the offers of the previous number at once; showOffers says true again only if
    // something is left to offer.
    this.offersChange.emit(false);
    const { dataObjects, formatting } = this.nboConfig!;
    if (!dataObjects.enabled) return;
    // A time that is missing, 0 or not a number counts as 5 seconds.
    this.delay = this.utilsService.toSecsToMs(Number(formatting.slideRotationTimeSecs) || 5);
    // What was offered to one customer is never shown to the next.
    if (this.backup?.number !== number) this.dataProductsCatalog = [];
    try {
      // This formatting is that of phone numbers and hides the one of the offers above.
      const { formatting } = await this.phoneNumberService.getConfig();
      // While the config was loading, another number may have been typed, and that one has its own
      // search.
      if (!this.isCurrent(number)) return;
      // A number of another length is not asked about. With a length of 10, the ninth digit ends
      // here, without offers and with the carousel moving by itself.
      if (number.length !== formatting.length) {
        this.dataProductsCatalog = [];
        this.autoplay = true;
        return;
      }
      const offers = await this.askOffers(number);
      // Checked again, because the request takes time too: a late answer must not put one
      // customer's offers under another's number.
      if (this.isCurrent(number)) this.showOffers(offers);
    } catch {
      // No offers, and the next change of the number asks again.
    }
  }

  private isCurrent(number: string): boolean {
    // The subscription is closed by ngOnDestroy, so after that no number counts as current.
    return !this.numbers.closed && this.phoneNumberService.phone$.value.value === number;
  }

  private async askOffers(number: string): Promise<RecommendedOffer[]> {
    if (this.backup?.number !== number) {
      // Keeps the promise and not its result, so a second search for the same number joins a
      // request that is still under way.
      this.backup = { number, offers: this.nextBestOfferService.getNextBestOffer(number) };
    }
    // Held in a local constant, because the field may belong to another number by the time the
    // answer comes.
    const { backup } = this;
    try {
      return await backup.offers;
    } catch (error) {
      // Forgets a failed request so that the number can be asked again, but leaves the entry alone
      // if a newer number has replaced it.
      if (this.backup === backup) this.backup = undefined;
      throw error;
    }
  }

  private showOffers(offers: RecommendedOffer[]): void {
    if (offers.length) this.reportOffer(offers[0], 1);
    // Outside a checkout currentProduct is undefined, and every offer whose id has a value stays.
    this.dataProductsCatalog = offers.filter(({ id }) => id.value !== this.currentProduct);
    this.offersChange.emit(this.dataProductsCatalog.length > 0);
    // From here the carousel waits for the finger, until a number of another length turns autoplay
    // on again.
    this.autoplay = false;
    // The slides must be there before the carousel moves to the first of them.
    this.changeDetectorRef.detectChanges();
    this.carousel?.toStart();
  }

  private reportOffer(offer: RecommendedOffer, position: number): void {
    offer.segment = true;
    void this.analyticsService.track('Promotion Viewed', offerProperties(offer, this.msisdn, position));
  }

  private reportCard(card: ContentCard, position: number): void {
    card.segment = true;
    this.brazeService.reportViewed([card]);
    void this.analyticsService.track('Promotion Viewed', cardProperties(card, this.msisdn, position));
  }

  private get msisdn(): string | undefined {
    return this.utilsService.formatPhoneNumberWithIndicative(this.phoneNumberService.phone?.value);
  }
}
