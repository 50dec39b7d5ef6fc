/*
 * Checks with fake timers when IdleService reports an unused app, and that one watch reports once.
 */
import { TestBed } from '@angular/core/testing';

import { IdleService } from './idle.service';

describe('IdleService', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it.each([
    { event: 'pointerdown', countsAsUse: true },
    { event: 'keydown', countsAsUse: true },
    // A carousel that moves by itself.
    { event: 'scroll', countsAsUse: false },
  ])('counts "$event" as use: $countsAsUse', ({ event, countsAsUse }) => {
    // The limit is 60 s. Use at 50 s moves the end to 110 s: no call by 70 s, one by 130 s. A
    // scroll leaves the end at 60 s.
    const onIdle = vi.fn();
    TestBed.inject(IdleService).watch(60, onIdle);
    vi.advanceTimersByTime(50_000);
    document.body.dispatchEvent(new Event(event));
    vi.advanceTimersByTime(20_000);
    expect(onIdle).toHaveBeenCalledTimes(countsAsUse ? 0 : 1);
    vi.advanceTimersByTime(60_000);
    expect(onIdle).toHaveBeenCalledTimes(1);
  });

  it('still finds the time over when the clock was set back', () => {
    const onIdle = vi.fn();
    TestBed.inject(IdleService).watch(60, onIdle);
    // At the first check the clock reads 3,540 s before the start; counting anew from there ends
    // at 120 s.
    vi.setSystemTime(Date.now() - 3_600_000);
    vi.advanceTimersByTime(120_000);
    expect(onIdle).toHaveBeenCalledTimes(1);
  });
});
