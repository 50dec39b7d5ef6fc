/*
 * Works out what the shop earns for activated SIMs and registered phones, month by month, and
 * ranks it among fixed neighbouring shops. The routes share one monthly calculation, which counts
 * real transactions for the current month and derives steady made-up figures for earlier ones. A
 * month is held as its first day at midnight UTC.
 */
import { data, money, wrapped, type Area, type Json } from '../answers';
import type { State } from '../state';
import { activatedIn, between, transactionsOf } from '../transactions';

const perSim = 25;
const perPhone = 50;

/**
 * Without the UTC zone, midnight on 1 March would print as February wherever local time runs
 * behind UTC.
 */
const written = (options: Intl.DateTimeFormatOptions) =>
  new Intl.DateTimeFormat('es-NI', { timeZone: 'UTC', ...options });
const monthName = written({ month: 'long' });
const shortMonth = written({ month: 'short' });
const dayAndMonth = written({ day: 'numeric', month: 'long' });

/** The first day of the month so many months from now, at midnight of UTC. */
function monthFrom(distance: number): Date {
  const now = new Date();
  // Date.UTC carries months outside 0 to 11 into the neighbouring year: in January a distance of
  // -1 gives 1 December of the year before.
  return new Date(Date.UTC(now.getFullYear(), now.getMonth() + distance, 1));
}

const isoDay = (date: Date) => date.toISOString().slice(0, 10);
const dayOf = (month: Date, day: number) => dayAndMonth.format(new Date(month.getTime() + (day - 1) * 86_400_000));

/** What the shop has sold for the programme in the month so many months ago. Of earlier ones no sales are kept. */
function monthOf(state: State, back: number) {
  const month = monthFrom(-back);
  const sales = back ? [] : between(transactionsOf(state), isoDay(month), isoDay(monthFrom(1)));
  // Earlier months get 7 to 18 SIMs from their month number, so repeated calls agree. March is
  // index 2: 7 + 14 % 12 = 9 SIMs, which with 4 phones pay 9 * 25 + 4 * 50 = 425.
  const sims = back ? 7 + ((month.getUTCMonth() * 7) % 12) : activatedIn(sales).quantity;
  const phones = back ? 4 : sales.filter(({ type, status }) => type === 'registration' && status === 'success').length;
  return { month, sims, phones, sales: sims + phones, amount: sims * perSim + phones * perPhone };
}

/**
 * The amounts fit the two rates above and must change with them: 31 sales for 875 are 27 SIMs and
 * 4 phones, 675 + 200.
 */
const neighbours = [
  { name: 'Pulpería El Carmen', sales: 31, amount: 875 },
  { name: 'Tienda Doña Rosa', sales: 27, amount: 750 },
  { name: 'Miscelánea León', sales: 15, amount: 425 },
  { name: 'Celulares Estelí', sales: 10, amount: 300 },
  { name: 'Variedades Sofía', sales: 7, amount: 200 },
  { name: 'Pulpería San José', sales: 4, amount: 100 },
  { name: 'Tienda La Unión', sales: 1, amount: 25 },
];

function ranking(state: State) {
  const { sales, amount } = monthOf(state, 0);
  // On equal amounts the shop comes after the neighbour, because the sort is stable and the shop
  // is appended last. With 400 it takes place 4, between 425 and 300.
  return [...neighbours, { name: 'Pulpería La Bendición', sales, amount, isOwn: true }].sort(
    (one, other) => other.amount - one.amount,
  );
}

/** What is paid for a month, in the one after it. */
function phase(state: State, id: string, back: number): Json {
  const { month, sims, phones, amount } = monthOf(state, back);
  // One month later than the activations: for back = 1 this is the current month, so last month's
  // sales are paid from the 5th to the 10th of this one.
  const payment = monthFrom(1 - back);
  return {
    phase_id: wrapped(id),
    total_amount: money(amount),
    total_sims: wrapped(sims),
    sims_amount: money(sims * perSim),
    total_phones: wrapped(phones),
    phones_amount: money(phones * perPhone),
    start_date: wrapped(dayOf(month, 1)),
    payment_start_date: wrapped(dayOf(payment, 5)),
    payment_end_date: wrapped(dayOf(payment, 10)),
    activations_month: wrapped(monthName.format(month)),
    next_activations_month: wrapped(monthName.format(payment)),
  };
}

export default {
  'GET /activation/commissions': ({ world: { state } }) =>
    data([phase(state, 'current', 0), phase(state, 'confirmed', 1)]),

  'GET /activation/rqv/month-status': ({ world: { state } }) => {
    const { sales, amount } = monthOf(state, 0);
    return data({
      month: wrapped(monthName.format(monthFrom(0))),
      position: wrapped(ranking(state).findIndex((store) => 'isOwn' in store) + 1),
      sales: wrapped(sales),
      amount: money(amount),
    });
  },

  'GET /activation/rqv/top-sellers': ({ world: { state } }) =>
    data({
      top_sellers: {
        attributes: ranking(state).map(({ name, sales, amount, ...store }, place) => ({
          name: wrapped(name),
          order: wrapped(place + 1),
          sales: wrapped(sales),
          amount: money(amount),
          highlight: wrapped('isOwn' in store),
        })),
      },
    }),

  /** The latest month first. */
  'GET /activation/rqv/historical-commissions': ({ world: { state } }) =>
    data({
      historical_graph: {
        attributes: Array.from({ length: 12 }, (_, back) => {
          const { month, amount } = monthOf(state, back);
          const name = shortMonth.format(month).slice(0, 3);
          return { month: wrapped(isoDay(month).slice(0, 7), name), amount: money(amount) };
        }),
      },
    }),
} satisfies Area;
