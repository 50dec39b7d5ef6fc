/*
 * Turns the history's entries and period into text: the label of the days covered, and the total
 * with its currency. `amountOf` is the one way an entry becomes a number, so the total and the
 * chart of the historic component treat missing amounts alike.
 */
import { FormObject } from '@core/config/configuration-document';
import { ReportPeriod } from '@core/constants/constants';
import { Dayjs } from 'dayjs';
import { formatMoney, sumAmounts } from '@core/format/money';
import { fillFirst } from '@core/format/template';
import { HistoricSummaryEntry } from '../report';
import { HistoryGraphConfig } from '../reports.service';

/** How many days before today a period begins. */
const spans: Partial<Record<ReportPeriod, number>> = { [ReportPeriod.weekly]: 6, [ReportPeriod.monthly]: 29 };

/** "19 al 25 de diciembre", as the heading's masks write it. */
export function getDateLabel(heading: FormObject | undefined, period: ReportPeriod | undefined, end: Dayjs): string {
  // Undefined for a missing period and for one without a span, such as the daily one; both give an
  // empty label.
  const span = period && spans[period];
  if (!span) return '';
  const start = end.subtract(span, 'day');
  const mask = (key: string) => heading?.characteristics?.find((entry) => entry.key === key)?.value;
  const days = { DD2: end.format('DD'), DD1: start.format('DD') };
  const short = (date: Dayjs) => date.format('MMM').toUpperCase();
  // Comparing the names of the months is enough: 29 days at most lie between the two dates, so
  // they can't fall in the same month of different years.
  return start.format('MMM') === end.format('MMM')
    ? fillFirst(mask('mask_same_month'), { ...days, MMMM: start.format('MMMM').toLowerCase() })
    : fillFirst(mask('mask_different_month'), { ...days, MMM2: short(end), MMM1: short(start) });
}

/**
 * A missing amount is 0, but text that is no number becomes NaN, which `total` relies on to notice
 * it.
 */
export const amountOf = ({ amount }: HistoricSummaryEntry): number => Number(amount?.value ?? 0);

/** All amounts together; nothing when one of them can't be read, for half a total would be wrong. */
export function total(entries: readonly HistoricSummaryEntry[], formatting: HistoryGraphConfig['formatting']): string {
  const sum = sumAmounts(entries.map(amountOf));
  if (Number.isNaN(sum)) return '';
  const { displayCurrency, decimalsQuantity, decimalsSeparator, thousandSeparator } = formatting;
  const format = { decimals: decimalsQuantity, decimalSeparator: decimalsSeparator, thousandSeparator };
  // A missing currency leaves the bare number rather than the word "undefined".
  return `${displayCurrency ?? ''}${formatMoney(sum, format)}`;
}
