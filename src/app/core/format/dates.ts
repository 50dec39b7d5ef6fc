import dayjs, { Dayjs, ManipulateType } from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat';
import timezone from 'dayjs/plugin/timezone';
import utc from 'dayjs/plugin/utc';
import 'dayjs/locale/es';

dayjs.extend(customParseFormat);
dayjs.extend(utc);
dayjs.extend(timezone);
dayjs.locale('es');

/** The one date library of the app, in Spanish. */
export { dayjs };

export const ISO_DATE = 'YYYY-MM-DD';
/** How a moment is written wherever no document says otherwise. */
export const DATE_AND_TIME = 'DD/MM/YYYY - hh:mm A';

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

/** The present moment on the clocks of a zone such as "America/Managua"; on the device's own without a known one. */
export function nowIn(timeZone: string | undefined): Dayjs {
  try {
    return timeZone ? dayjs().tz(timeZone) : dayjs();
  } catch {
    return dayjs();
  }
}

/** Reads a date written in the pattern, or else in a way that the date library knows. */
export function readDate(text: string, pattern?: string | null): Dayjs {
  const written = pattern ? dayjs(text, datePattern(pattern), true) : undefined;
  if (written?.isValid()) return written;
  // The library would make the 3rd of March of a 31st of February.
  const day = /^\d{4}-\d\d-\d\d/.exec(text)?.[0];
  return dayjs(day && !dayjs(day, ISO_DATE, true).isValid() ? NaN : text);
}

/** A date from outside in the given pattern; empty when there is no such day, or when a time of day would be lost. */
export function convertDate(text: string, from: string | undefined, to: string | undefined): string {
  const date = readDate(text.replace(/^(\d{4}-\d\d-\d\d)T00:00.*$/, '$1'), from);
  return date.isValid() && date.isSame(date.startOf('day')) ? formatDate(date, to) : '';
}

/** Today moved by a configured distance such as "18 years", into the past or the future. */
export function movedToday(distance: string, direction: 'past' | 'future'): Dayjs {
  const [amount, unit] = distance.split(' ');
  return dayjs().add((direction === 'past' ? -1 : 1) * Number(amount), unit as ManipulateType);
}
