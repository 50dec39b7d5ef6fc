/*
 * Checks the search and the cutting of transaction lists against two small days with four
 * transactions in all. Results are compared as a day's name followed by its ids, so an expectation
 * shows both what is found and that days left empty are gone. One case sends a backend answer
 * through daysOf first; the others start from days already converted.
 */
import { ReportTransaction } from '../report-transaction';
import { TransactionDay, TransactionSearch, daysOf, firstOf, matchingDays } from './match-transactions';

/**
 * Without a phone the entry exists but its value is undefined, which the search for 'undefined'
 * relies on.
 */
const sale = (id: string, subtype: string, status: string, phone?: string): ReportTransaction => ({
  channel: { value: 'sales' },
  id: { formattedValue: id },
  subtype: { formattedValue: subtype },
  status: { formattedValue: status },
  additional_data: { formattedValue: { customer_msisdn: { value: phone } } },
});

const days: TransactionDay[] = [
  {
    name: 'lunes',
    hours: [
      { formattedValue: '9:00 AM', attributes: [sale('A1', 'Recarga', 'Exitosa', '88887777')] },
      {
        formattedValue: '8:00 AM',
        attributes: [sale('A2', ' paquete ', 'FALLIDA', '+50581234567'), sale('A3', 'Otro', '')],
      },
    ],
  },
  { name: 'domingo', hours: [{ formattedValue: '5:00 PM', attributes: [sale('B1', 'Recarga', 'Pendiente')] }] },
];

/**
 * Flattens the hours: the order of the ids is compared, but not the hour each stands under.
 */
const ids = (found: TransactionDay[]) =>
  found.map(({ name, hours }) => [
    name,
    ...hours.flatMap((hour) => hour.attributes!.map((one) => one.id?.formattedValue)),
  ]);
const options = (...values: string[]) => values.map((value) => ({ value }));
const all = options('all');

describe('transactions that are looked for', () => {
  it.each<[string, TransactionSearch, string[][]]>([
    [
      'all of them',
      { typesSelected: all, statusSelected: all },
      [
        ['lunes', 'A1', 'A2', 'A3'],
        ['domingo', 'B1'],
      ],
    ],
    ['a kind, however it is written', { typesSelected: options('PAQUETE'), statusSelected: all }, [['lunes', 'A2']]],
    [
      'two states',
      { typesSelected: all, statusSelected: options('fallida', 'pendiente') },
      [
        ['lunes', 'A2'],
        ['domingo', 'B1'],
      ],
    ],
    ['no kind at all', { typesSelected: [], statusSelected: all }, []],
    ['a part of an id', { typesSelected: all, statusSelected: all, search: 'a' }, [['lunes', 'A1', 'A2', 'A3']]],
    ['a part of a number', { typesSelected: all, statusSelected: all, search: '7777' }, [['lunes', 'A1']]],
    [
      'a number as its card writes it',
      { typesSelected: all, statusSelected: all, search: '8888-77' },
      [['lunes', 'A1']],
    ],
    ['a number behind its prefix', { search: '+505 8888 7777' }, [['lunes', 'A1']]],
    ['a number stored behind its prefix', { search: '8123-4567' }, [['lunes', 'A2']]],
    ['a text among what is pending', { search: 'b1' }, [['domingo', 'B1']]],
    ['what nobody has', { search: 'undefined' }, []],
  ])('finds %s', (_, search, found) => expect(ids(matchingDays(days, search))).toEqual(found));

  // 'lottery' is no known channel, so daysOf drops A2. The group without hour_range becomes an
  // hour without attributes, which matchingDays removes.
  it('leaves out what no card shows', () => {
    const hour_range = { attributes: [sale('A1', '', ''), { ...sale('A2', '', ''), channel: { value: 'lottery' } }] };
    const transactions = { attributes: [{ date_range: { attributes: [{ hour_range }, {}] } }] };
    expect(ids(matchingDays(daysOf({ transactions }), {}))).toEqual([[undefined, 'A1']]);
  });

  // With 2, 'lunes' is too large and is cut: A1 from its first hour, A2 from its second. With 9
  // both days fit whole.
  it('shows the first ones', () => {
    expect(ids(firstOf(days, 2))).toEqual([['lunes', 'A1', 'A2']]);
    expect(ids(firstOf(days, 9))).toEqual(ids(days));
  });
});
