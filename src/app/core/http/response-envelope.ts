import { HttpErrorResponse } from '@angular/common/http';

import { WrappedValue } from '../config/configuration-document';

export interface ResponseResult {
  /** What callers branch on, such as "SUCCESS" or "PIN_RESET". */
  status?: string;
  code?: string;
  result_message?: WrappedValue;
}

/** The body of every answer of the operator's API, failures included. */
export interface ResponseEnvelope<T = unknown> {
  response: T & { result?: ResponseResult };
}

export type ConfigAnswer<T> = ResponseEnvelope<{ config: T }>;
export type DataAnswer<T> = ResponseEnvelope<{ data: T }>;

/** Something in it has a value: a record of nulls, at whatever depth, says as little as none. */
export const hasValue = (content: unknown): boolean =>
  typeof content === 'object' ? Object.values(content ?? {}).some(hasValue) : content !== undefined && content !== '';

const responseOf = (answer: unknown) =>
  (answer as ResponseEnvelope<{ data?: unknown }> | null | undefined)?.response ?? {};

/** The proof that a question was answered: its answer is in the data, and a status alone says nothing of it. */
export const isAnswered = (answer: unknown): boolean => hasValue(responseOf(answer).data);

/** The proof that an answer gives unless more is asked of it: something in return, or the backend's word. */
export function isAccepted(answer: unknown): boolean {
  const { data, result } = responseOf(answer);
  return hasValue(data) || result?.status === 'SUCCESS';
}

/** Some refusals come with a status of success. */
export function refusalIn(answer: unknown): ResponseResult | undefined {
  const { data, result } = responseOf(answer);
  return !hasValue(data) && result?.status && result.status !== 'SUCCESS' ? result : undefined;
}

/** The proof where a list answers: an empty one does too, unless the backend refuses beside it. */
export function holdsList(answer: unknown): boolean {
  const { data } = responseOf(answer);
  return Array.isArray(data) && (data.length ? isAccepted(answer) : !refusalIn(answer));
}

/** The same where the backend may write null for an empty list: the caller reads `data ?? []`. */
export const holdsListOrNull = (answer: unknown): boolean =>
  holdsList(answer) || (responseOf(answer).data === null && !refusalIn(answer));

/** An answer came, but it proves nothing. Without a result nobody knows what the backend did. */
export class Unproven extends Error {
  constructor(readonly result?: ResponseResult) {
    super('The answer proves nothing');
  }
}

/** Such a call has told of its failure itself, unless it was asked not to. */
export const isFailedCall = (failure: unknown): boolean =>
  failure instanceof HttpErrorResponse || failure instanceof Unproven;

/** The result that a failed call carries, if the backend answered at all. */
export function resultOf(failure: unknown): ResponseResult | undefined {
  if (failure instanceof Unproven) return failure.result;
  return failure instanceof HttpErrorResponse ? failure.error?.response?.result : undefined;
}

const contentOf = (answer: unknown): unknown => {
  const { config, data } = (answer as Partial<ConfigAnswer<unknown> & DataAnswer<unknown>> | null)?.response ?? {};
  return config ?? data ?? null;
};
const isEmpty = (content: unknown) =>
  content === null || (typeof content === 'object' && !Object.keys(content as object).length);

/** A gateway may answer 200 with nothing in it: such an answer is a failed call. A list may well be empty. */
export function holdsContent(answer: unknown): boolean {
  const content = contentOf(answer);
  return Array.isArray(content) || !isEmpty(content);
}

/** An empty list is shown, but not remembered for weeks: a menu without entries would keep the retailer out. */
export const isWorthKeeping = (answer: unknown): boolean => !isEmpty(contentOf(answer));

/** Null in place of one of a document's lists: its screen shows the rest, and asks again the next time. */
export function lacksPart(answer: unknown): boolean {
  const { config } = (answer as Partial<ConfigAnswer<unknown>> | null)?.response ?? {};
  return Object.values(config ?? {}).includes(null);
}

/**
 * The backend writes null for what it doesn't have, lists included. Without these members, and without empty places in
 * lists, the defaults of every reader apply. Changes the answer itself: only for one that has just come.
 */
export function withoutNulls<T>(answer: T): T {
  if (Array.isArray(answer)) {
    answer.splice(0, answer.length, ...answer.filter((entry) => entry !== null).map(withoutNulls));
  } else if (answer && typeof answer === 'object') {
    const record = answer as Record<string, unknown>;
    for (const [name, member] of Object.entries(record)) {
      if (member === null) delete record[name];
      else withoutNulls(member);
    }
  }
  return answer;
}

export const UNEXPECTED_ERROR = 'Ocurrió un error inesperado';
