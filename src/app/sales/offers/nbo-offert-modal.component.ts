/*
 * Presents the first recommended offer in a sheet over the checkout and answers whether the
 * retailer takes it. Opening loads the texts, reports the view and then holds back acceptance
 * until the sheet has been up for a moment. Accepting dismisses with the list of offers, while
 * closing or going back dismisses with nothing, and the opener tells the two apart by that. The
 * texts on the sheet are templates from the configuration, filled with values of the offer.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ModalController } from '@ionic/angular/modal-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { ValidityAttribute } from '@core/constants/constants';
import { fillTemplate } from '@core/format/template';
import { onBack } from '@core/modals/on-back';
import { BadgeComponent } from '@kit/badge/badge.component';
import { IconComponent } from '@kit/icon/icon.component';
import { attributeOf } from '../catalog/catalog-product';
import { NextBestOfferConfig, NextBestOfferService, RecommendedOffer } from './next-best-offer.service';

export interface OfferSheetProperties {
  /** At least one offer; the first is shown. */
  data: RecommendedOffer[];
  /** Whose offers these are. */
  phone: string;
}

/** The sheet comes up under the finger that is about to confirm the sale beneath it: nobody has read it sooner. */
const LOOK_MS = 400;

/** Proposes a better package in place of the one in the checkout. Closes with the offers when it is accepted. */
@Component({
  selector: 'kv-nbooffertmodal',
  imports: [BadgeComponent, IconComponent, IonButton],
  templateUrl: './nbo-offert-modal.component.html',
  styleUrl: './nbo-offert-modal.component.scss',
  host: { class: 'ion-content-scroll-host' },
})
export class NboOffertModal implements OnInit {
  @Input({ required: true }) props!: OfferSheetProperties;

  protected config?: NextBestOfferConfig;
  /**
   * While this is false, confirm() ignores taps.
   */
  protected seen = false;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly modalController = inject(ModalController);
  private readonly nextBestOfferService = inject(NextBestOfferService);
  private readonly utilsService = inject(UtilsService);

  /**
   * Listens from construction on, before the sheet is presented. If the configuration takes longer
   * than the opening animation, the event has already been caught and the later wait ends at once.
   */
  private readonly arrived = new Promise((resolve) =>
    document.addEventListener('ionModalDidPresent', resolve, { once: true }),
  );

  constructor() {
    // Going back takes the same way as the close icon, so it is reported as a dismissal.
    onBack(() => void this.close());
  }

  async ngOnInit(): Promise<void> {
    try {
      this.config = await this.nextBestOfferService.getConfig();
    } catch {
      // Nothing to propose it with; the close icon leads back to the sale.
      return;
    }
    // Comes after the configuration, so a sheet that has no texts to show doesn't count as viewed.
    this.report('Promotion Viewed');
    await this.arrived;
    // The pause starts at the later of two moments: the sheet has arrived, or the configuration is
    // there. If they come at 300 ms and 500 ms, acceptance opens at 900 ms.
    setTimeout(() => (this.seen = true), LOOK_MS);
  }

  protected get offer(): RecommendedOffer {
    return this.props.data[0];
  }

  protected get blueBadge(): string {
    // Without an additional price the amount is undefined and withPrice() puts in an empty text.
    return this.withPrice(this.config?.form.additionalPriceSheet?.label, this.offer.additional_price?.formattedValue);
  }

  protected get greenBadge(): string {
    return this.describe('additional_resource');
  }

  protected get price(): string {
    return this.withPrice(this.config?.form.nboPrice?.label, this.offer.price.formattedValue);
  }

  protected get validityText(): string {
    return fillTemplate(this.config?.form.validitySheet?.label, { days: this.describe(ValidityAttribute.validity) });
  }

  protected async confirm(): Promise<void> {
    if (!this.seen) return;
    this.report('Promotion Clicked');
    // Stays set on the shared analytics service after the sheet is gone.
    this.analyticsService.currentProductLabel = 'nbo';
    // The list itself is the sign of acceptance: CheckoutOffersService takes its first offer if
    // there is data, and goes on with the old product if there is none.
    await this.dismiss(this.props.data);
  }

  protected async close(): Promise<void> {
    this.report('Promotion Dismissed');
    await this.dismiss();
  }

  /**
   * The id has to equal the one that CheckoutOffersService gives the sheet, or the call finds no
   * sheet to close.
   */
  private async dismiss(accepted?: RecommendedOffer[]): Promise<void> {
    await this.modalController.dismiss(accepted, undefined, 'nbo offert modal');
  }

  private withPrice(template: string | undefined, amount: string | undefined): string {
    // A currency of "$" and an amount of "12.50" give "$12.50"; a part that is missing adds
    // nothing.
    const price = (this.config?.formatting.displayCurrency ?? '') + (amount ?? '');
    return fillTemplate(template, { price });
  }

  private describe(attribute: string): string {
    // An attribute that the offer lacks gives an empty text.
    return attributeOf(this.offer, attribute)?.description?.formattedValue ?? '';
  }

  private report(event: string): void {
    const { offer } = this;
    void this.analyticsService.track(event, {
      product_label: 'nbo',
      promo_nbo: 'yes',
      promotion_id: offer.id.value,
      promotion_creative_id: '',
      msisdn: this.utilsService.formatPhoneNumberWithIndicative(this.props.phone),
      journey: 'sales',
      product_id: offer.id.value,
      product_name: offer.name.value,
      product_variant: 'packages',
      product_category: offer.category_product.value,
      promotion_name: 'maintain',
      promotion_type: 'modal',
      promotion_trace_id: offer.promotion_trace_id?.formattedValue,
    });
  }
}
