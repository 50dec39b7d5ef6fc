/*
 * Fetches what the checkout is configured with. The configuration is read through a table of
 * readers, and its type is derived from that same table, so a new entry there reaches both the
 * value and the type. The menu is read as a whole document and then mapped.
 */
import { Injectable, inject } from '@angular/core';

import { ConfigAction, KeyValue, MenuDocument } from '@core/config/configuration-document';
import { DocumentView, Read, action, dataObjects, formObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { MappedMenu, MapperConfigService } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';

/** A document that came without its list of actions says nothing about the sale, which must stay possible. */
const confirm: Read<ConfigAction | undefined> = (document) =>
  document.actions ? action('confirm')(document) : { name: 'confirm', show: true, label: 'Confirmar venta' };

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
  actions: { confirm, edit: action('edit') },
  /** This document keeps a record here, no list. */
  dataObjects: dataObjects<{ frontend?: { parameters?: KeyValue[]; dth_category_name?: string } }>(),
};
export type ProductDetailConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class ProductDetailService {
  private readonly documentsService = inject(DocumentsService);
  private readonly mapperConfigService = inject(MapperConfigService);

  /**
   * The document must have arrived before it is mapped, and a failed read rejects here, which
   * fails the page's whole load.
   */
  async getMenu(): Promise<MappedMenu> {
    const menu = await this.documentsService.read<MenuDocument>(environment.endpoints.sales.getProductDetailMenu);
    return this.mapperConfigService.getMenu(menu);
  }

  getConfig(): Promise<ProductDetailConfig> {
    return this.documentsService.view(environment.endpoints.sales.getProductDetailConfig, view);
  }
}
