/*
 * Draws the chosen pack as a card and passes the wish for another one to its parent through
 * `kvEdit`; it changes nothing itself. A part appears only if its entry in `forms` has `show`, and
 * the description, the promotion and the validity also need a text in the pack. The edit button
 * and the resource icons hang on `productName`, so they come and go with the name.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';
import { WelcomePackSummary } from '@journey/activation-order';
import { IconComponent } from '@kit/icon/icon.component';
import { TagComponent } from '@kit/tag/tag.component';

/** The pack that the customer has chosen, each part of it where the confirmation's document shows it. */
@Component({
  selector: 'kv-pack-summary',
  imports: [IconComponent, TagComponent],
  template: `
    @if (forms.productName?.show) {
      <header>
        <h2 class="kv-grow subtitle-1-bold">{{ pack.name }}</h2>
        <button type="button" class="kv-plain-button" aria-label="Cambiar" (click)="kvEdit.emit()">
          <kv-icon src="assets/icons/edit.svg" />
        </button>
      </header>
      @if (pack.resources?.length) {
        <div class="resources">
          @for (icon of pack.resources; track $index) {
            <kv-icon [src]="icon" />
          }
        </div>
      }
    }
    @if (forms.productDescription?.show && pack.description) {
      <p class="body">{{ pack.description }}</p>
    }
    @if (forms.productComission?.show && pack.promo) {
      <kv-tag>{{ pack.promo }}</kv-tag>
    }
    @if (forms.productValidity?.show && pack.validity) {
      <p class="body">{{ pack.validity }}</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--kv-space-2);
    }
    header,
    .resources {
      display: flex;
      align-items: center;
      gap: var(--kv-space-2);
    }
    kv-tag {
      align-self: flex-start;
    }
    h2,
    p {
      margin: 0;
    }
    .resources kv-icon {
      width: 24px;
      height: 24px;
    }
  `,
  host: { class: 'kv-card' },
})
export class PackSummaryComponent {
  /**
   * The template reads it without a null check, so the parent must have a pack before it renders
   * this card.
   */
  @Input({ required: true }) pack!: WelcomePackSummary;
  /**
   * A missing entry hides its part just as `show: false` does.
   */
  @Input({ required: true }) forms!: Partial<
    Record<'productName' | 'productDescription' | 'productComission' | 'productValidity', FormObject>
  >;
  /** The retailer wants another pack. */
  @Output() readonly kvEdit = new EventEmitter<void>();
}
