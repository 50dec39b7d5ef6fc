/*
 * Runs sendOnce with isAccepted over a table of answers and failures and compares the outcome of
 * each. The table holds functions, so an answer or a rejection comes into being when sendOnce
 * makes the call. A call that never settles is tried apart, on fake timers.
 */
import { HttpErrorResponse } from '@angular/common/http';

import { isAccepted } from './response-envelope';
import { sendOnce } from './send-once';

const refusal = { response: { result: { status: 'ERROR', result_message: { value: 'No' } } } };
/**
 * Keeps the ERROR result and puts data beside it: an empty list gives a response with both result
 * and data.
 */
const withData = (data: unknown) => ({ response: { ...refusal.response, data } });
/**
 * Rejecting inside the function matters: a promise rejected while the table is built would count
 * as unhandled.
 */
const fails = (status: number, error?: unknown) => () => Promise.reject(new HttpErrorResponse({ status, error }));
const answers = (answer: unknown) => async () => answer as never;

describe('how an order ended', () => {
  // The same refusal body ends differently by status: with 500 it is read and gives failed, while
  // 504 is in GAVE_UP, so refusalOf returns undefined and the outcome is unknown.
  it.each([
    ['a ticket', answers({ response: { data: { id: 1 } } }), 'done'],
    ['no more than success', answers({ response: { result: { status: 'SUCCESS' } } }), 'done'],
    ['a refusal that came as a success', answers(refusal), 'failed'],
    ['a refusal beside an empty record', answers(withData({})), 'failed'],
    ['a refusal beside an empty list', answers(withData([])), 'failed'],
    ['a refusal beside nulls', answers(withData({ id: null, line: { number: { value: null } } })), 'failed'],
    ['a ticket that says nothing of its status', answers({ response: { data: { id: { value: 0 } } } }), 'done'],
    ['a record of nulls without a status', answers({ response: { data: { id: null } } }), 'unknown'],
    ['an empty body', answers(null), 'unknown'],
    ['an answer that holds nothing', answers({}), 'unknown'],
    ['an envelope that holds nothing', answers({ response: {} }), 'unknown'],
    ['a refusal', fails(422, refusal), 'failed'],
    ["the backend's own message with a 500", fails(500, refusal), 'failed'],
    ['a gateway that gave up, in the format of the backend', fails(504, refusal), 'unknown'],
    ["a gateway's page", fails(500, '<html>'), 'unknown'],
    ['a lost connection', fails(0), 'unknown'],
    ['an error of our own', () => Promise.reject(new TypeError()), 'unknown'],
  ])('%s', async (_, call, outcome) => {
    expect(await sendOnce(call, isAccepted)).toMatchObject({ outcome });
  });

  it('is unknown after a minute without an answer', async () => {
    vi.useFakeTimers();
    // Called after the clock is faked, so that the minute is counted on it.
    const sent = sendOnce(() => new Promise<never>(() => undefined), isAccepted);
    await vi.advanceTimersByTimeAsync(60_000);
    vi.useRealTimers();
    expect(await sent).toMatchObject({ outcome: 'unknown' });
  });
});
