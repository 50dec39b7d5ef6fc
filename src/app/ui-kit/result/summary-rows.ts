import { FormObject } from '@core/config/configuration-document';
import { TicketRow } from '@kit/result/result.component';

/** A row whose title and switch are configured. */
export interface SummaryRow extends Omit<TicketRow, 'label'> {
  object?: FormObject;
}

export const shownRows = (rows: readonly SummaryRow[]): TicketRow[] =>
  rows.flatMap(({ object, value, ...row }) => (object?.show && value ? [{ label: object.label, value, ...row }] : []));

/** No rows unless the value is there. */
export const given = (value: unknown, row: TicketRow): TicketRow[] => (value ? [row] : []);

export const shown = (form: FormObject | undefined, value: unknown, row: TicketRow = {}): TicketRow[] =>
  form?.show && value ? [{ label: form.label, value: String(value), ...row }] : [];
