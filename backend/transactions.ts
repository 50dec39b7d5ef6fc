/*
 * Turns the shop's sales into the records that the reports show, and selects, totals and groups
 * them. The usual path starts with a list that runs newest first, narrows it to a span of days,
 * and then either adds it up or groups it by hour or day. Two tables, one by sale type and one by
 * status, supply the channel, labels and colours, so a record is built without a branch for each
 * type. Nothing here changes the state or a sale: each result is computed afresh from what is
 * passed in.
 */
import { dateAndTime, formatMoney, wrapped, type Json } from './answers';
import { startOfDay } from './past';
import { isReversible, receiverText, type Sale, type SaleDetail, type SaleStatus, type SaleType } from './sales';
import type { State } from './state';

interface Kind {
  /** Picks the card. */
  channel: 'sales' | 'activations' | 'cashin' | 'technical_service' | 'manual_registration';
  /** With the sale's own type it finds the actions. */
  detail: { value: string; label: string };
  label: string;
  /**
   * Left out for money that goes the other way; `transactionOf` then fills in "debit".
   */
  accounting?: 'credit';
}

/**
 * Shared by recharges and packages, which therefore differ only in their subtype.
 */
const sale = { value: 'sale', label: 'Venta' };
const activation = { value: 'activation', label: 'Activación' };

/**
 * The `Record` makes the compiler demand an entry for each sale type, so a new type has to be
 * given its card and labels here.
 */
const kinds: Record<SaleType, Kind> = {
  recharge: { channel: 'sales', detail: sale, label: 'Recarga' },
  package: { channel: 'sales', detail: sale, label: 'Paquete' },
  reversal: {
    channel: 'sales',
    detail: { value: 'reversal', label: 'Reversión' },
    label: 'Reversión',
    accounting: 'credit',
  },
  'cash-in': {
    channel: 'cashin',
    detail: { value: 'cash_in', label: 'Compra de saldo' },
    label: 'Compra',
    accounting: 'credit',
  },
  activation: { channel: 'activations', detail: activation, label: 'Activación' },
  portability: { channel: 'activations', detail: activation, label: 'Portabilidad' },
  'line-registration': { channel: 'activations', detail: activation, label: 'Registro de línea' },
  'sim-change': { channel: 'activations', detail: activation, label: 'Cambio de SIM' },
  device: { channel: 'activations', detail: activation, label: 'Registro de equipo' },
  'technical-support': {
    channel: 'technical_service',
    detail: { value: 'technical_service', label: 'Soporte técnico' },
    label: 'Soporte técnico',
  },
  'wallet-account': { channel: 'activations', detail: activation, label: 'Cuenta Kuvo Money' },
  registration: {
    channel: 'manual_registration',
    detail: { value: 'manual_registration', label: 'Registro de venta' },
    label: 'Equipo',
  },
};

const statuses: Record<SaleStatus, { label: string; color: string }> = {
  success: { label: 'Exitosa', color: 'success' },
  pending: { label: 'Pendiente', color: 'warning' },
  failed: { label: 'Fallida', color: 'danger' },
  reversed: { label: 'Reversada', color: 'medium' },
};

const longDay = new Intl.DateTimeFormat('es-NI', { weekday: 'long', day: 'numeric', month: 'long' });
/**
 * Gives "10 AM", which `byHour` turns into "10:00 AM". Its `\s` also takes the narrow no-break
 * space that some locale data put before AM and PM.
 */
const hourOfDay = new Intl.DateTimeFormat('en-US', { hour: 'numeric', hour12: true });

/** All that the shop has done, newest first. */
export const transactionsOf = ({ past, sales }: State): Sale[] => [...past, ...sales].reverse();

/** The days from the first to the last, as "YYYY-MM-DD"; both are in it. */
export function between(sales: Sale[], first: string, last = first): Sale[] {
  // Without a zone suffix both bounds are read in the process's local time, the zone that the day
  // and hour formatters use too.
  const from = Date.parse(`${first}T00:00:00`);
  // T24:00:00 is the midnight that ends the last day, so the comparison below leaves it out and a
  // sale at exactly that moment belongs to the next day. A malformed day gives NaN, and the result
  // is empty.
  const until = Date.parse(`${last}T24:00:00`);
  return sales.filter(({ date }) => from <= Date.parse(date) && Date.parse(date) < until);
}

const isProduct = ({ type }: Sale) => type === 'recharge' || type === 'package';
/**
 * Opening a wallet account goes through the activations card too, but no line comes of it, so it
 * is taken out of the count.
 */
const isLine = ({ type }: Sale) => kinds[type].channel === 'activations' && type !== 'wallet-account';
/**
 * Pending sales count as done; failed and reversed ones don't. A reversed recharge thus drops out
 * by its own status, and the reversal entry isn't a product, so the amount isn't reduced twice.
 */
const counts = ({ status }: Sale) => status === 'success' || status === 'pending';
/**
 * Rounds away what binary fractions add: 0.1 + 0.2 gives 0.30000000000000004, then 30 after
 * scaling and rounding, then 0.3. An empty list gives 0.
 */
const sum = (amounts: number[]) => Math.round(amounts.reduce((total, amount) => total + amount, 0) * 100) / 100;

