import { priceText } from '@kit/result/amounts';
import { DailyReport, DailySummaryEntry } from '../report';

/** What one of the day's two columns counts. */
export interface DayFigures {
  quantity: number;
  /** With its currency, as both are shown. */
  amount: string;
  /** To compute with. */
  value?: number;
}

/** Undefined for a report without figures; one that lacks either kind is broken. */
export function dayFigures({ summary }: DailyReport): Record<'sales' | 'activations', DayFigures> | undefined {
  const entries = summary?.attributes;
  return entries && { sales: figuresOf(entries, 'sales'), activations: figuresOf(entries, 'activation') };
}

function figuresOf(entries: DailySummaryEntry[], type: 'activation' | 'sales'): DayFigures {
  const cell = entries.find(({ transaction_type }) => transaction_type?.value === type)?.transaction_type
    ?.attributes?.[0];
  if (!cell) throw new Error(`The report has no figures for "${type}"`);
  return {
    quantity: Number(cell.quantity?.formattedValue ?? 0),
    amount: priceText(cell.currency?.formattedValue, cell.amount?.formattedValue),
    value: cell.amount?.value,
  };
}
