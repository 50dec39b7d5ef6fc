import { EventProperties } from '@core/analytics/analytics.service';
import { CatalogProduct } from './catalog-product';

/** The kinds of list, as events name them. */
export type ListedKind = 'packages' | 'top ups';

/** The products of a list, as "Product List Viewed" reports them. */
export function listedProducts(products: CatalogProduct[], variant: string): EventProperties[] {
  return products.map(({ id, category_product, name, price }) => ({
    product_id: id.value,
    product_label: '',
    sku: id.value,
    category: category_product.value,
    name: name.value,
    variant,
    price: price.value,
  }));
}
