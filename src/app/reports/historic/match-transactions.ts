import { searchable } from '@core/format/phone';
import { HourGroup } from '../cards/hour-rows.component';
import { ReportTransaction, channelOf } from '../report-transaction';
import { FilterOption, FilteredTransactionsData, ReportFilter } from './filtered-transactions.service';

/** The transactions of a day, hour by hour. */
export interface TransactionDay {
  name?: string;
  hours: HourGroup[];
}

/** What is pending is searched without a choice of kinds and states. */
export type TransactionSearch = Partial<Pick<ReportFilter, 'search' | 'typesSelected' | 'statusSelected'>>;

/** Without what no card shows: a dozen of it would fill the first screen with nothing, and nobody scrolls on. */
export function daysOf({ transactions }: FilteredTransactionsData): TransactionDay[] {
  return (transactions?.attributes ?? []).map(({ date_range }) => ({
    name: date_range?.formattedValue,
    hours: (date_range?.attributes ?? []).map(({ hour_range }) => ({
      ...hour_range,
      attributes: hour_range?.attributes?.filter((item) => channelOf(item)),
    })),
  }));
}

/** The days with what is wanted of them. Those given stay as they are. */
export function matchingDays(days: readonly TransactionDay[], search: TransactionSearch): TransactionDay[] {
  const isType = chosen(search.typesSelected);
  const isStatus = chosen(search.statusSelected);
  const text = searchable(search.search);
  return reduced(days, (items) =>
    items.filter(
      (item) =>
        // The kinds to choose from are the backend's subtypes.
        isType(item.subtype?.formattedValue) && isStatus(item.status?.formattedValue) && holds(item, text),
    ),
  );
}

/** The first so many transactions. A day that is whole stays the same object, and what shows it needn't look again. */
export function firstOf(days: readonly TransactionDay[], count: number): TransactionDay[] {
  const first: TransactionDay[] = [];
  for (const day of days) {
    if (count <= 0) break;
    const size = day.hours.reduce((sum, { attributes }) => sum + (attributes?.length ?? 0), 0);
    let left = count;
    const upTo = (items: readonly ReportTransaction[]) => {
      const some = items.slice(0, left);
      left -= some.length;
      return some;
    };
    first.push(...(size > count ? reduced([day], upTo) : [day]));
    count -= size;
  }
  return first;
}

function reduced(
  days: readonly TransactionDay[],
  reduce: (items: readonly ReportTransaction[]) => ReportTransaction[],
): TransactionDay[] {
  return days
    .map(({ name, hours }) => ({
      name,
      hours: hours
        .map((hour) => ({ ...hour, attributes: reduce(hour.attributes ?? []) }))
        .filter(({ attributes }) => attributes.length),
    }))
    .filter(({ hours }) => hours.length);
}

const plain = (text = '') => text.trim().toLowerCase();

function chosen(options: FilterOption[] | undefined): (name?: string) => boolean {
  if (!options) return () => true;
  const values = new Set(options.map(({ value }) => plain(value)));
  return (name) => values.has('all') || values.has(plain(name));
}

function holds({ id, additional_data }: ReportTransaction, text: string): boolean {
  if (!text) return true;
  const number = additional_data?.formattedValue?.customer_msisdn?.value;
  return [number, id?.formattedValue].some((value) => searchable(value).includes(text));
}
