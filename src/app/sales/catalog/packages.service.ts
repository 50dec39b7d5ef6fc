import { Injectable, inject } from '@angular/core';

import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { CatalogProduct, bestSellers, byOrder, sortByNumber } from './catalog-product';
import { ProductsCatalog } from './products-catalog';

/** The best-selling packages of the sales tab. */
export interface PackagesConfig {
  form: { packages?: FormObject; packageTitle?: FormObject; displayCurrency?: FormObject };
  actions: { viewAll?: ConfigAction; other?: ConfigAction };
  formatting: { maxProducts?: string };
}

@Injectable({ providedIn: 'root' })
export class PackagesService extends ProductsCatalog {
  protected readonly address = environment.endpoints.sales.getPackagesProductsCatalog;

  private readonly documentsService = inject(DocumentsService);
  private readonly utilsService = inject(UtilsService);

  async getPackagesConfig(): Promise<PackagesConfig> {
    const document = await this.documentsService.read(environment.endpoints.sales.getPackagesConfig);
    const form = (name: string) => this.utilsService.findFormObject(document, name);
    this.catalogLifetime = Number(this.utilsService.findFormatting(document, 'catalog_cache_expiration_secs') ?? 0);
    return {
      form: {
        packages: form('packages'),
        packageTitle: form('package_title'),
        displayCurrency: form('display_currency'),
      },
      actions: {
        viewAll: this.utilsService.findAction(document, 'view_all'),
        other: this.utilsService.findAction(document, 'other'),
      },
      formatting: { maxProducts: this.utilsService.findFormatting(document, 'max_products') },
    };
  }

  getPackages(): Promise<CatalogProduct[]> {
    return this.getActive();
  }

  /** Each with only the attributes that its card shows. */
  async getSuggestedPackages(count: number): Promise<CatalogProduct[]> {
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

  getPackageById(id: string): Promise<CatalogProduct | undefined> {
    return this.findById(id);
  }
}
