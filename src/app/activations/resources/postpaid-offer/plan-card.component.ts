/*
 * Shows one plan and opens its details on demand. The marks for a suggested plan and the list of
 * details are worked out once at the start, while texts and prices are read from the offer at each
 * drawing, so promotions that the parent adds to the offer later show up. Opening the details asks
 * the parent for those promotions through an event.
 */
import { Component, EventEmitter, Input, OnInit, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { PlanCharacteristic, PostpaidOffer } from '@journey/journey-record';
import { FitComponent } from '@kit/fit/fit.component';
import { IconComponent } from '@kit/icon/icon.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { markedLines, markedParts } from './marked-text';
import { PostpaidOfferConfig } from './postpaid-offer.service';

/** One plan: what it costs and includes, and on demand everything else. */
@Component({
  selector: 'kv-plan-card',
  imports: [FitComponent, IconComponent, IonButton, SkeletonComponent],
  templateUrl: './plan-card.component.html',
  styleUrl: './plan-card.component.scss',
  host: { class: 'kv-card', '[class.promotion]': 'isPromotion', '[class.kv-on-primary]': 'isPromotion' },
})
export class PlanCardComponent implements OnInit {
  @Input({ required: true }) config!: PostpaidOfferConfig;
  @Input({ required: true }) offer!: PostpaidOffer;
  /** Another choice is under way. */
  @Input() busy = false;
  @Output() readonly planSelected = new EventEmitter<PostpaidOffer>();
  @Output() readonly planPromotionSelect = new EventEmitter<PostpaidOffer>();

  protected isPromotion = false;
  protected showDetail = false;
  protected listOfDetails: PlanCharacteristic[] = [];
  protected readonly inportantText = (text?: string) => markedParts(text, '*');

  ngOnInit(): void {
    const entries = this.offer.characteristics?.attributes ?? [];
    // The first 'suggested' entry that has a status decides; one without a status is passed over.
    this.isPromotion = !!entries.find(({ name, status }) => name?.value === 'suggested' && status)?.status?.value;
    this.listOfDetails = entries.filter(({ details }) => Array.isArray(details?.value));
  }

  protected getCharacteristics(key: string): PlanCharacteristic | undefined {
    // The configured name is trimmed and put in lower case, but `key` is not, so it must be given
    // in lower case: 'gigas' finds ' Gigas ', whereas 'Gigas' finds nothing.
    return this.offer.characteristics?.attributes?.find(({ name }) => name?.value?.trim().toLowerCase() === key);
  }

  protected get description() {
    const { description_product } = this.offer;
    return description_product?.show ? markedLines(description_product.formattedValue, '_') : [];
  }

  protected get hasBetterPrice(): boolean {
    const { price, extras } = this.offer;
    // With a price of 40 and a promotional one of 30 this is true. Before the extras arrive the
    // right side is NaN, and the comparison is false.
    return !!this.config.forms.promotionPrice?.show && Number(price?.value) > Number(extras?.price?.value);
  }

  protected showDetailsPromotions(): void {
    this.showDetail = !this.showDetail;
    // Asks on each opening, not on closing, and not at all where promotions aren't configured.
    if (this.showDetail && this.config.forms.showPromotions?.show) this.planPromotionSelect.emit(this.offer);
  }
}
