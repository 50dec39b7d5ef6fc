/*
 * Turns what an outside link names, a package id or an amount of money, into a catalog product and
 * opens the sale screens for it. Both finders answer undefined when there is nothing to sell;
 * otherwise they pair the item with the currency of the matching configuration. That pair goes
 * into openCheckout() unchanged, where the currency serves the analytics event alone. Both openers
 * close the modal of their own kind and wait for that before they show a new one.
 */
import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ModalsService } from '@core/modals/modals.service';
import { CatalogProduct } from './catalog/catalog-product';
import { CatalogService } from './catalog/catalog.service';
import { PackagesService } from './catalog/packages.service';
import { RechargesService } from './catalog/recharges.service';
import { CatalogSection, SaleScreensService } from './sale-screens.service';

export interface LinkedProduct {
  item: CatalogProduct;
  currency?: string;
}

/** What links from outside the app sell. */
@Injectable({ providedIn: 'root' })
export class LinkedProductsService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly catalogService = inject(CatalogService);
  private readonly modalsService = inject(ModalsService);
  private readonly packagesService = inject(PackagesService);
  private readonly rechargesService = inject(RechargesService);
  private readonly saleScreensService = inject(SaleScreensService);

  async findPackage(id: string): Promise<LinkedProduct | undefined> {
    const item = await this.packagesService.getPackageById(id);
    if (!item) return undefined;
    const { formatting } = await this.catalogService.getPackagesConfig();
    return { item, currency: formatting.instrumentationCurrency };
  }

  /** Anybody can write a link: only a plain amount of money becomes a top-up. */
  async findTopUp(amount: string): Promise<LinkedProduct | undefined> {
    // The pattern wants digits with at most one decimal part, so "-5", "1e3", "5." and an empty
    // text fail. "0.00" fits the pattern and is turned down by the comparison with zero.
    if (!/^\d+(\.\d+)?$/.test(amount) || Number(amount) === 0) return undefined;
    const config = await this.catalogService.getRechargesConfig();
    // Going through Number drops needless zeros: "010.50" reaches the item as "10.5".
    const item = this.rechargesService.createItemData(String(Number(amount)), config);
    return { item, currency: config.formatting.instrumentationCurrency };
  }

  async openCheckout({ item, currency }: LinkedProduct): Promise<void> {
    this.analyticsService.currentProductLabel = 'other';
    void this.analyticsService.track('Product Clicked', {
      product_id: item.id.value,
      product_category: item.category_product.value,
      product_name: item.name.value,
      product_label: 'other',
      currency,
      product_price: item.price.formattedValue,
      msisdn: '',
      manual_input: false,
      ...this.analyticsService.currentPropertiesActivation(),
    });
    // A checkout that is still open has the same id, and would be the one to close.
    await this.modalsService.closeModal('productDetail');
    await this.saleScreensService.showProductDetail(item);
  }

  async openCatalog(selected: CatalogSection): Promise<void> {
    await this.modalsService.closeModal('catalog');
    await this.saleScreensService.openCatalog(selected);
  }
}
