/*
 * Pins the clock to UTC instants and checks `isOfficeOpen` against the built-in hours in Managua:
 * 14:00Z there is 08:00, the first open minute on a weekday.
 */
import { isOfficeOpen } from './office-hours';

describe('the hours in which deposits are checked', () => {
  afterEach(() => vi.useRealTimers());

  // 2026-12-22 is a Tuesday. Managua is six hours behind.
  it.each([
    ['Tuesday, before opening', '2026-12-22T13:59:00Z', false],
    ['Tuesday, opened', '2026-12-22T14:00:00Z', true],
    ['Tuesday, last minute', '2026-12-22T22:59:00Z', true],
    ['Tuesday, closed', '2026-12-22T23:00:00Z', false],
    ['Saturday, last minute', '2026-12-26T17:59:00Z', true],
    ['Saturday, closed', '2026-12-26T18:00:00Z', false],
    ['Sunday in Managua, Monday elsewhere', '2026-12-28T05:30:00Z', false],
    ['Sunday', '2026-12-27T16:00:00Z', false],
  ])('%s', (_, now, open) => {
    // The clock must be faked before the call, because `isOfficeOpen` reads the time itself.
    vi.useFakeTimers({ now: new Date(now) });
    expect(isOfficeOpen(undefined, 'America/Managua')).toBe(open);
  });
});
