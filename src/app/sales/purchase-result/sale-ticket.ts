import { WrappedValue } from '@core/config/configuration-document';
import { CatalogProduct } from '../catalog/catalog-product';

/** What the retailer has confirmed. */
export interface Sale {
  item: CatalogProduct;
  /** The customer's number, or a TV customer's code, as typed. */
  receiver: string;
  /** With its currency, as the checkout showed it. */
  price: string;
}

/** What the backend gives for a sale that went through. */
export interface SaleTicket {
  phone?: WrappedValue;
  product_name?: WrappedValue;
  product_validity?: WrappedValue;
  date?: WrappedValue;
  id_transaction?: WrappedValue;
  payment_method?: WrappedValue;
  price?: WrappedValue<string | number>;
  product_type?: WrappedValue;
  name?: WrappedValue;
}
