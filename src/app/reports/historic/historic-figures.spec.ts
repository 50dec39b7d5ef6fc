/*
 * Checks the texts above the history: the label of its days and the total of its amounts.
 */
import { ReportPeriod } from '@core/constants/constants';
import { dayjs } from '@core/format/dates';
import { getDateLabel, total } from './historic-figures';

const heading = {
  characteristics: [
    { key: 'mask_same_month', value: 'DD1 al DD2 de MMMM' },
    { key: 'mask_different_month', value: 'DD1 MMM1 - DD2 MMM2' },
  ],
};

// A week reaches back 6 days and a month 29, as today counts too: 20 March gives 14 March, 5
// January gives 7 December. A single day has no span, hence no label.
it.each([
  ['2026-03-20', ReportPeriod.weekly, '14 al 20 de marzo'],
  ['2026-03-03', ReportPeriod.weekly, '25 FEB - 03 MAR'],
  ['2026-03-30', ReportPeriod.monthly, '01 al 30 de marzo'],
  ['2026-01-05', ReportPeriod.monthly, '07 DIC - 05 ENE'],
  ['2026-03-20', ReportPeriod.daily, ''],
])('names the days up to %s', (today, period, label) =>
  expect(getDateLabel(heading, period, dayjs(today))).toBe(label),
);

it('adds amounts, also written as text, and rounds to the configured decimals', () => {
  const formatting = { displayCurrency: 'C$', thousandSeparator: ',', decimalsQuantity: '2', decimalsSeparator: '.' };
  const entries = (...amounts: (number | string)[]) => amounts.map((value) => ({ amount: { value } }));
  // The sum is 1000.306, which two decimals round to 1,000.31.
  expect(total(entries('1000.10', 0.2, 0.006), formatting)).toBe('C$1,000.31');
  expect(total(entries('5'), formatting)).toBe('C$5.00');
  // An entry without an amount counts as zero, while the unreadable "x" below empties the whole
  // total.
  expect(total([...entries(5), {}], formatting)).toBe('C$5.00');
  expect(total(entries(5, 'x'), formatting)).toBe('');
});
