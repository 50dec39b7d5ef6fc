import { Injectable, inject } from '@angular/core';

import { KeyValue, MenuDocument } from '@core/config/configuration-document';
import { DocumentView, action, dataObjects, formObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { MappedMenu, MapperConfigService } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';

const view = {
  form: {
    title: formObject('title'),
    productName: formObject('product_name'),
    productDescription: formObject('product_description'),
    productPromotions: formObject('product_promotions'),
    productTotal: formObject('product_total'),
    productPriceCurrency: formObject('product_price_currency'),
    productPrice: formObject('product_price'),
    productValidity: formObject('product_validity'),
  },
  actions: { confirm: action('confirm'), edit: action('edit') },
  /** This document keeps a record here, no list. */
  dataObjects: dataObjects<{ frontend?: { parameters?: KeyValue[]; dth_category_name?: string } }>(),
};
export type ProductDetailConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class ProductDetailService {
  private readonly documentsService = inject(DocumentsService);
  private readonly mapperConfigService = inject(MapperConfigService);

  async getMenu(): Promise<MappedMenu> {
    const menu = await this.documentsService.read<MenuDocument>(environment.endpoints.sales.getProductDetailMenu);
    return this.mapperConfigService.getMenu(menu);
  }

  getConfig(): Promise<ProductDetailConfig> {
    return this.documentsService.view(environment.endpoints.sales.getProductDetailConfig, view);
  }
}
