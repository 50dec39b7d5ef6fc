import { ConfiguredAttribute, WrappedValue } from '@core/config/configuration-document';
import { ProductStatus, SuggestedAttribute, ValidityAttribute } from '@core/constants/constants';

/** What a package holds: an amount of data, minutes, an app without charge. */
export interface ProductResource {
  name?: string;
  description?: string;
  icon?: { url?: string; show?: boolean };
  /** Shown when set. */
  status?: boolean;
  order?: number;
}

export interface ProductResources {
  show?: boolean;
  /** The icons. */
  value?: ProductResource[];
  /** What the search looks through. */
  formattedValue?: ProductResource[];
}

export interface ProductPromotion {
  name?: WrappedValue;
  status?: WrappedValue<boolean>;
  description?: WrappedValue;
}

export interface ProductAttribute extends ConfiguredAttribute {
  status?: WrappedValue<boolean>;
  icon?: { show?: boolean; formattedValue?: { url?: string } };
  order?: WrappedValue<number>;
  /** Shown on best-seller cards. */
  attribute_suggested?: WrappedValue<boolean>;
}

/** A top-up or a package. Records come out of the shared response cache: copy before changing one. */
export interface CatalogProduct {
  id: WrappedValue<string | number>;
  name: WrappedValue;
  /** `ProductKind` */
  type: WrappedValue;
  price: WrappedValue<number>;
  category_product: WrappedValue;
  description_product?: WrappedValue;
  status_product?: WrappedValue;
  order?: WrappedValue<number>;
  currency?: WrappedValue;
  offer_type?: WrappedValue;
  promotion_trace_id?: WrappedValue;
  resources?: ProductResources;
  promotions?: { attributes?: ProductPromotion[] };
  characteristics?: { attributes?: ProductAttribute[] };
}

export interface ProductCategory {
  /** Packages name their category by `value`. */
  name: WrappedValue;
  status?: WrappedValue<boolean>;
  order?: WrappedValue<number>;
  /** Open when the list is first shown. */
  collapse_init?: WrappedValue<boolean>;
  resources?: { show?: boolean; formattedValue?: ProductResource[] };
  characteristics?: { value?: { title_icon?: { url?: string } } };
}

export const plainName = (name: string | undefined) => name?.trim().toLowerCase();

/** The attribute of that name, however the backend writes it. */
export function attributeOf(product: CatalogProduct, name: string): ProductAttribute | undefined {
  return product.characteristics?.attributes?.find((attribute) => plainName(attribute.name?.value) === name);
}

/** How long a product lasts. */
export const validityOf = (product: CatalogProduct): string =>
  attributeOf(product, ValidityAttribute.validity)?.description?.formattedValue ?? '';

/** The same, when the catalogue wants that shown. */
export function validityText(product: CatalogProduct): string | undefined {
  const { status } = attributeOf(product, ValidityAttribute.validity) ?? {};
  return status?.formattedValue ? validityOf(product) : undefined;
}

/** The name of the promotion that a product is sold under. */
export function promotionTag(product: CatalogProduct): string | undefined {
  const promotion = product.promotions?.attributes?.[0];
  return promotion?.status?.value ? promotion.name?.formattedValue : undefined;
}

/** A sorted copy by a number; items without one keep their place among their neighbours. */
export function sortByNumber<T>(items: readonly T[] | undefined, numberOf: (item: T) => unknown): T[] {
  return [...(items ?? [])].sort((left, right) => Number(numberOf(left)) - Number(numberOf(right)) || 0);
}

export function activeProducts(products: readonly CatalogProduct[]): CatalogProduct[] {
  return products.filter((product) => product.status_product?.value === ProductStatus.active);
}

export function byOrder<T extends { order?: WrappedValue<number> }>(items: readonly T[] | undefined): T[] {
  return sortByNumber(items, (item) => item.order?.value);
}

/** The first `count` suggested products of the catalogue: the cut comes before the sort. */
export function bestSellers(products: readonly CatalogProduct[], count: number): CatalogProduct[] {
  const suggested = activeProducts(products).filter((product) =>
    product.characteristics?.attributes?.some(
      ({ name, status }) => name?.value === SuggestedAttribute.suggested && status?.value === true,
    ),
  );
  return sortByNumber(suggested.slice(0, count), (product) => attributeOf(product, 'order')?.description?.value);
}
