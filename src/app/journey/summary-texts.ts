import { FormObject, KeyValue } from '@core/config/configuration-document';
import { DATE_AND_TIME, DAY, dateIn, formatDate, readDate } from '@core/format/dates';
import { formatMask } from '@core/format/masks';

/** How confirmations and results show what they must not spell out, or not as it was typed. */

const characteristicOf = (object: FormObject | undefined, key: string) =>
  object?.characteristics?.find((entry: KeyValue) => entry.key === key)?.value;

/** A document number: with an alias as a grouped figure, else in its pattern. */
export function identificationText(object: FormObject | undefined, text: string | undefined): string {
  const alias = characteristicOf(object, 'alias');
  return formatMask(text, alias ? { mask: alias, groupSeparator: '.' } : characteristicOf(object, 'mask'));
}

/** Any number that has a pattern: a phone, an IMEI. */
export function maskedText(object: FormObject | undefined, text: string | number | undefined): string {
  return formatMask(text, characteristicOf(object, 'mask'));
}

/** The customer's phone on tickets: a missing digit leaves its place open, for all to see. */
export function phoneText(object: FormObject | undefined, text: string | undefined): string {
  return formatMask(text, { mask: characteristicOf(object, 'mask') ?? '', placeholder: '_' });
}

/** The first letters of a name, and the configured sign in place of the rest. */
export function hiddenName(object: FormObject | undefined, ...names: (string | undefined)[]): string {
  const shown = Math.max(0, Number(characteristicOf(object, 'hidden_letters_show')) || 0);
  const text = names.map((name) => name ?? '').join(' ');
  if (!text.trim()) return '';
  return text.slice(0, shown) + (characteristicOf(object, 'hidden_charset') ?? '');
}

/** `written` is the text's own format, where that is known. What can't be read as a date is shown as it is. */
export function dateText(object: FormObject | undefined, text: string | undefined, written?: string): string {
  if (!text) return '';
  const pattern = characteristicOf(object, 'date');
  const date = dateIn(text, written) ?? readDate(text, pattern);
  if (!date.isValid()) return text;
  return formatDate(date, pattern || (date.isSame(date.startOf('day')) ? DAY : DATE_AND_TIME));
}

export interface DocumentTypeOption {
  value?: string;
  name?: string;
}

export interface NationalityOption extends DocumentTypeOption {
  identification_type?: DocumentTypeOption[];
}

export interface CustomerOptions {
  select_nationality_types?: NationalityOption[];
  select_document_types?: DocumentTypeOption[];
}

export const nationalityName = (options: CustomerOptions | undefined, nationality: string | undefined): string =>
  options?.select_nationality_types?.find(({ value }) => value === nationality)?.name ?? '';

/** Each nationality has document types of its own; without one the general list counts. */
export function documentTypeName(
  options: CustomerOptions | undefined,
  nationality: string | undefined,
  type: string | undefined,
): string {
  const types = nationality
    ? options?.select_nationality_types?.find(({ value }) => value === nationality)?.identification_type
    : options?.select_document_types;
  return types?.find(({ value }) => value === type)?.name ?? '';
}
