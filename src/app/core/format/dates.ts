import dayjs from 'dayjs';
import 'dayjs/locale/es';

dayjs.locale('es');

/** The one date library of the app, in Spanish. */
export { dayjs };

/**
 * A configured date pattern in the library's tokens. Some documents write them in the notation of the input masks,
 * wholly in lower case, where "mm" would mean minutes.
 */
export function datePattern(pattern: string): string {
  return pattern === pattern.toLowerCase() ? pattern.toUpperCase() : pattern;
}

/** Without a pattern the library's own ISO 8601 text. */
export function formatDate(value: dayjs.ConfigType, pattern?: string): string {
  return dayjs(value).format(pattern && datePattern(pattern));
}
