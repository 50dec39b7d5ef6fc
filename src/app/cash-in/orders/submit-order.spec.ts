import { HttpErrorResponse } from '@angular/common/http';

import { CashinPaymentData } from './cashin-records';
import { CashinService } from './cashin.service';
import { submitOrder } from './submit-order';

const envelope = { response: { result: { code: 'CARD_DECLINED' } } };
const answer = (status: number, error?: unknown) => Promise.reject(new HttpErrorResponse({ status, error }));
const submit = (setPaymentOrder: () => Promise<unknown>) =>
  submitOrder({ setPaymentOrder } as unknown as CashinService, {} as CashinPaymentData);

describe('how a submitted order ended', () => {
  afterEach(() => vi.useRealTimers());

  it.each([
    ['accepted', () => Promise.resolve({}), 'done'],
    ['refused by the backend', () => answer(422, envelope), 'failed'],
    ['refused before it got there', () => answer(413, 'Too large'), 'failed'],
    ['no connection', () => answer(0), 'unknown'],
    ['a broken gateway', () => answer(502, '<html>'), 'unknown'],
    ['a gateway that gave up waiting', () => answer(504, envelope), 'unknown'],
    ['an answer that is none', () => Promise.reject(new TypeError()), 'unknown'],
  ])('%s', async (_, setPaymentOrder, outcome) => {
    expect(await submit(setPaymentOrder)).toMatchObject({ outcome });
  });

  it('nobody waits longer than a minute', async () => {
    vi.useFakeTimers();
    const ending = submit(() => new Promise(() => undefined));
    await vi.advanceTimersByTimeAsync(60000);
    expect(await ending).toMatchObject({ outcome: 'unknown' });
  });
});
