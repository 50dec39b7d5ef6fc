/*
 * Checks the two parts of the filter that hold rules of their own: the limits of the range of
 * days, and the ticks of the options.
 */
import { DateRange } from './date-range';
import { OptionTicks } from './option-ticks';

describe('the range of days', () => {
  it('begins as long as it may be, and allows no later day than today', () => {
    // Limits may be text or numbers, and count both ends: 7 days up to 5 March begin on 27
    // February, 30 days on 4 February.
    const range = new DateRange({ max_range_allowed_days: '7', max_date_allowed_days: 30 }, '2026-03-05');
    expect([range.startDate, range.endDate, range.minDate]).toEqual(['2026-02-27', '2026-03-05', '2026-02-04']);
    range.changeStartDate('2026-02-10');
    expect([range.endDate, range.maxDateEnd]).toEqual([undefined, '2026-02-16']);
    // Seven days from 2 March would end on 8 March, so today is the limit instead.
    range.changeStartDate('2026-03-02');
    expect(range.maxDateEnd).toBe('2026-03-05');
  });
});

it('lets "all" and the single options exclude each other, and tells when nothing is left', () => {
  const ticks = new OptionTicks(['all', 'a', 'b'].map((value) => ({ value, default: value === 'all' })));
  const [all, a, b] = ticks.options;
  const values = () => ticks.checked.map(({ value }) => value);
  ticks.toggle(a);
  ticks.toggle(b);
  expect(values()).toEqual(['a', 'b']);
  ticks.toggle(all);
  expect(values()).toEqual(['all']);
  // Unticking "all" puts nothing in its place, which is what makes the filter invalid.
  ticks.toggle(all);
  expect(ticks.isEmptied).toBe(true);
  ticks.toggle(b);
  expect([values(), ticks.isEmptied]).toEqual([['b'], false]);
});
