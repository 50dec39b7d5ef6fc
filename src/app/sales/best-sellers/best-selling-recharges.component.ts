/*
 * Puts the suggested recharges into the shared carousel frame, as cards with a price and, where
 * there is one, a promotion tag. Loading, events and navigation come from the base class, which
 * calls back into this class for the configuration and the products. The template turns the
 * loading state into the frame's flags and sends a retry back to load.
 */
import { Component, inject } from '@angular/core';

import { IconComponent } from '@kit/icon/icon.component';
import { TagComponent } from '@kit/tag/tag.component';
import { promotionTag } from '../catalog/catalog-product';
import { RechargesConfig, RechargesService } from '../catalog/recharges.service';
import { BestSellers } from './best-sellers';
import { BestSellersSectionComponent } from './best-sellers-section.component';

/**
 * Currency label and formatted price are joined with nothing between, so $ and 50 give $50. If
 * displayCurrency is not shown the whole price goes, not just the label. An empty promotion tag
 * renders no tag element.
 */
@Component({
  selector: 'kv-best-selling-recharges',
  imports: [BestSellersSectionComponent, IconComponent, TagComponent],
  template: `
    <kv-best-sellers-section
      [loading]="products.state === 'loading'"
      [failed]="products.state === 'failed'"
      failedMessage="No pudimos cargar las recargas más vendidas."
      (kvRetry)="load()"
      [icon]="config?.form?.topup"
      [title]="config?.form?.topupTitle"
      [viewAll]="config?.actions?.viewAll"
      (viewAllClick)="openOther('home_topups')"
    >
      @for (product of data; track product.id.value) {
        <button type="button" class="kv-card" (click)="openConfirmation(product)">
          @if (promotionTag(product); as tag) {
            <kv-tag>{{ tag }}</kv-tag>
          }
          @if (config?.form?.displayCurrency?.show) {
            <span class="kv-price">{{ config?.form?.displayCurrency?.label }}{{ product.price.formattedValue }}</span>
          }
        </button>
      }
      @if (config?.actions?.other?.show) {
        <button type="button" class="kv-card other" (click)="openOther('home_topups_slider')">
          <span>{{ config?.actions?.other?.label }}</span>
          <kv-icon src="assets/icons/short-arrow-forward.svg" />
        </button>
      }
    </kv-best-sellers-section>
  `,
  styleUrl: './cards.scss',
})
export class BestSellingRechargesComponent extends BestSellers<RechargesConfig> {
  protected readonly section = 'recharges';
  /**
   * The two events spell the variant differently, topups in the list and top ups in the click;
   * making them alike would change the reported values.
   */
  protected readonly variants = { listed: 'topups', clicked: 'top ups' };
  /**
   * A template reaches only members of its class, so the imported function is exposed here.
   */
  protected readonly promotionTag = promotionTag;

  private readonly rechargesService = inject(RechargesService);

  protected readConfig() {
    return this.rechargesService.getRechargesConfig();
  }

  protected readProducts(count: number) {
    return this.rechargesService.getSuggestedRecharges(count);
  }
}
