import { Injectable, inject } from '@angular/core';

import { ConfigAction, FormObject, MenuDocument, MenuEntry } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { ProductCategory, byOrder } from './catalog-product';

/** The two sections of the catalogue; their raw `enabled` decides. */
export interface CatalogMenu {
  packages?: MenuEntry;
  topup?: MenuEntry;
}

export interface CatalogRechargesConfig {
  forms: {
    topupNormal?: FormObject;
    topupCheck?: FormObject;
    topupTitle?: FormObject;
    topupOtherTitle?: FormObject;
    topupTextbox?: FormObject;
    displayCurrency?: FormObject;
  };
  actions: { confirm?: ConfigAction };
  characteristics: { topupTextbox: { placeholder?: string; type?: string } };
  formatting: {
    /** Smallest and largest amount; not a number when the document sets no bound. */
    min: number;
    max: number;
    otherName?: string;
    thousandSeparator?: string;
    decimalsQuantity?: string;
    decimalsSeparator?: string;
    instrumentationCurrency?: string;
    amountDecimals: boolean;
    digitsOptional: boolean;
    regexPattern?: string;
  };
}

export interface CatalogPackagesConfig {
  forms: {
    packagesNormal?: FormObject;
    packagesCheck?: FormObject;
    packagesTitle?: FormObject;
    searchTextbox?: FormObject;
    packagesAllResources?: FormObject;
    productPriceCurrency?: FormObject;
    validity?: FormObject;
  };
  /** The placeholder is the search box's, whatever the name says. */
  characteristics: { productPriceCurrency: { placeholder?: string } };
  formatting: { instrumentationCurrency?: string; catalogCache?: string };
}

function flagOf(json: string | undefined): boolean {
  try {
    return Boolean(JSON.parse(json ?? 'false'));
  } catch {
    return false;
  }
}

/** What the screen of the whole catalogue shows. */
@Injectable({ providedIn: 'root' })
export class CatalogService {
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly utilsService = inject(UtilsService);

  async getConfig(): Promise<CatalogMenu> {
    const menu = await this.documentsService.read<MenuDocument>(environment.endpoints.sales.getCatalogConfig);
    return {
      packages: this.utilsService.findMenu(menu, 'sales_packages_all'),
      topup: this.utilsService.findMenu(menu, 'sales_topup_all'),
    };
  }

  async getRechargesConfig(): Promise<CatalogRechargesConfig> {
    const document = await this.documentsService.read(environment.endpoints.sales.getCatalogRechargesConfig);
    const form = (name: string) => this.utilsService.findFormObject(document, name);
    const formatting = (key: string) => this.utilsService.findFormatting(document, key);
    const topupTextbox = form('topup_textbox');
    return {
      forms: {
        topupNormal: form('topup_icon_title_normal'),
        topupCheck: form('topup_icon_title_checked'),
        topupTitle: form('topup_title'),
        topupOtherTitle: form('topup_other_title'),
        topupTextbox,
        displayCurrency: form('product_price_currency'),
      },
      actions: { confirm: this.utilsService.findAction(document, 'confirm') },
      characteristics: {
        topupTextbox: {
          placeholder: this.utilsService.findCharacteristics(topupTextbox, 'placeholder'),
          type: this.utilsService.findCharacteristics(topupTextbox, 'type'),
        },
      },
      formatting: {
        min: Number(formatting('topup_other_amount_min')),
        max: Number(formatting('topup_other_amount_max')),
        otherName: formatting('topup_other_amount_name'),
        thousandSeparator: formatting('thousand_separator'),
        decimalsQuantity: formatting('decimals_quantity'),
        decimalsSeparator: formatting('decimals_separator'),
        instrumentationCurrency: formatting('instrumentation_currency'),
        amountDecimals: flagOf(formatting('topup_other_amount_decimals')),
        digitsOptional: this.utilsService.transformToBoolean(formatting('digits_optional')),
        regexPattern: formatting('regex_pattern'),
      },
    };
  }

  async getPackagesConfig(): Promise<CatalogPackagesConfig> {
    const document = await this.documentsService.read(environment.endpoints.sales.getCatalogPackagesConfig);
    const form = (name: string) => this.utilsService.findFormObject(document, name);
    const searchTextbox = form('search_textbox');
    return {
      forms: {
        packagesNormal: form('packages_icon_title_normal'),
        packagesCheck: form('packages_icon_title_checked'),
        packagesTitle: form('packages_title'),
        searchTextbox,
        packagesAllResources: form('packages_all_resources'),
        productPriceCurrency: form('product_price_currency'),
        validity: form('product_price_validity_label'),
      },
      characteristics: {
        productPriceCurrency: { placeholder: this.utilsService.findCharacteristics(searchTextbox, 'placeholder') },
      },
      formatting: {
        instrumentationCurrency: this.utilsService.findFormatting(document, 'instrumentation_currency'),
        catalogCache: this.utilsService.findFormatting(document, 'catalog_cache_expiration_secs'),
      },
    };
  }

  /** The lifetime is in seconds; one that is no number keeps nothing. */
  async getCategories(lifetime: number): Promise<ProductCategory[]> {
    const address = environment.endpoints.sales.getCategories;
    const answer = await this.httpService.getCache<{ data: ProductCategory[] }>(address, {
      key: this.utilsService.getPath(address),
      cacheTime: lifetime || 0,
    });
    return byOrder(answer.response.data.filter((category) => category.status?.value === true));
  }
}
