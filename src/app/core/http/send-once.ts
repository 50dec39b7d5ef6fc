import { HttpErrorResponse } from '@angular/common/http';

import { inTime } from './no-answer';
import { ResponseResult, refusalIn, resultOf } from './response-envelope';

/** How an order ended. */
export type Sent<A> =
  | { outcome: 'done'; answer: A }
  /** The backend refused it: nothing happened, and it may be tried again. */
  | { outcome: 'failed'; error: unknown; result: ResponseResult }
  /** Nobody can tell, so the retailer looks into the transactions before trying again. */
  | { outcome: 'unknown'; error?: unknown };

/** A gateway gave up on the backend, whatever it wrote: the order may have been booked all the same. */
const GAVE_UP = [408, 502, 503, 504];

/** The backend's own refusal of a failed call: nothing has come of it. */
export function refusalOf(failure: unknown): ResponseResult | undefined {
  const gaveUp = failure instanceof HttpErrorResponse && GAVE_UP.includes(failure.status);
  return gaveUp ? undefined : resultOf(failure);
}

/**
 * Sends an order, waits a minute at most and says how it ended. Never rejects. It is done only with proof in the
 * answer, and failed only by the backend's own refusal.
 */
export async function sendOnce<A>(call: () => Promise<A>, isProof: (answer: A) => boolean): Promise<Sent<A>> {
  try {
    const answer = await inTime(call());
    if (isProof(answer)) return { outcome: 'done', answer };
    const refusal = refusalIn(answer);
    return refusal ? { outcome: 'failed', error: undefined, result: refusal } : { outcome: 'unknown' };
  } catch (error) {
    const result = refusalOf(error);
    return result ? { outcome: 'failed', error, result } : { outcome: 'unknown', error };
  }
}
