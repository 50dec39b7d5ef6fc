/*
 * Describes which parts of the catalogue's backend documents the screens use and reads them
 * through DocumentsService. Each view is a plain map from the names used in code to the entries of
 * a document, and its type is derived from that map, so a field added to a view appears in the
 * type as well. Conversions sit in the views, so callers get bounds and flags ready to use.
 * Categories are plain data instead of a view, and are filtered and sorted on the way out.
 */
import { Injectable, inject } from '@angular/core';

import {
  DocumentView,
  action,
  characteristic,
  converted,
  formObject,
  formatting,
  menuEntry,
} from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { ProductCategory, byOrder } from './catalog-product';

/**
 * Reads the text as JSON and takes its truthiness: 'true' and '1' give true, '0' and 'null' give
 * false. A missing text counts as 'false', and text that is not JSON, such as 'yes', ends in the
 * catch as false instead of failing the whole view.
 */
function flagOf(json: string | undefined): boolean {
  try {
    return Boolean(JSON.parse(json ?? 'false'));
  } catch {
    return false;
  }
}

/** An empty text is no bound: as a number it would be 0. */
const boundOf = (text: string | undefined): number => (String(text ?? '').trim() ? Number(text) : NaN);

/** The two sections of the catalogue; their raw `enabled` decides. */
const menuView = { packages: menuEntry('sales_packages_all'), topup: menuEntry('sales_topup_all') };
export type CatalogMenu = DocumentView<typeof menuView>;

/**
 * The two flags are read by different rules: amountDecimals goes through flagOf, so '1' switches
 * it on, while digitsOptional accepts nothing but the exact text 'true'. The bounds become numbers
 * here, so '5' is 5, and both a blank and an unreadable text are NaN.
 */
const rechargesView = {
  forms: {
    topupNormal: formObject('topup_icon_title_normal'),
    topupCheck: formObject('topup_icon_title_checked'),
    topupTitle: formObject('topup_title'),
    topupOtherTitle: formObject('topup_other_title'),
    topupTextbox: formObject('topup_textbox'),
    displayCurrency: formObject('product_price_currency'),
  },
  actions: { confirm: action('confirm') },
  characteristics: {
    topupTextbox: {
      placeholder: characteristic(formObject('topup_textbox'), 'placeholder'),
      type: characteristic(formObject('topup_textbox'), 'type'),
    },
  },
  formatting: {
    /** Smallest and largest amount; not a number when the document sets no bound. */
    min: converted(boundOf, formatting('topup_other_amount_min')),
    max: converted(boundOf, formatting('topup_other_amount_max')),
    otherName: formatting('topup_other_amount_name'),
    thousandSeparator: formatting('thousand_separator'),
    decimalsQuantity: formatting('decimals_quantity'),
    decimalsSeparator: formatting('decimals_separator'),
    instrumentationCurrency: formatting('instrumentation_currency'),
    amountDecimals: converted(flagOf, formatting('topup_other_amount_decimals')),
    digitsOptional: converted((flag) => flag === 'true', formatting('digits_optional')),
    regexPattern: formatting('regex_pattern'),
  },
};
export type CatalogRechargesConfig = DocumentView<typeof rechargesView>;

/**
 * The cache lifetime is left unconverted here; PackagesComponent turns it into a number before it
 * asks for the categories.
 */
const packagesView = {
  forms: {
    packagesNormal: formObject('packages_icon_title_normal'),
    packagesCheck: formObject('packages_icon_title_checked'),
    packagesTitle: formObject('packages_title'),
    searchTextbox: formObject('search_textbox'),
    packagesAllResources: formObject('packages_all_resources'),
    productPriceCurrency: formObject('product_price_currency'),
    validity: formObject('product_price_validity_label'),
  },
  /** The placeholder is the search box's, whatever the name says. */
  characteristics: {
    productPriceCurrency: { placeholder: characteristic(formObject('search_textbox'), 'placeholder') },
  },
  formatting: {
    instrumentationCurrency: formatting('instrumentation_currency'),
    catalogCache: formatting('catalog_cache_expiration_secs'),
  },
};
export type CatalogPackagesConfig = DocumentView<typeof packagesView>;

/** What the screen of the whole catalogue shows. */
@Injectable({ providedIn: 'root' })
export class CatalogService {
  private readonly documentsService = inject(DocumentsService);

  getConfig(): Promise<CatalogMenu> {
    return this.documentsService.view(environment.endpoints.sales.getCatalogConfig, menuView);
  }

  getRechargesConfig(): Promise<CatalogRechargesConfig> {
    return this.documentsService.view(environment.endpoints.sales.getCatalogRechargesConfig, rechargesView);
  }

  getPackagesConfig(): Promise<CatalogPackagesConfig> {
    return this.documentsService.view(environment.endpoints.sales.getCatalogPackagesConfig, packagesView);
  }

  /** The lifetime is in seconds; one that is no number keeps nothing. */
  async getCategories(
    lifetime: number,
    address: string = environment.endpoints.sales.getCategories,
  ): Promise<ProductCategory[]> {
    // A lifetime of NaN, which Number gives for a missing setting, becomes 0 here.
    const categories = await this.documentsService.readData<ProductCategory[]>(address, { cacheTime: lifetime || 0 });
    // The status has to be exactly true, so a category without one is left out. Filtering and
    // sorting both make new arrays, which leaves the order of the cached one alone.
    return byOrder(categories.filter((category) => category.status?.value === true));
  }
}
