/*
 * Replaces the sales catalogue's services where the address, the preparation of the products or
 * the effect of a tap differs. Packages and top-ups are both read through one shared reader, which
 * puts the running journey into the address and takes the cache lifetime from the matching sales
 * document. A tap ends in the pick service, which doesn't write by itself but hands the write to
 * its `take` callback. Until the page sets that callback, a tap reports and saves nothing.
 */
import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { formatting } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { CatalogPickService } from '@sales/catalog/catalog-pick.service';
import {
  CatalogProduct,
  ProductCategory,
  activeProducts,
  byOrder,
  sortByNumber,
  validityOf,
} from '@sales/catalog/catalog-product';
import { CatalogPackagesConfig, CatalogRechargesConfig, CatalogService } from '@sales/catalog/catalog.service';
import { ListedKind, listedProducts } from '@sales/catalog/list-events';
import { PackagesService } from '@sales/catalog/packages.service';
import { RechargesService } from '@sales/catalog/recharges.service';
import { WelcomePackService } from './welcome-pack.service';

// The lists of the sales catalogue, fed with what a new line can receive: the step provides these in place of theirs.

const { getPackagesProductsCatalog, getRechargesProductsCatalog, getWelcomePackCategories } =
  environment.endpoints.activations;

/** One kind of product, as the running journey offers it. */
@Injectable()
export class WelcomePackProducts {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly documentsService = inject(DocumentsService);

  /**
   * The caller gives the address as a function because the journey is known only when the read
   * starts. The second argument names the sales document that holds the cache lifetime, not the
   * products.
   */
  async read(addressOf: (journey?: string) => string, document: string): Promise<CatalogProduct[]> {
    const { journey } = this.activationPortabilityService;
    // The journey is encoded because it becomes part of an address: 'a/b' goes in as 'a%2Fb'. An
    // empty or missing journey is passed on as it is.
    const address = addressOf(journey && encodeURIComponent(journey));
    const lifetime = await this.documentsService.view(document, formatting('catalog_cache_expiration_secs'));
    // A lifetime that is missing or not a number becomes 0: '300' gives 300, 'abc' gives NaN and
    // then 0.
    return this.documentsService.readData(address, { cacheTime: Number(lifetime ?? 0) || 0 });
  }
}

@Injectable()
export class WelcomePackPackagesService extends PackagesService {
  private readonly source = inject(WelcomePackProducts);

  /**
   * Puts each product's attributes and resources in order for the list. The ordered lists are set
   * on spread copies of the product and its parts. A product without characteristics still gets an
   * object for them, while one without resources keeps that member undefined.
   */
  override async getPackages(): Promise<CatalogProduct[]> {
    const { getCatalogPackagesConfig } = environment.endpoints.sales;
    const products = await this.source.read(getPackagesProductsCatalog, getCatalogPackagesConfig);
    return products.map((product) => ({
      ...product,
      characteristics: { ...product.characteristics, attributes: byOrder(product.characteristics?.attributes) },
      resources: product.resources && {
        ...product.resources,
        value: sortByNumber(product.resources.value, ({ order }) => order),
      },
    }));
  }
}

@Injectable()
export class WelcomePackRechargesService extends RechargesService {
  private readonly source = inject(WelcomePackProducts);

  /**
   * The lifetime comes from the top-ups' own document, and the answer passes through
   * activeProducts before the list gets it.
   */
  override async getRecharges(): Promise<CatalogProduct[]> {
    const { getCatalogRechargesConfig } = environment.endpoints.sales;
    return activeProducts(await this.source.read(getRechargesProductsCatalog, getCatalogRechargesConfig));
  }
}

@Injectable()
export class WelcomePackCatalogService extends CatalogService {
  override getCategories(lifetime: number): Promise<ProductCategory[]> {
    // The inherited method does the reading; the second argument is what points it at the
    // categories of the welcome packs.
    return super.getCategories(lifetime, getWelcomePackCategories);
  }
}

/** A tap on a product makes it the line's pack and goes on. */
@Injectable()
export class WelcomePackPickService extends CatalogPickService {
  /** How the step writes a choice and goes on. Once it has begun to close, a tap chooses nothing. */
  take: (choose: () => void) => Promise<void> = async () => undefined;

  private readonly analytics = inject(AnalyticsService);
  private readonly welcomePackService = inject(WelcomePackService);

  /**
   * A getter, so each read follows the activation properties as they are at that moment.
   */
  override get journey(): string {
    return String(this.analytics.currentPropertiesActivation()['journey']);
  }

  /**
   * Takes the place of the sales confirmation: the choice is wrapped in a function and runs only
   * if `take` calls it. That lets the step decide whether a tap still counts, before anything is
   * tracked or saved.
   */
  override async openConfirmation(
    product: CatalogProduct,
    currency: string | undefined,
    manual_input = false,
    validityLabel?: string,
  ): Promise<void> {
    await this.take(() => this.choose(product, currency, manual_input, validityLabel));
  }

  /**
   * Reports the tap first, then stores the product as the line's pack. It must stay synchronous,
   * since `take` expects a function that returns nothing and would not wait for a promise.
   */
  private choose(product: CatalogProduct, currency?: string, manual_input = false, validityLabel?: string): void {
    this.analytics.currentProductLabel = 'other';
    // The event isn't awaited, so the choice doesn't wait for analytics. The activation properties
    // are spread last and win over a member of the same name above them.
    void this.analytics.track('Product Clicked', {
      product_id: product.id.value,
      product_name: product.name.value,
      product_label: 'other',
      currency,
      product_price: product.price.formattedValue,
      manual_input,
      ...this.analytics.currentPropertiesActivation(),
    });
    // The label is put before the validity with one blank: 'Vigencia' and '7 días' give 'Vigencia
    // 7 días'. Without a label the validity stands alone.
    const validity = validityOf(product);
    this.welcomePackService.saveDataWelcomePack(
      product,
      validityLabel === undefined ? validity : `${validityLabel} ${validity}`,
    );
  }

  /**
   * The `formatting` taken from the configuration hides the imported function of that name within
   * this method.
   */
  override reportList(
    kind: ListedKind,
    products: CatalogProduct[],
    { formatting }: CatalogRechargesConfig | CatalogPackagesConfig,
  ): void {
    // The kind goes out unchanged as the variant, but the listed products are built with 'topups'
    // for whatever is not 'packages'.
    void this.analytics.track('Product List Viewed', {
      list_id: 'welcome packs',
      product_variant: kind,
      products: listedProducts(products, kind === 'packages' ? 'packages' : 'topups'),
      currency: formatting.instrumentationCurrency,
      ...this.analytics.currentPropertiesActivation(),
    });
  }
}
