/*
 * Shows the picture of one marketing card as a button. A tap opens the card's link, then reports
 * the tap to Braze and tracks it with the typed phone number.
 */
import { Component, Input, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { BrazeService, ContentCard } from '@core/analytics/braze.service';
import { BrowserService } from '@core/device/browser.service';
import { PhoneNumberService } from '../phone-number/phone-number.service';
import { cardProperties } from './promotion-events';

@Component({
  selector: 'kv-content-card-banner',
  template: `
    <button type="button" (click)="open()">
      <img [src]="item.image" alt="Content Card Promo" />
    </button>
  `,
  styleUrl: './picture-banner.scss',
})
export class ContentCardBannerComponent {
  @Input({ required: true }) item!: ContentCard;
  /** Its place among the cards, from 0. */
  @Input() index = 0;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly brazeService = inject(BrazeService);
  private readonly browserService = inject(BrowserService);
  private readonly phoneNumberService = inject(PhoneNumberService);

  protected async open(): Promise<void> {
    // Both reports below wait for this call, so when it rejects the tap is counted nowhere.
    await this.browserService.openLink(this.item.url);
    this.brazeService.reportTapped(this.item);
    const msisdn = this.phoneNumberService.phone?.value;
    // The index counts from 0 and the event from 1, so the card at index 0 goes out as position 1.
    void this.analyticsService.track('Promotion Clicked', cardProperties(this.item, msisdn, this.index + 1));
  }
}
