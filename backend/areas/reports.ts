/*
 * Answers the report screens from the transactions in the world's state. Each route checks its
 * dates first, then cuts the list with between and lets soldIn, activatedIn, byDay and byHour add
 * up or group what is left. Days travel as yyyy-mm-dd text and are calculated and named in UTC, so
 * the server's own time zone cannot move them. Nothing here changes the state.
 */
import { data, formatMoney, money, refuse, wrapped, type Area, type Json } from '../answers';
import type { Sale } from '../sales';
import { activatedIn, between, byDay, byHour, soldIn, transactionsOf } from '../transactions';

const daily = 'module_report_daily';
const historic = 'module_report_historic';

const period = (id: number, name: string, icon: string, view: string, more: Json) => ({
  period_id: wrapped(id),
  short_name: wrapped(name),
  icon: wrapped({ url: `assets/icons/${icon}.svg` }),
  menus_type: wrapped(view),
  characteristics: wrapped(more, more),
});

/**
 * Today and yesterday share id 1 and differ only in how many days to subtract. Ids 2 and 3 are the
 * ones that the summary route accepts.
 */
const periods = [
  period(1, 'Hoy', 'calendar', daily, { subtract: 0 }),
  period(1, 'Ayer', 'history', daily, { subtract: 1 }),
  period(2, 'Últimos 7 días', 'chart', historic, { best_sale_message_description: 'Tu mejor día' }),
  period(3, 'Últimos 30 días', 'chart', historic, { best_sale_message_description: 'Tu mejor semana' }),
];

/**
 * The pattern alone would let 2024-13-01 through; Date.parse turns that into NaN. A null fails the
 * pattern first, so the parse only sees text.
 */
const isDay = (text: string | null): text is string =>
  /^\d{4}-\d\d-\d\d$/.test(text ?? '') && !isNaN(Date.parse(text!));

/** The day so many days before. */
const daysBefore = (date: string, days: number) =>
  new Date(Date.parse(date) - days * 86_400_000).toISOString().slice(0, 10);

const figures = (type: string, { quantity, amount }: { quantity: number; amount: number }) => ({
  transaction_type: {
    value: type,
    attributes: [{ quantity: wrapped(quantity, quantity), currency: wrapped('NIO', 'C$'), amount: money(amount) }],
  },
});

const report: Area[string] = ({ world: { state }, query }) => {
  const date = query.get('date');
  if (!isDay(date)) return refuse(400, { message: 'Elige el día del reporte' });
  const sales = between(transactionsOf(state), date);
  return data({
    summary: { attributes: [figures('activation', activatedIn(sales)), figures('sales', soldIn(sales))] },
    details: { attributes: byHour(state, sales).map((group) => ({ date_range: group })) },
  });
};

/**
 * The format is made once per style and reused. UTC has to match the parsing of the date, or a
 * zone west of it would show the day before. The replace drops the first full stop, such as the
 * one after a short month.
 */
const named = (options: Intl.DateTimeFormatOptions) => {
  const format = new Intl.DateTimeFormat('es-NI', { timeZone: 'UTC', ...options });
  return (date: string) => format.format(Date.parse(date)).replace('.', '');
};
const weekday = named({ weekday: 'long', day: 'numeric' });
const shortWeekday = named({ weekday: 'short' });
const dayAndMonth = named({ day: 'numeric', month: 'short' });
const dayOnly = named({ day: 'numeric' });

/**
 * Both ends count. When they are the same day the entry is named by its weekday, otherwise by the
 * range, such as 4-10 in the short form.
 */
function summaryEntry(sales: Sale[], first: string, last: string) {
  const { quantity, amount } = soldIn(between(sales, first, last));
  const isOne = first === last;
  return {
    number_description: wrapped(last, isOne ? weekday(last) : `${dayAndMonth(first)} – ${dayAndMonth(last)}`),
    number_description_short: wrapped(isOne ? shortWeekday(last) : `${dayOnly(first)}-${dayOnly(last)}`),
    quantity_description: wrapped(quantity, quantity === 1 ? '1 venta' : `${quantity} ventas`),
    amount_description: wrapped('Total'),
    amount: wrapped(amount, formatMoney(amount)),
  };
}

export default {
  'GET /report-period': () => data(periods),

  'GET /sales/report': report,
  'GET /sales/report/detail': report,

  /** Newest first: seven days, or thirty in weeks. */
  'GET /sales/report/summary': ({ world, query }) => {
    const date = query.get('date');
    const id = query.get('period');
    if (!isDay(date) || (id !== '2' && id !== '3')) return refuse(400, { message: 'Elige el período del reporte' });
    // The number of days covered and the days per entry.
    const [days, step] = id === '2' ? [7, 1] : [30, 7];
    const sales = transactionsOf(world.state);
    // The whole span is added up first: without a single sale the answer is an empty list, not a
    // row of entries with zero.
    if (!soldIn(between(sales, daysBefore(date, days - 1), date)).quantity) return data([]);
    const entries = [];
    for (let back = 0; back < days; back += step) {
      // The last step is cut at the end of the span. For period 3, back runs 0, 7, 14, 21, 28: the
      // first entry covers 6 to 0 days before the date, and the fifth only 29 to 28. For period 2,
      // first equals back, so each entry is one day.
      const first = Math.min(back + step, days) - 1;
      entries.push(summaryEntry(sales, daysBefore(date, first), daysBefore(date, back)));
    }
    return data(entries);
  },

  /** Of the days asked for; without them, what is still pending. */
  'GET /reports/filtered-transactions': ({ world: { state }, query }) => {
    const [first, last] = [query.get('start_date'), query.get('end_date')];
    const all = transactionsOf(state);
    // Counted over all transactions, so the number sent stays the same whichever days are asked
    // for.
    const pending = all.filter(({ status }) => status === 'pending');
    // One date without the other is refused, as is a reversed range. Text in the form yyyy-mm-dd
    // sorts like the dates, so comparing the strings is enough.
    if ((first || last) && !(isDay(first) && isDay(last) && first <= last)) {
      return refuse(400, { message: 'Elige las fechas de las transacciones' });
    }
    const asked = isDay(first) && isDay(last) ? between(all, first, last) : pending;
    return data({
      number_pending_transactions: wrapped(pending.length),
      transactions: {
        attributes: byDay(asked).map(([day, list]) => ({
          date_range: {
            formattedValue: day,
            attributes: byHour(state, list).map((group) => ({ hour_range: group })),
          },
        })),
      },
    });
  },
} satisfies Area;
