import { Injectable, inject } from '@angular/core';

import { ConfigAction, FormObject, KeyValue, MenuDocument } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { MappedMenu, MapperConfigService } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';

export interface ProductDetailConfig {
  form: {
    title?: FormObject;
    productName?: FormObject;
    productDescription?: FormObject;
    productPromotions?: FormObject;
    productTotal?: FormObject;
    productPriceCurrency?: FormObject;
    productPrice?: FormObject;
    productValidity?: FormObject;
  };
  actions: { confirm?: ConfigAction; edit?: ConfigAction };
  /** This document keeps a record here, no list. */
  dataObjects?: { frontend?: { parameters?: KeyValue[]; dth_category_name?: string } };
}

@Injectable({ providedIn: 'root' })
export class ProductDetailService {
  private readonly documentsService = inject(DocumentsService);
  private readonly mapperConfigService = inject(MapperConfigService);
  private readonly utilsService = inject(UtilsService);

  async getMenu(): Promise<MappedMenu> {
    const menu = await this.documentsService.read<MenuDocument>(environment.endpoints.sales.getProductDetailMenu);
    return this.mapperConfigService.getMenu(menu);
  }

  async getConfig(): Promise<ProductDetailConfig> {
    const document = await this.documentsService.read(environment.endpoints.sales.getProductDetailConfig);
    const form = (name: string) => this.utilsService.findFormObject(document, name);
    return {
      form: {
        title: form('title'),
        productName: form('product_name'),
        productDescription: form('product_description'),
        productPromotions: form('product_promotions'),
        productTotal: form('product_total'),
        productPriceCurrency: form('product_price_currency'),
        productPrice: form('product_price'),
        productValidity: form('product_validity'),
      },
      actions: {
        confirm: this.utilsService.findAction(document, 'confirm'),
        edit: this.utilsService.findAction(document, 'edit'),
      },
      dataObjects: document.dataObjects as ProductDetailConfig['dataObjects'],
    };
  }
}