/** What was sold and stayed sold. */
export function soldIn(sales: Sale[]) {
  const sold = sales.filter((one) => isProduct(one) && counts(one));
  return { quantity: sold.length, amount: sum(sold.map(({ price }) => price)) };
}

/** The lines that were activated, and what the store earns with them. */
export function activatedIn(sales: Sale[]) {
  const lines = sales.filter((one) => isLine(one) && counts(one));
  // A flat 25 for each line, whatever its type or price: three lines give 75.
  return { quantity: lines.length, amount: lines.length * 25 };
}

/** Neighbours with the same name become one group. */
function grouped<T>(list: T[], name: (item: T) => string): [string, T[]][] {
  const groups: [string, T[]][] = [];
  for (const item of list) {
    // Only the last group is compared, so the list must come sorted: names A, A, B, A give three
    // groups, with A twice. For the first item there is no last group, and undefined differs from
    // its name, which opens one.
    if (groups.at(-1)?.[0] !== name(item)) groups.push([name(item), []]);
    groups.at(-1)?.[1].push(item);
  }
  return groups;
}

/** "10:00 AM", with the transactions of that hour. */
export const byHour = (state: State, sales: Sale[]) =>
  grouped(sales, ({ date }) => hourOfDay.format(new Date(date)).replace(/^(\d+)\s/, '$1:00 ')).map(([hour, list]) => ({
    formattedValue: hour,
    attributes: list.map((one) => transactionOf(state, one)),
  }));

/** "lunes, 3 de marzo", with that day's sales. */
export const byDay = (sales: Sale[]) => grouped(sales, ({ date }) => longDay.format(startOfDay(Date.parse(date))));

/** The steps of a portability as the operator keeps them: the whole order as key paths. */
function trackOf(order: Json): Json {
  // Walks nested objects and joins their names with slashes; arrays and null are leaves, written
  // as JSON. So { line: { phone: '', tags: [1, 2] }, ok: true } becomes line/phone "empty",
  // line/tags "[1,2]" and ok "true". An empty object leaves no entry.
  const flat = (record: Json, parent = ''): Json[] =>
    Object.entries<Json>(record).flatMap(([name, value]) =>
      value && typeof value === 'object' && !Array.isArray(value)
        ? flat(value, `${parent}${name}/`)
        : [
            {
              key: parent + name,
              value: typeof value === 'string' ? value || 'empty' : JSON.stringify(value),
            },
          ],
    );
  return {
    flowName: 'retry_portability_prepaid',
    flowTrack: { steps: [{ stepName: 'Portacion - Solicitud de Portacion', information: flat(order) }] },
  };
}

/** A sale as the reports give it. */
export function transactionOf(state: State, one: Sale): Json {
  const { channel, detail, label, accounting = 'debit' } = kinds[one.type];
  const { label: status, color } = statuses[one.status];
  // Only the shop's users are searched, not the linkable accounts; a seller who isn't among them
  // gets an empty name.
  const seller = state.users.find(({ profile }) => profile.user_id === one.seller)?.profile.name ?? '';
  // What came in is told as the balance shows it, with what the store got on top.
  const amount = Math.max(one.moved, one.price);
  // The sale's own details are spread last, so one with the same name replaces the general entry.
  // An entry without `show` counts as shown, as product and validity do.
  const details: Record<string, SaleDetail> = {
    amount: { label: 'Monto', value: amount, shown: `C$${formatMoney(amount)}`, show: false },
    customer_msisdn: {
      label: 'Número',
      value: one.phone,
      shown: receiverText(one),
      show: false,
    },
    currency: { label: 'Moneda', value: 'C$', show: false },
    product_id: { label: 'Producto', value: one.product_id ?? '', show: false },
    product: { label: 'Producto', value: one.name },
    validity: { label: 'Vigencia', value: one.validity ?? '' },
    payment_method: { label: 'Forma de pago', value: one.payment.label, show: channel === 'cashin' },
    ...one.details,
  };
  // Both halves of `additional_data` are built from these entries, so each detail has the same
  // name in `value` and in `formattedValue`.
  const entries = Object.entries(details);
  // Stays undefined for a sale without an order, and spreading undefined below adds no member.
  const track = one.order && { order_data: trackOf(one.order) };
  return {
    id: wrapped(one.id, one.id, { label: 'Transacción' }),
    type: wrapped(detail.value, detail.label),
    subtype: wrapped(one.type, label),
    channel: wrapped(channel),
    accounting_type: wrapped(accounting),
    status: wrapped(one.status, status),
    color: wrapped(color),
    color_type: wrapped(accounting === 'credit' ? 'green' : ''),
    seller: wrapped(one.seller, seller),
    date: wrapped(one.date, dateAndTime(one.date), { label: 'Fecha' }),
    description: wrapped(one.name),
    additional_data: {
      value: {
        ...Object.fromEntries(entries.map(([name, { value }]) => [name, wrapped(value)])),
        reversible: wrapped(isReversible(one)),
        ...track,
      },
      formattedValue: {
        ...Object.fromEntries(
          entries.map(([name, { shown, show = true, ...more }]) => [
            name,
            { ...more, show, formattedValue: shown ?? String(more.value) },
          ]),
        ),
        ...track,
      },
    },
  };
}
