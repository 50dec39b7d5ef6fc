/*
 * Turns a product and its receiver into the body that is posted for a sale.
 */
import { ValidityAttribute } from '@core/constants/constants';
import { CatalogProduct } from '../catalog/catalog-product';

/** The body of a sale. */
export interface ProductPurchaseRequest {
  /** The number without the dialling prefix, or a TV customer's code. */
  customer_receiver: string;
  product_id?: string | number;
  price: string;
  type?: string;
  quantity: 1;
  validity?: string;
  name?: string;
  category?: string;
}

export function purchaseRequest(item: CatalogProduct, receiver: string): ProductPurchaseRequest {
  // Only the attribute's name is lower-cased, so the constant itself must be in lower case to
  // match. The first match counts.
  const validity = item.characteristics?.attributes?.find(
    ({ name }) => name?.value?.toLowerCase() === ValidityAttribute.validity,
  )?.description?.formattedValue;
  // Without a validity text the spread adds no key at all. The price goes as text: 25 becomes
  // '25'.
  return {
    customer_receiver: receiver,
    product_id: item.id.value,
    price: String(item.price.value),
    type: item.type.value,
    quantity: 1,
    ...(validity && { validity }),
    name: item.name.formattedValue,
    category: item.category_product.value,
  };
}
