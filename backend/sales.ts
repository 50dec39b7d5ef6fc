import { dateAndTime, isoDay, money, wrapped, type Json } from './answers';
import type { ShopUser, State } from './state';

export type SaleType =
  | 'recharge'
  | 'package'
  | 'cash-in'
  | 'activation'
  | 'portability'
  | 'sim-change'
  | 'line-registration'
  | 'device'
  | 'technical-support'
  | 'wallet-account'
  | 'registration'
  | 'reversal';

export type SaleStatus = 'success' | 'pending' | 'failed' | 'reversed';

/** Something else that its report tells. */
export interface SaleDetail {
  label: string;
  value: string | number;
  shown?: string;
  /** False for what only the report's actions read. */
  show?: boolean;
  color?: string;
}

/** What moved the store's money or activated a line: reports and receipts are made of these. */
export interface Sale {
  id: string;
  /** ISO, with the time. */
  date: string;
  /** The user's id. */
  seller: string;
  type: SaleType;
  status: SaleStatus;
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
  /** By name. */
  details?: Record<string, SaleDetail>;
  /** The order of a portability, which can be sent again. */
  order?: Json;
}

export const fromBalance = { value: 'balance', label: 'Saldo de la tienda' };

/** Keeps it as the newest sale, and moves the balance. Refuse first what can't be sold. */
export function recordSale(
  { state }: { state: State },
  user: ShopUser,
  sale: Omit<Sale, 'id' | 'date' | 'seller' | 'payment' | 'status'> & Partial<Pick<Sale, 'id' | 'payment' | 'status'>>,
): Sale {
  const record: Sale = {
    payment: fromBalance,
    status: 'success',
    id: String(70481201 + state.sales.length),
    ...sale,
    date: new Date().toISOString(),
    seller: user.profile.user_id,
  };
  state.balance = Math.round((state.balance + sale.moved) * 100) / 100;
  state.sales.push(record);
  return record;
}

/** What was sold from the balance on the same day. */
export function isReversible({ type, status, moved, date }: Sale): boolean {
  return (type === 'recharge' || type === 'package') && status === 'success' && moved < 0 && isoDay(date) === isoDay();
}

/** Gives the store its money back. The sale stays in the reports, beside its reversal. */
export function reverseSale(world: { state: State }, user: ShopUser, sale: Sale): Sale {
  sale.status = 'reversed';
  return recordSale(world, user, {
    type: 'reversal',
    phone: sale.phone,
    name: sale.name,
    price: sale.price,
    moved: sale.price,
    details: { reversed_id: { label: 'Venta reversada', value: sale.id } },
  });
}

/** Whom it was for, as it is shown: a phone number in two halves, a television code as it was typed. */
export const receiverText = ({ phone, category }: Sale) =>
  category === 'tv-satelital' ? phone : phone.replace(/^(\d{4})(\d{4})$/, '$1-$2');

/** A sale as the API gives it. */
export function receiptOf(sale: Sale) {
  return {
    phone: wrapped(sale.phone, receiverText(sale)),
    product_name: wrapped(sale.name),
    product_validity: wrapped(sale.validity ?? ''),
    date: wrapped(sale.date, dateAndTime(sale.date)),
    id_transaction: wrapped(sale.id),
    payment_method: wrapped(sale.payment.value, sale.payment.label),
    price: money(sale.price),
    product_type: wrapped(sale.type),
    name: wrapped(sale.id),
  };
}
