import { HttpErrorResponse } from '@angular/common/http';

import { resultOf } from './response-envelope';

/** How long a retailer waits for money to move before being told to look into the reports. */
const PATIENCE_MS = 60_000;

class TooLate extends Error {}

/** The answer, unless it takes too long. */
export function inTime<T>(answer: Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout>;
  const tooLate = new Promise<never>((_, reject) => (timer = setTimeout(() => reject(new TooLate()), PATIENCE_MS)));
  return Promise.race([answer, tooLate]).finally(() => clearTimeout(timer));
}

export const isTooLate = (failure: unknown): boolean => failure instanceof TooLate;

/** Nobody knows whether what was sent has been done. A gateway's own page is no answer of the backend either. */
export const isUnanswered = (failure: unknown): boolean =>
  failure instanceof TooLate || (failure instanceof HttpErrorResponse && !resultOf(failure));
