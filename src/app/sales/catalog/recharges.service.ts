/*
 * Reads the top-ups on offer and makes up products for amounts that are not among them. Reading,
 * caching and the search by id are inherited from ProductsCatalog, with the lifetime taken from
 * the configuration. A made-up product has the same shape as a catalogue record, so the
 * confirmation can handle both alike.
 */
import { Injectable } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { DocumentView, action, converted, formObject, formatting } from '@core/config/document-view';
import { ProductKind } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { formatMoney } from '@core/format/money';
import { CatalogProduct, bestSellers } from './catalog-product';
import { CatalogRechargesConfig } from './catalog.service';
import { ProductsCatalog } from './products-catalog';

/** The best-selling top-ups of the sales tab. */
const view = {
  form: {
    topup: formObject('topup'),
    topupTitle: formObject('topup_title'),
    displayCurrency: formObject('display_currency'),
  },
  actions: { viewAll: action('view_all'), other: action('other') },
  formatting: {
    maxProducts: formatting('max_products'),
    catalogLifetime: converted((seconds) => Number(seconds ?? 0), formatting('catalog_cache_expiration_secs')),
  },
};
export type RechargesConfig = DocumentView<typeof view>;

/** The backend expects an amount's name in this frame of white space. */
const framed = (name: string, amount: string) =>
  `\n${' '.repeat(10)}${name}\n${' '.repeat(10)}${amount}\n${' '.repeat(8)}`;

@Injectable({ providedIn: 'root' })
export class RechargesService extends ProductsCatalog {
  protected readonly address = environment.endpoints.sales.getRechargesProductsCatalog;

  /**
   * Also stores the catalogue's lifetime; reads made before this use 0.
   */
  async getRechargesConfig(): Promise<RechargesConfig> {
    const config = await this.documentsService.view(environment.endpoints.sales.getRechargesConfig, view);
    this.catalogLifetime = config.formatting.catalogLifetime;
    return config;
  }

  getRecharges(): Promise<CatalogProduct[]> {
    return this.getActive();
  }

  /**
   * Gives at most count top-ups, and fewer when not enough active ones are marked as suggested.
   */
  async getSuggestedRecharges(count: number): Promise<CatalogProduct[]> {
    return bestSellers(await this.getProductsCatalog(), count);
  }

  /**
   * Finds top-ups that are no longer active too, as it looks through the unfiltered catalogue.
   */
  getRechargeById(id: string): Promise<CatalogProduct | undefined> {
    return this.findById(id);
  }

  /** The product of an amount that the retailer typed; the catalogue doesn't know it. */
  createItemData(amount: string, config: CatalogRechargesConfig): CatalogProduct {
    // Wraps a value the way the backend does. Unless a formatted text is given, it is the value as
    // a string.
    const field = <T>(label: string, value: T, formattedValue = String(value)): WrappedValue<T> => ({
      label,
      show: true,
      value,
      formattedValue,
    });
    // A missing currency label or name becomes an empty text, so that "undefined" never ends up in
    // the product's name.
    const currency = config.forms.displayCurrency?.label ?? '';
    const otherName = config.formatting.otherName ?? '';
    const price = this.formatCurrency(config, Number(amount));
    const name = `${otherName} ${currency}${amount}`;
    const formattedName = framed(otherName, currency + price);
    // With the name "Otro monto", the currency "$" and the amount "20", the id is "20", the price
    // 20 and the plain name "Otro monto $20". The formatted name holds the formatted price
    // instead, inside the frame. There is no status_product, so activeProducts would filter such
    // an item out.
    return {
      id: field('id', amount),
      name: field('name', name, formattedName),
      description_product: field('description_product', name, formattedName),
      category_product: field('category_product', 'Recargas'),
      price: field('price', Number(amount), price),
      type: field('type', ProductKind.recharge),
    };
  }

  /**
   * Applies the document's decimals and separators but adds no currency sign; callers put the
   * label in front themselves.
   */
  formatCurrency({ formatting }: CatalogRechargesConfig, amount: number): string {
    return formatMoney(amount, {
      decimals: formatting.decimalsQuantity,
      decimalSeparator: formatting.decimalsSeparator,
      thousandSeparator: formatting.thousandSeparator,
    });
  }
}
