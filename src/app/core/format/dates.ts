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
/** How a day is written wherever no document says otherwise. */
export const DAY = 'DD/MM/YYYY';
/** How a moment is written wherever no document says otherwise. */
export const DATE_AND_TIME = 'DD/MM/YYYY - hh:mm A';

/**
 * A configured date pattern in the library's tokens. Some documents write them in the notation of the input masks,
 * "dd/mm/yyyy" or "dd/MM/yyyy", where the library would read minutes and weekdays.
 */
export function datePattern(pattern: string | null | undefined): string {
  const text = pattern ?? '';
  const isOfMask = text === text.toLowerCase() || /^[dM\W]*yy[dMy\W]*$/.test(text);
  return isOfMask ? text.toUpperCase() : text;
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

const DAY_FIRST = /^(\d\d?)([/.-])(\d\d?)\2(\d{4})(?!\d)/;
const MIDNIGHT = /[T ]00:00(:00(\.0+)?)?(Z|[+-]\d\d:?\d\d)?$/;

/** The date as the first of the patterns reads it that fits the whole text. */
export const dateIn = (text: string, ...patterns: (string | undefined)[]): Dayjs | undefined =>
  patterns
    .flatMap((pattern) => (pattern ? dayjs(text, datePattern(pattern), true) : []))
    .find((date) => date.isValid());

/** Reads a date written in the pattern, or else day first or in a way that the date library knows. */
export function readDate(text: string, pattern?: string | null): Dayjs {
  const written = dateIn(text, pattern || ISO_DATE, 'YYYYMMDD', 'DDMMYYYY');
  if (written) return written;
  const iso = text
    // The library would take 05/03 for the 3rd of May.
    .replace(DAY_FIRST, (_, day: string, __, month: string, year: string) =>
      [year, month.padStart(2, '0'), day.padStart(2, '0')].join('-'),
    )
    // A day may come with the midnight that it began at: in another zone that is the day before.
    .replace(MIDNIGHT, '');
  // The library would make the 3rd of March of a 31st of February, and guess at a year of two digits.
  const day = /^(\d{4}-\d\d-\d\d|\d\d?[/.-])/.exec(iso)?.[0];
  return dayjs(day && !dayjs(day, ISO_DATE, true).isValid() ? NaN : iso);
}

/** A date from outside in the given pattern; empty when there is no such day, or when a time of day would be lost. */
export function convertDate(text: string, from: string | undefined, to: string | undefined): string {
  const date = readDate(text, from);
  return date.isValid() && date.isSame(date.startOf('day')) ? formatDate(date, to) : '';
}

/** Today moved by a configured distance such as "18 years", into the past or the future. */
export function movedToday(distance: string, direction: 'past' | 'future'): Dayjs {
  const [amount, unit] = distance.split(' ');
  return dayjs().add((direction === 'past' ? -1 : 1) * Number(amount), unit as ManipulateType);
}
