import { FormObject } from '@core/config/configuration-document';
import { TicketRow } from '@kit/result/result.component';

/** A row whose title and switch are configured. */
export interface SummaryRow {
  object?: FormObject;
  value?: string;
  /** The figure that matters. */
  isMoney?: boolean;
}

export const shownRows = (rows: readonly SummaryRow[]): TicketRow[] =>
  rows.flatMap(({ object, value, isMoney }) =>
    object?.show && value ? [{ label: object.label, value, isMoney }] : [],
  );

/** An amount behind its currency, as the backend writes both; nothing without an amount. */
export const priceText = (currency: string | undefined, amount: string | undefined): string =>
  amount ? (currency ?? '') + amount : '';
