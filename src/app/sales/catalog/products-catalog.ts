import { inject } from '@angular/core';

import { DocumentsService } from '@core/config/documents.service';
import { CatalogProduct, activeProducts, byOrder } from './catalog-product';

/** One kind of product as the backend lists it, read through the response cache. */
export abstract class ProductsCatalog {
  /** In seconds; the configuration tells it, so a catalogue read before that is not kept. */
  protected catalogLifetime = 0;
  protected abstract readonly address: string;

  protected readonly documentsService = inject(DocumentsService);

  getProductsCatalog(force?: boolean): Promise<CatalogProduct[]> {
    return this.documentsService.readData(this.address, { cacheTime: this.catalogLifetime, force });
  }

  /** What can be sold, in the backend's order. */
  protected async getActive(): Promise<CatalogProduct[]> {
    return byOrder(activeProducts(await this.getProductsCatalog()));
  }

  protected async findById(id: string): Promise<CatalogProduct | undefined> {
    return (await this.getProductsCatalog()).find((product) => String(product.id.value) === id);
  }
}
