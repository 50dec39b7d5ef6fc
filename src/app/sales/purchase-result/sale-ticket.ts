import { WrappedValue } from '@core/config/configuration-document';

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
