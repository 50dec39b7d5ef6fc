import { money, wrapped } from './answers';
import type { ShopUser, State } from './state';

export type SaleType = 'recharge' | 'package' | 'cash-in' | 'activation' | 'portability';

/** What moved the store's money or activated a line: reports and receipts are made of these. */
export interface Sale {
  id: string;
  /** ISO, with the time. */
  date: string;
  /** The user's id. */
  seller: string;
  type: SaleType;
  /** The customer's number or television code; the store's own number for a cash-in. */
  phone: string;
  name: string;
  price: number;
  /** What it changed in the store's balance. */
  moved: number;
  /** As the product catalogue has them. */
  product_id?: string;
  category?: string;
  validity?: string;
  payment: { value: string; label: string };
}

const fromBalance = { value: 'balance', label: 'Saldo de la tienda' };

/** Keeps it as the newest sale, and moves the balance. Refuse first what can't be sold. */
export function recordSale(
  { state }: { state: State },
  user: ShopUser,
  sale: Omit<Sale, 'id' | 'date' | 'seller' | 'payment'> & { payment?: Sale['payment'] },
): Sale {
  const record: Sale = {
    payment: fromBalance,
    ...sale,
    id: String(70481201 + state.sales.length),
    date: new Date().toISOString(),
    seller: user.profile.user_id,
  };
  state.balance = Math.round((state.balance + sale.moved) * 100) / 100;
  state.sales.push(record);
  return record;
}

const dateAndTime = new Intl.DateTimeFormat('es-NI', {
  dateStyle: 'medium',
  timeStyle: 'short',
  timeZone: 'America/Managua',
});

/** A sale as the API gives it. */
export function receiptOf(sale: Sale) {
  return {
    phone: wrapped(sale.phone, sale.phone.replace(/^(\d{4})(\d{4})$/, '$1-$2')),
    product_name: wrapped(sale.name),
    product_validity: wrapped(sale.validity ?? ''),
    date: wrapped(sale.date, dateAndTime.format(new Date(sale.date))),
    id_transaction: wrapped(sale.id),
    payment_method: wrapped(sale.payment.value, sale.payment.label),
    price: money(sale.price),
    product_type: wrapped(sale.type),
    name: wrapped(sale.id),
  };
}
