import { inject } from '@angular/core';

import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { CatalogProduct, activeProducts, byOrder } from './catalog-product';

/** One kind of product as the backend lists it, read through the response cache. */
export abstract class ProductsCatalog {
  /** In seconds; the configuration tells it, so a catalogue read before that is not kept. */
  protected catalogLifetime = 0;
  protected abstract readonly address: string;

  private readonly http = inject(HttpService);

  async getProductsCatalog(force?: boolean): Promise<CatalogProduct[]> {
    const answer = await this.http.getCache<{ data: CatalogProduct[] }>(this.address, {
      key: environment.endpoints.getPath(this.address),
      cacheTime: this.catalogLifetime,
      force,
    });
    return answer.response.data;
  }

  /** What can be sold, in the backend's order. */
  protected async getActive(): Promise<CatalogProduct[]> {
    return byOrder(activeProducts(await this.getProductsCatalog()));
  }

  protected async findById(id: string): Promise<CatalogProduct | undefined> {
    return (await this.getProductsCatalog()).find((product) => String(product.id.value) === id);
  }
}
