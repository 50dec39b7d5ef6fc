/*
 * Draws the card from the product and the checkout's configuration, and changes neither. A text or
 * row needs a configuration object that shows for this product's type, and the promotion and
 * validity also need a text of their own. Resources follow the product's own flag instead, and the
 * edit button its action's. A tap on that button is only passed on to the parent.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';
import { IconComponent } from '@kit/icon/icon.component';
import { TagComponent } from '@kit/tag/tag.component';
import { CatalogProduct, ProductResource, sortByNumber, validityText } from '../catalog/catalog-product';
import { ProductDetailConfig } from './product-detail.service';
import { verifyShowData } from './verify-show-data';

/** The card that says what is about to be sold. */
@Component({
  selector: 'kv-checkout-product',
  imports: [IconComponent, TagComponent],
  template: `
    @if (config.form.title?.label; as title) {
      <h2 class="caption">{{ title }}</h2>
    }
    @if (shows(config.form.productName) || config.actions.edit?.show) {
      <div class="name">
        @if (shows(config.form.productName)) {
          <h1 class="title-2 kv-grow">{{ item.name.formattedValue }}</h1>
        }
        @if (config.actions.edit?.show) {
          <button class="kv-plain-button" type="button" aria-label="Cambiar producto" (click)="edit.emit()">
            <kv-icon [src]="config.actions.edit?.icon?.url" />
          </button>
        }
      </div>
    }
    @if (resources.length) {
      <div class="resources">
        @for (resource of resources; track $index) {
          <kv-icon [src]="resource.icon?.url" [alt]="resource.name ?? ''" />
        }
      </div>
    }
    @if (shows(config.form.productDescription)) {
      <p class="body-2">{{ item.description_product?.formattedValue }}</p>
    }
    @if (promotion && shows(config.form.productPromotions)) {
      <kv-tag>{{ promotion }}</kv-tag>
    }
    @if (validity && shows(config.form.productValidity)) {
      <p class="body-2-bold">{{ config.form.productValidity?.label }} {{ validity }}</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: flex-start;
      gap: var(--kv-space-2);
    }
    .name {
      display: flex;
      align-items: center;
      width: 100%;
    }
    .name button {
      margin-inline-start: auto;
    }
    .resources {
      display: flex;
      gap: var(--kv-space-2);
    }
    .resources kv-icon {
      width: 28px;
      height: 28px;
    }
  `,
  host: { class: 'kv-card' },
})
export class CheckoutProductComponent {
  /**
   * Both inputs must be there before the card is drawn, as the template reads the name and the
   * form without a guard.
   */
  @Input({ required: true }) item!: CatalogProduct;
  @Input({ required: true }) config!: ProductDetailConfig;
  @Output() readonly edit = new EventEmitter<void>();

  /**
   * Empty where the product has no resources or doesn't show them, and the template then leaves
   * out the whole row. Resources without a status are dropped after sorting.
   */
  protected get resources(): ProductResource[] {
    const { show, value } = this.item.resources ?? {};
    return show ? sortByNumber(value, ({ order }) => order).filter(({ status }) => status) : [];
  }

  /**
   * Only the first promotion counts: if it is inactive, none shows, even if a second one is
   * active.
   */
  protected get promotion(): string | undefined {
    const promotion = this.item.promotions?.attributes?.[0];
    return promotion?.status?.value ? promotion.description?.formattedValue : undefined;
  }

  protected get validity(): string | undefined {
    return validityText(this.item);
  }

  /**
   * An object missing from the configuration hides its text, so a shorter document is no error.
   */
  protected shows(object: FormObject | undefined): boolean {
    return verifyShowData(object, this.item);
  }
}
