/*
 * Checks the order in which StoreOrdersService touches the balance around an order, with
 * BalanceService replaced by stubs. The stubs, the sent call and the report subscription write
 * into one shared list, so each test compares a whole sequence, not single calls. The first test
 * covers answers in time, the second one that comes after the order was given up.
 */
import { TestBed } from '@angular/core/testing';

import { isAccepted } from '@core/http/response-envelope';
import { ReportActionService } from '../report-action.service';
import { BalanceService } from './balance.service';
import { StoreOrdersService } from './store-orders.service';

describe('StoreOrdersService', () => {
  const steps: string[] = [];
  const step = (name: string) => async () => void steps.push(name);

  beforeEach(() => {
    // Emptied in place, because the stubs and send hold this same array.
    steps.length = 0;
    const useValue = { expectMove: step('drop'), endMove: step('settle'), renewBalance: step('renew') };
    TestBed.configureTestingModule({ providers: [{ provide: BalanceService, useValue }] });
  });

  const send = (answer: Promise<unknown>) =>
    TestBed.inject(StoreOrdersService).send(() => (steps.push('send'), answer as Promise<never>), isAccepted);

  // A balance that may still change is asked for by the next start as well.
  it.each([
    ['done', { response: { data: { id: 1 } } }, 'settle'],
    ['refused, perhaps because it is still under way', { response: { result: { status: 'IN_PROGRESS' } } }, 'renew'],
    ['unknown', {}, 'renew'],
  ])('drops the balance before an order that ends as %s, and asks for it once after', async (_, answer, end) => {
    await send(Promise.resolve(answer));
    expect(steps).toEqual(['drop', 'send', end]);
  });

  it('asks once more when the answer comes after all, and renews the reports', async () => {
    // Faked before sending, so that the wait in sendOnce runs on this clock and ends within the 60
    // seconds.
    vi.useFakeTimers();
    TestBed.inject(ReportActionService).refresh$.subscribe(() => steps.push('report'));
    let arrive!: (answer: object) => void;
    const sent = send(new Promise((resolve) => (arrive = resolve)));
    await vi.advanceTimersByTimeAsync(60_000);
    vi.useRealTimers();
    expect(await sent).toMatchObject({ outcome: 'unknown' });
    expect(steps).toEqual(['drop', 'send', 'renew']);
    // Even an empty answer counts here: its arrival alone triggers the second renewal.
    arrive({});
    await vi.waitFor(() => expect(steps).toEqual(['drop', 'send', 'renew', 'renew', 'report']));
  });
});
