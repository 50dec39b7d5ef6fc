import dayjs, { Dayjs, ManipulateType } from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat';
import 'dayjs/locale/es';

dayjs.extend(customParseFormat);
dayjs.locale('es');

/** The one date library of the app, in Spanish. */
export { dayjs };

export const ISO_DATE = 'YYYY-MM-DD';

/**
 * A configured date pattern in the library's tokens. Some documents write them in the notation of the input masks,
 * wholly in lower case, where the library would read "mm" as minutes.
 */
export function datePattern(pattern: string | null | undefined): string {
  const text = pattern ?? '';
  return text === text.toLowerCase() ? text.toUpperCase() : text;
}

/** Without a pattern the library's own ISO 8601 text. */
export function formatDate(value: dayjs.ConfigType, pattern?: string | null): string {
  return dayjs(value).format(datePattern(pattern));
}

/** Reads a date written in the pattern, or else in a way that the date library knows. */
export function readDate(text: string, pattern?: string | null): Dayjs {
  const written = pattern ? dayjs(text, datePattern(pattern), true) : undefined;
  return written?.isValid() ? written : dayjs(text);
}

/** Today moved by a configured distance such as "18 years", into the past or the future. */
export function movedToday(distance: string, direction: 'past' | 'future'): Dayjs {
  const [amount, unit] = distance.split(' ');
  return dayjs().add((direction === 'past' ? -1 : 1) * Number(amount), unit as ManipulateType);
}
