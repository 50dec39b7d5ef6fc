/*
 * Loads a carousel's configuration and then its products, reports the list, and opens a product or
 * the catalogue on a tap. A subclass supplies the section, the event variants and the two read
 * methods, and its template reads the loading state, config and data. Loading starts on init and
 * can be repeated by a retry. Both ways out to a sale first set the label on the shared analytics
 * service to topsales.
 */
import { Directive, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { Loading } from '@core/loading';
import { CatalogProduct } from '../catalog/catalog-product';
import { listedProducts } from '../catalog/list-events';
import { PhoneNumberService } from '../phone-number/phone-number.service';
import { CatalogSection, SaleScreensService } from '../sale-screens.service';

interface BestSellersConfig {
  form: { displayCurrency?: FormObject };
  formatting: { maxProducts?: string };
}

/** What the two best-seller carousels have in common; each says where its products come from and what they are. */
@Directive()
export abstract class BestSellers<C extends BestSellersConfig> implements OnInit {
  /**
   * The callback relies on members that a subclass initialises after this field, so it must not
   * run during construction; ngOnInit starts the first load.
   */
  protected readonly products = new Loading(async () => {
    const config = await this.readConfig();
    // The configured count is text, so '4' becomes 4. A missing one becomes NaN, which
    // readProducts has to accept.
    return { config, data: await this.readProducts(Number(config.formatting.maxProducts)) };
  });

  protected abstract readonly section: CatalogSection;
  /** How the list event calls such a product, and how the click event does. */
  protected abstract readonly variants: { listed: string; clicked: string };

  private readonly analyticsService = inject(AnalyticsService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly saleScreensService = inject(SaleScreensService);
  private readonly utilsService = inject(UtilsService);

  protected abstract readConfig(): Promise<C>;
  protected abstract readProducts(count: number): Promise<CatalogProduct[]>;

  ngOnInit(): void {
    void this.load();
  }

  /**
   * Undefined until a load has given a value, which is why the templates chain optionally.
   */
  protected get config(): C | undefined {
    return this.products.value?.config;
  }

  protected get data(): CatalogProduct[] | undefined {
    return this.products.value?.data;
  }

  /**
   * Leaves a carousel that is loading or loaded alone, so calling it again sends no second list
   * event.
   */
  async loadIfFailed(): Promise<void> {
    if (this.products.state === 'failed') await this.load();
  }

  protected async load(): Promise<void> {
    const list = await this.products.load();
    // Without a result nothing is reported as viewed. An empty product array still is, because the
    // object around it is truthy.
    if (!list) return;
    void this.analyticsService.track('Product List Viewed', {
      journey: 'sales',
      list_id: 'topsales',
      currency: list.config.form.displayCurrency?.label,
      products: listedProducts(list.data, this.variants.listed),
    });
  }

  async openConfirmation(product: CatalogProduct): Promise<void> {
    this.analyticsService.currentProductLabel = 'topsales';
    void this.analyticsService.track('Product Clicked', {
      journey: 'sales',
      product_id: product.id.value,
      product_category: product.category_product.formattedValue,
      msisdn: this.utilsService.formatPhoneNumberWithIndicative(this.phoneNumberService.phone?.value),
      product_name: product.name.formattedValue,
      product_variant: this.variants.clicked,
      product_label: 'topsales',
      manual_input: true,
      menu_category: product.category_product.formattedValue,
      currency: product.currency?.formattedValue,
      product_price: product.price.formattedValue,
    });
    // On 'edit' the catalogue opens without a flag, so no Link Clicked event follows; any other
    // result ends here.
    if ((await this.saleScreensService.openProductDetail(product)) === 'edit') await this.openOther();
  }

  /** The whole catalogue; `flag` names the control that asked for it. */
  async openOther(flag?: string): Promise<void> {
    if (flag) {
      // For the section packages this gives catalog/packages.
      const link_url = `catalog/${this.section}`;
      void this.analyticsService.track('Link Clicked', { flag, journey: 'sales', link_url });
    }
    // Set here too, since the catalogue can be opened without a product having been tapped.
    this.analyticsService.currentProductLabel = 'topsales';
    await this.saleScreensService.openCatalog(this.section);
  }
}
