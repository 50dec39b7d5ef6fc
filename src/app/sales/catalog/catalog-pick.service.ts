/*
 * Handles a tap on a catalogue product and reports the lists shown there. A tap marks the shared
 * analytics label, sends the click event, then opens the product detail and waits for its result,
 * which may close the catalogue as well. Reporting a list is independent of that and sends one
 * event per call. One root instance serves its callers and keeps no state of its own between
 * calls.
 */
import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { ModalsService } from '@core/modals/modals.service';
import { PhoneNumberService } from '../phone-number/phone-number.service';
import { SaleScreensService } from '../sale-screens.service';
import { CatalogProduct } from './catalog-product';
import { CatalogPackagesConfig, CatalogRechargesConfig } from './catalog.service';
import { ListedKind, listedProducts } from './list-events';

/** What a tap on a product of the catalogue does, in either section. */
@Injectable({ providedIn: 'root' })
export class CatalogPickService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly modalsService = inject(ModalsService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly saleScreensService = inject(SaleScreensService);
  private readonly utilsService = inject(UtilsService);

  /** What messages about the choice report. */
  get journey(): string {
    return 'sales';
  }

  /**
   * The currency comes from the caller, not from the item, and manual_input is reported as false
   * unless the caller says otherwise.
   */
  async openConfirmation(
    item: CatalogProduct,
    currency: string | undefined,
    manualInput = false,
    _validityLabel?: string,
  ): Promise<void> {
    const phone = this.phoneNumberService.phone?.value;
    // Set before the detail opens, so that a label of topsales left by a carousel does not carry
    // over to this product.
    this.analyticsService.currentProductLabel = 'catalog';
    // Category and name go out as raw values, the price as formatted text. Without a phone number
    // msisdn is an empty string and the formatter is not called.
    void this.analyticsService.track('Product Clicked', {
      journey: 'sales',
      product_id: item.id.value,
      product_category: item.category_product.value,
      product_name: item.name.value,
      product_label: 'catalog',
      currency,
      product_price: item.price.formattedValue,
      msisdn: phone ? this.utilsService.formatPhoneNumberWithIndicative(phone) : '',
      manual_input: manualInput,
    });
    const result = await this.saleScreensService.openProductDetail(item);
    // Only this result closes the catalogue; after any other it stays open.
    if (result === 'closeModal') await this.modalsService.closeModal('catalog');
  }

  /**
   * The kind goes out unchanged as list_id and product_variant, but the product entries know two
   * words: packages stays packages, and any other kind becomes topups.
   */
  reportList(
    kind: ListedKind,
    products: CatalogProduct[],
    config: CatalogRechargesConfig | CatalogPackagesConfig,
  ): void {
    const { forms, formatting } = config;
    // The in test asks whether the key exists, not whether it has a value. A displayCurrency that
    // is present but undefined therefore gives no currency, rather than falling back to
    // instrumentationCurrency.
    void this.analyticsService.track('Product List Viewed', {
      journey: 'sales',
      list_id: kind,
      product_variant: kind,
      products: listedProducts(products, kind === 'packages' ? 'packages' : 'topups'),
      // Sold top-ups have always been reported with the text that stands before their prices.
      currency: 'displayCurrency' in forms ? forms.displayCurrency?.label : formatting.instrumentationCurrency,
    });
  }
}
