import { HttpErrorResponse } from '@angular/common/http';

import { inTime } from './no-answer';
import { ResponseEnvelope, ResponseResult, resultOf } from './response-envelope';

/** How an order ended. */
export type Sent<A> =
  | { outcome: 'done'; answer: A }
  /** The backend refused it: nothing happened, and it may be tried again. */
  | { outcome: 'failed'; error: unknown; result: ResponseResult }
  /** Nobody can tell, so the retailer looks into the transactions before trying again. */
  | { outcome: 'unknown'; error?: unknown };

/** A gateway gave up on the backend, whatever it wrote: the order may have been booked all the same. */
const GAVE_UP = [408, 502, 503, 504];

/** For orders whose answer has to hold no more than the backend's word. */
export function isAccepted(answer: ResponseEnvelope<{ data?: unknown }> | null | undefined): boolean {
  const { data, result } = answer?.response ?? {};
  return (data ?? null) !== null || result?.status === 'SUCCESS';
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
    const result = resultOf(error);
    const gaveUp = error instanceof HttpErrorResponse && GAVE_UP.includes(error.status);
    return result && !gaveUp ? { outcome: 'failed', error, result } : { outcome: 'unknown', error };
  }
}

/** Some refusals come with a status of success. */
function refusalIn(answer: unknown): ResponseResult | undefined {
  const { data, result } = (answer as ResponseEnvelope<{ data?: unknown }> | null)?.response ?? {};
  const isRefusal = (data ?? null) === null && !!result?.status && result.status !== 'SUCCESS';
  return isRefusal ? result : undefined;
}
