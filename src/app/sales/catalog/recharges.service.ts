import { Injectable, inject } from '@angular/core';

import { ConfigAction, FormObject, WrappedValue } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { ProductKind } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { formatMoney } from '@core/format/money';
import { CatalogProduct, bestSellers } from './catalog-product';
import { CatalogRechargesConfig } from './catalog.service';
import { ProductsCatalog } from './products-catalog';

/** The best-selling top-ups of the sales tab. */
export interface RechargesConfig {
  form: { topup?: FormObject; topupTitle?: FormObject; displayCurrency?: FormObject };
  actions: { viewAll?: ConfigAction; other?: ConfigAction };
  formatting: { maxProducts?: string };
}

/** The backend expects an amount's name in this frame of white space. */
const framed = (name: string, amount: string) =>
  `\n${' '.repeat(10)}${name}\n${' '.repeat(10)}${amount}\n${' '.repeat(8)}`;

@Injectable({ providedIn: 'root' })
export class RechargesService extends ProductsCatalog {
  protected readonly address = environment.endpoints.sales.getRechargesProductsCatalog;

  private readonly documentsService = inject(DocumentsService);
  private readonly utilsService = inject(UtilsService);

  async getRechargesConfig(): Promise<RechargesConfig> {
    const document = await this.documentsService.read(environment.endpoints.sales.getRechargesConfig);
    const form = (name: string) => this.utilsService.findFormObject(document, name);
    this.catalogLifetime = Number(this.utilsService.findFormatting(document, 'catalog_cache_expiration_secs') ?? 0);
    return {
      form: { topup: form('topup'), topupTitle: form('topup_title'), displayCurrency: form('display_currency') },
      actions: {
        viewAll: this.utilsService.findAction(document, 'view_all'),
        other: this.utilsService.findAction(document, 'other'),
      },
      formatting: { maxProducts: this.utilsService.findFormatting(document, 'max_products') },
    };
  }

  getRecharges(): Promise<CatalogProduct[]> {
    return this.getActive();
  }

  async getSuggestedRecharges(count: number): Promise<CatalogProduct[]> {
    return bestSellers(await this.getProductsCatalog(), count);
  }

  getRechargeById(id: string): Promise<CatalogProduct | undefined> {
    return this.findById(id);
  }

  /** The product of an amount that the retailer typed; the catalogue doesn't know it. */
  createItemData(amount: string, config: CatalogRechargesConfig): CatalogProduct {
    const field = <T>(label: string, value: T, formattedValue = String(value)): WrappedValue<T> => ({
      label,
      show: true,
      value,
      formattedValue,
    });
    const currency = config.forms.displayCurrency?.label ?? '';
    const otherName = config.formatting.otherName ?? '';
    const price = this.formatCurrency(config, Number(amount));
    const name = `${otherName} ${currency}${amount}`;
    const formattedName = framed(otherName, currency + price);
    return {
      id: field('id', amount),
      name: field('name', name, formattedName),
      description_product: field('description_product', name, formattedName),
      category_product: field('category_product', 'Recargas'),
      price: field('price', Number(amount), price),
      type: field('type', ProductKind.recharge),
    };
  }

  formatCurrency({ formatting }: CatalogRechargesConfig, amount: number): string {
    return formatMoney(amount, {
      decimals: formatting.decimalsQuantity,
      decimalSeparator: formatting.decimalsSeparator,
      thousandSeparator: formatting.thousandSeparator,
    });
  }
}
