/*
 * Builds the texts of one recommended offer and leads a tap on it to the product's checkout. The
 * wording depends on whether the offer is a package or not, and is composed once when the slide is
 * created. A tap is reported first, then the checkout opens; if that ends with a wish to edit, the
 * matching section of the catalog opens instead.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ProductKind } from '@core/constants/constants';
import { fillTemplate } from '@core/format/template';
import { IconComponent } from '@kit/icon/icon.component';
import { PhoneNumberService } from '../phone-number/phone-number.service';
import { offerProperties } from '../promotions/promotion-events';
import { SaleScreensService } from '../sale-screens.service';
import { NextBestOfferConfig, RecommendedOffer } from './next-best-offer.service';

/**
 * A kind that isn't listed here is reported with an empty variant.
 */
const variants: Record<string, string> = { [ProductKind.recharge]: 'top ups', [ProductKind.package]: 'packages' };

/** The carousel's slide of one offer. A tap opens its checkout. */
@Component({
  selector: 'kv-next-best-offer',
  imports: [IconComponent],
  templateUrl: './next-best-offer.component.html',
  styleUrls: ['../promotions/text-banner.scss', './next-best-offer.component.scss'],
})
export class NextBestOfferComponent implements OnInit {
  @Input({ required: true }) config!: NextBestOfferConfig;
  @Input({ required: true }) data!: RecommendedOffer;
  /** Its place among the offers, from 0. */
  @Input() index = 0;

  /**
   * Stays unset when the configuration hides the subtitle.
   */
  protected goldenTitle?: { text: string; icon?: string };
  protected name = '';

  private readonly analyticsService = inject(AnalyticsService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly saleScreensService = inject(SaleScreensService);

  /**
   * Runs once, so a later change of the inputs doesn't reach the title or the name.
   */
  ngOnInit(): void {
    const { form } = this.config;
    const subtitle = this.isPackage ? form.nboSubtitlePackage : form.nboSubtitleRecharge;
    if (subtitle?.show) {
      const category = this.data.category_product.formattedValue;
      this.goldenTitle = { text: fillTemplate(subtitle.label, { category }), icon: subtitle.icon?.url };
    }
    this.name = this.fillCardContent();
  }

  protected get extraMessage(): string | undefined {
    const { extra_message } = this.data;
    // A package needs two switches on, the configuration's and the offer's own; for other products
    // the configuration alone decides.
    const shown = this.config.form.nboExtraMessage?.show && (!this.isPackage || extra_message?.show);
    return shown ? extra_message?.formattedValue : undefined;
  }

  protected async onClickNextBestOffer(): Promise<void> {
    const { data } = this;
    // The index counts from 0 and the reported position from 1, so the third slide has index 2 and
    // position 3.
    void this.analyticsService.track('Promotion Clicked', {
      ...offerProperties(data, this.phoneNumberService.phone?.value, this.index + 1),
      product_variant: variants[data.type.formattedValue ?? ''] ?? '',
    });
    this.analyticsService.currentProductLabel = 'nbo';
    const options = { idProduct: String(data.id.value), fromNBO: true };
    // Just the answer 'edit' leads on to the catalog; after any other result the tap is done.
    if ((await this.saleScreensService.openProductDetail(data, options)) !== 'edit') return;
    // Set anew because the label is shared and may have changed while the checkout was open.
    this.analyticsService.currentProductLabel = 'nbo';
    await this.saleScreensService.openCatalog(this.isPackage ? 'packages' : 'recharges');
  }

  private get isPackage(): boolean {
    return this.data.type.value === ProductKind.package;
  }

  private fillCardContent(): string {
    const { form, formatting } = this.config;
    const price = (formatting.displayCurrency ?? '') + (this.data.price.formattedValue ?? '');
    const name = this.isPackage ? form.nboNamePackage : form.nboNameRecharge;
    // The price goes in with its currency in front, as "$5.00" for "$" and "5.00".
    return fillTemplate(name?.label, { name: this.data.name.formattedValue, price });
  }
}
