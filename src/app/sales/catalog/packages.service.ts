/*
 * Reads the packages on offer, both as the full active list and as the short selection of best
 * sellers. Reading and caching come from ProductsCatalog; this adds the address, the configuration
 * and the shape of the cards.
 */
import { Injectable } from '@angular/core';

import { DocumentView, action, converted, formObject, formatting } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { CatalogProduct, bestSellers, byOrder, sortByNumber } from './catalog-product';
import { ProductsCatalog } from './products-catalog';

/** The best-selling packages of the sales tab. */
const view = {
  form: {
    packages: formObject('packages'),
    packageTitle: formObject('package_title'),
    displayCurrency: formObject('display_currency'),
  },
  actions: { viewAll: action('view_all'), other: action('other') },
  formatting: {
    maxProducts: formatting('max_products'),
    catalogLifetime: converted((seconds) => Number(seconds ?? 0), formatting('catalog_cache_expiration_secs')),
  },
};
export type PackagesConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class PackagesService extends ProductsCatalog {
  protected readonly address = environment.endpoints.sales.getPackagesProductsCatalog;

  /**
   * Besides returning the configuration, it sets the lifetime that later catalogue reads pass to
   * the cache, so call it before them.
   */
  async getPackagesConfig(): Promise<PackagesConfig> {
    const config = await this.documentsService.view(environment.endpoints.sales.getPackagesConfig, view);
    this.catalogLifetime = config.formatting.catalogLifetime;
    return config;
  }

  getPackages(): Promise<CatalogProduct[]> {
    return this.getActive();
  }

  /** Each with only the attributes that its card shows. */
  async getSuggestedPackages(count: number): Promise<CatalogProduct[]> {
    // The records are shared through the cache, so each level that changes is copied: product,
    // characteristics, attributes and resources. The attribute objects themselves are still the
    // cached ones and must not be altered.
    return bestSellers(await this.getProductsCatalog(), count).map((product) => ({
      ...product,
      characteristics: {
        ...product.characteristics,
        attributes: byOrder(
          product.characteristics?.attributes?.filter((attribute) => attribute.attribute_suggested?.value === true),
        ),
      },
      resources: { ...product.resources, value: sortByNumber(product.resources?.value, ({ order }) => order) },
    }));
  }

  /**
   * Searches the whole catalogue, inactive packages included. Ids are compared as text, so a
   * numeric 42 is found by '42'; an unknown id gives undefined.
   */
  getPackageById(id: string): Promise<CatalogProduct | undefined> {
    return this.findById(id);
  }
}
