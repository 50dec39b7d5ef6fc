/*
 * Runs `submitOrder` with a stubbed `setPaymentOrder` and checks how it sorts the endings: a
 * receipt with at least one key is done, a rejection that carries the backend's result has failed,
 * and the other cases stay unknown.
 */
import { HttpErrorResponse } from '@angular/common/http';

import { CashinPaymentData } from './cashin-records';
import { CashinService } from './cashin.service';
import { submitOrder } from './submit-order';

const envelope = { response: { result: { code: 'CARD_DECLINED' } } };
const answer = (status: number, error?: unknown) => Promise.reject(new HttpErrorResponse({ status, error }));
/**
 * The payment data names no method, so an empty receipt isn't accepted here as it would be for a
 * deposit.
 */
const submit = (setPaymentOrder: () => Promise<unknown>) =>
  submitOrder({ setPaymentOrder } as unknown as CashinService, {} as CashinPaymentData);

describe('how a submitted order ended', () => {
  it.each([
    ['accepted', () => Promise.resolve({ number_order: {} }), 'done'],
    ['an answer without a receipt', () => Promise.resolve({}), 'unknown'],
    ['refused by the backend', () => answer(422, envelope), 'failed'],
    ['no connection', () => answer(0), 'unknown'],
    ['a broken gateway', () => answer(502, '<html>'), 'unknown'],
    ['an answer that is none', () => Promise.reject(new TypeError()), 'unknown'],
  ])('%s', async (_, setPaymentOrder, outcome) => {
    expect(await submit(setPaymentOrder)).toMatchObject({ outcome });
  });
});
