/*
 * Passes on the opening of a checkout and its later steps to analytics and the survey. The page
 * calls opened once at the start, then track with each step's name, and no call makes the checkout
 * wait for analytics.
 */
import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MedalliaService } from '@core/analytics/medallia.service';
import { SharedService } from '@core/feedback/shared.service';
import { CatalogProduct } from '../catalog/catalog-product';

/** What analytics and the customer survey get to know of a checkout. */
@Injectable({ providedIn: 'root' })
export class CheckoutReportsService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly sharedService = inject(SharedService);

  opened(): void {
    void this.analyticsService.pageOrScreen('Confirmar transacción');
    this.medalliaService.setScreenName(this.medalliaService.screenNames.confirmTransaction);
    // Kept in a shared service, so it outlasts this checkout until something else sets it.
    this.sharedService.journey = 'sales';
  }

  /**
   * Without a product the event is still sent, with its product fields undefined. The receiver
   * goes in just as it was typed.
   */
  track(event: string, item: CatalogProduct | undefined, receiver?: string, currency?: string): void {
    void this.analyticsService.track(event, {
      product_name: item?.name.formattedValue,
      product_id: item?.id.value,
      product_category: item?.category_product.formattedValue,
      promotion_name: item?.offer_type?.formattedValue,
      journey: 'sales',
      destination_msisdn: receiver,
      currency,
      product_price: item?.price.formattedValue,
      product_label: this.analyticsService.currentProductLabel,
      promotion_trace_id: item?.promotion_trace_id?.formattedValue,
    });
  }
}
