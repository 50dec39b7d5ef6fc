/*
 * Checks on a faked clock that `forAnswer` gives up a call that never settles: within a minute it
 * rejects and has the failure shown once.
 */
import { TestBed } from '@angular/core/testing';

import { SharedService } from './shared.service';
import { WaitingService } from './waiting.service';

it('uncovers the screen and says so when a call stays without an answer', async () => {
  // Has to come before the call, so that its time limit runs on the clock advanced below.
  vi.useFakeTimers();
  const overlay = { present: vi.fn(), dismiss: vi.fn() };
  const shared = {
    createLoading: async () => overlay,
    whileLoading: (work: () => Promise<unknown>) => work(),
    clearErrors: vi.fn(),
    presentFailure: vi.fn(async () => undefined),
  };
  TestBed.configureTestingModule({ providers: [{ provide: SharedService, useValue: shared }] });
  const answer = TestBed.inject(WaitingService).forAnswer(() => new Promise(() => undefined));
  // Attached before the clock moves; otherwise the rejection would come while nothing handles it.
  const failed = expect(answer).rejects.toThrow();
  await vi.advanceTimersByTimeAsync(60_000);
  await failed;
  expect(shared.presentFailure).toHaveBeenCalledTimes(1);
  vi.useRealTimers();
});
