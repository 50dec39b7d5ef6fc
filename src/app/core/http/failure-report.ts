import { HttpErrorResponse } from '@angular/common/http';

import { resultOf } from './response-envelope';

/** Query values that say what was asked for, not for whom. All others are masked. */
const HARMLESS = new Set(['type', 'journey', 'channel', 'action', 'validation_type']);

/**
 * Hides the query values of every address in a text. They can be one-time codes, phone and identity numbers,
 * which must not reach outside analytics.
 */
export function maskQueryValues(text: string): string {
  return text.replace(/([?&])([^=&?\s"#\\]+)=([^&\s"#\\]*)/g, (all, mark: string, name: string) =>
    HARMLESS.has(name) ? all : `${mark}${name}=***`,
  );
}

export const withoutDigits = (text: string): string => text.replace(/\d/g, '');

/** The address's path with its query; the API base's own path belongs to it. */
export function pathOf(address: string): string {
  const url = new URL(address, globalThis.location?.origin ?? 'http://localhost');
  return url.pathname + url.search;
}

/** The properties of "Server Response Failed". */
export function describeFailure(address: string, failure: unknown, method: string): Record<string, unknown> {
  const path = maskQueryValues(pathOf(address));
  const answer = failure instanceof HttpErrorResponse ? failure : undefined;
  const response = answer?.error?.response;
  const status = answer?.status;
  return {
    endpoint: withoutDigits(path),
    error_message:
      resultOf(failure)?.result_message?.formattedValue ||
      maskQueryValues((failure as Error | undefined)?.message ?? ''),
    raw_response: response ?? maskQueryValues(JSON.stringify(failure) ?? ''),
    error_id: method === 'GET' ? status || '' : status,
    error_event: withoutDigits(path.replaceAll('/', '_')),
  };
}
