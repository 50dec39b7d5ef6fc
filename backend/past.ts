/*
 * Builds a repeatable month of sales for a shop to start with. `createPast` draws products,
 * customers and counts from one seeded sequence, mixes in the rarer `occasions`, and then spreads
 * each day's sales over its opening hours. Since the draws share one state, adding, removing or
 * reordering a call to `random` changes what comes after it.
 */
import { createCatalog } from './areas/products';
import { fromBalance, type Sale, type SaleStatus } from './sales';

const hour = 3_600_000;
const days = 30;

/** The midnight that began a moment's day, or one so many days before. */
export function startOfDay(time: number, daysBefore = 0): number {
  // The `Date` constructor carries a day of zero or less into the month before, and works in local
  // time, so a clock change doesn't shift the midnight as subtracting 24 hours would.
  const date = new Date(time);
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() - daysBefore).getTime();
}

/** The same numbers in the same order every time. */
function sequence(seed: number): (below: number) => number {
  // Each call advances the shared seed. From 20417 the first step gives 985549007, so `random(10)`
  // returns 7.
  return (below) => {
    seed = (seed * 48271) % 2147483647;
    return seed % below;
  };
}

/**
 * Hides TypeScript's built-in `Record` in this module. Payment and status may be left out, and are
 * filled in when the day is put together.
 */
type Record = Omit<Sale, 'id' | 'date' | 'seller' | 'payment' | 'status'> & Partial<Pick<Sale, 'payment' | 'status'>>;

const person = { first_name: 'Ana Lucía', surname: 'Mendoza', identification: '0012209880034P' };

/** What comes now and then, one a day. Today has all of it. */
const occasions: ((phone: string) => Record)[] = [
  (phone) => ({ type: 'activation', phone, name: 'Línea prepago', price: 100, moved: 0 }),
  () => ({
    type: 'cash-in',
    phone: '88451207',
    name: 'Compra de saldo',
    price: 1000,
    moved: 1030,
    payment: { value: 'credit_card', label: 'Tarjeta' },
  }),
  (phone) => ({
    type: 'portability',
    status: 'failed',
    phone,
    name: 'Portabilidad prepago',
    price: 0,
    moved: 0,
    details: { reason: { label: 'Motivo', value: 'El PIN venció antes de la portación', color: 'danger' } },
    order: portabilityOrder(phone),
  }),
  (phone) => ({
    type: 'technical-support',
    status: 'pending',
    phone,
    name: 'Samsung Galaxy A15',
    price: 0,
    moved: 0,
    details: { failure: { label: 'Falla', value: 'No carga' } },
  }),
  (phone) => ({
    type: 'activation',
    status: 'pending',
    phone,
    name: 'Plan 40 GB',
    price: 799,
    moved: 0,
    details: { billing_account: { label: 'Cuenta', value: `6${phone}`, show: false } },
  }),
  (phone) => ({
    type: 'registration',
    phone,
    name: 'Samsung Galaxy A15',
    price: 0,
    moved: 0,
    details: {
      imei: { label: 'IMEI', value: '356789104523871' },
      reward: { label: 'Premio', value: 'Aprobado', color: 'success' },
    },
  }),
  (phone) => ({ type: 'sim-change', phone, name: 'Cambio de SIM', price: 0, moved: 0 }),
  () => ({
    type: 'cash-in',
    status: 'pending',
    phone: '88451207',
    name: 'Depósito bancario',
    price: 2500,
    moved: 0,
    payment: { value: 'bank_deposit', label: 'Depósito' },
  }),
];

function portabilityOrder(phone: string) {
  const parameters = Object.entries({ customer_msisdn: phone, operator_id: 'xolotel', icc: '8950512345678904417' });
  return {
    customer: { ...person, identification_type: 'national_id', nationality: 'NI', dob: '1988-09-22' },
    activation: [
      {
        offer: {},
        offer_device: {},
        resources: [{ parameters: parameters.map(([name, value]) => ({ name, value })) }],
      },
    ],
    order: { reference_number: '', date: '', action: 'portability', journey: 'portability' },
  };
}

/**
 * What the shop did in the 30 days before it opened here, newest last. Every shop has the same past: the same sales
 * today, spread over the hours that have gone by, and the same on each day before.
 */
export function createPast(now = Date.now()): Sale[] {
  const random = sequence(20417);
  const { packages, recharges } = createCatalog();
  // The first four top-ups are listed twice, which doubles their chance of being drawn.
  const products = [...packages.filter(({ price }) => price.value <= 200), ...recharges, ...recharges.slice(0, 4)];
  const customers = Array.from({ length: 40 }, () => `8${[0, 1, 2, 3, 4, 5, 6].map(() => random(10)).join('')}`);
  const customer = () => customers[random(customers.length)];

  // A sale takes its price from the balance, so `moved` is negative, but a failed one moves
  // nothing. A reversed sale keeps its negative amount, which the reversal then offsets.
  const sell = (status: SaleStatus = 'success'): Record => {
    const product = products[random(products.length)];
    return {
      type: product.type.value,
      status,
      phone: customer(),
      name: product.name.value,
      price: product.price.value,
      moved: status === 'failed' ? 0 : -product.price.value,
      product_id: product.id.value,
      category: product.category_product.value,
      validity: product.characteristics.attributes.find(
        ({ name }: { name: { value: string } }) => name.value === 'validity',
      )?.description.value,
    };
  };

  const past: Omit<Sale, 'id'>[] = [];
  for (let back = days - 1; back >= 0; back--) {
    const sales = Array.from({ length: 5 + random(9) }, () => sell());
    const isToday = back === 0;
    if (isToday || back % 4 === 0) sales.push(sell('failed'));
    if (isToday || back % 5 === 0) {
      const reversed = sell('reversed');
      const { phone, name, price } = reversed;
      sales.push(reversed, { type: 'reversal', phone, name, price, moved: price });
    }
    // Today gets all eight occasions; another day gets one by its distance, so 29 days back takes
    // index 5, the registration.
    for (const occasion of isToday ? occasions : [occasions[back % occasions.length]]) {
      // The place is at most the third from last, so the final two entries stay last and a
      // reversal still directly follows its sale.
      sales.splice(random(sales.length - 2), 0, occasion(customer()));
    }
    // From seven to seven; today as far as the day has come.
    const midnight = startOfDay(now, back);
    // Before eight today the day counts from midnight, so there are hours to spread the sales over
    // even before seven.
    const opened = isToday && now < midnight + 8 * hour ? midnight : midnight + 7 * hour;
    const open = isToday ? now - opened : 12 * hour;
    sales.forEach((sale, place) => {
      // Each sale sits in the middle of an equal slot: with ten sales in twelve hours, the first
      // falls 36 minutes after opening. Today's therefore stay before `now`.
      const time = opened + (open * (place + 0.5)) / sales.length;
      past.push({
        status: 'success',
        payment: fromBalance,
        ...sale,
        date: new Date(time).toISOString(),
        seller: random(3) ? 'kalvora|maria.gutierrez' : 'kalvora|kevin.mairena',
      });
    });
  }
  // Numbered so that the newest gets 70481200, one below the base that `recordSale` counts from.
  return past.map((sale, place) => ({ id: String(70481201 - past.length + place), ...sale }));
}
