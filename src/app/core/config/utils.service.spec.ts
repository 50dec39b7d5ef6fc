/*
 * Pins down the rules for version bounds, phone prefixes and sorting that screens rely on. The
 * expected values rest on the environment the tests run with: an app version above 2.9.9, the
 * prefix 505 and national numbers of eight digits.
 */
import { environment } from '../environment/environment';
import { FormObject } from './configuration-document';
import { sortByOrderAndCategory } from './ordering';
import { UtilsService } from './utils.service';

const utils = new UtilsService();

describe('filterFormObjects', () => {
  const bound = (key: string, value: string) => ({ characteristics: [{ key, value }] });

  // Undefined means that the object was dropped, false that it was kept but stays hidden.
  // Appending a digit to the app's own version makes its last number larger, which gives a bound
  // just out of reach.
  it.each<[string, FormObject, boolean | undefined]>([
    ['shown', { show: true }, true],
    ['hidden', { show: false }, undefined],
    ['hidden but optional', { show: false, optional: true }, false],
    ['hidden, bounded and within', { show: false, ...bound('min_version', '2.9.0') }, true],
    ['bounded above this version', { show: true, ...bound('min_version', `${environment.version}1`) }, undefined],
    ['bounded below this version', { show: true, ...bound('max_version', '2.9.9') }, undefined],
  ])('%s', (_name, object, shown) => {
    const document = { form_objects: [object] };
    // A deep copy, since a changed `show` inside an object would escape a comparison by reference.
    const before = structuredClone(document);
    expect(utils.filterFormObjects(document)?.[0]?.show).toBe(shown);
    expect(document, 'the cached document').toEqual(before);
  });
});

it.each([
  ['88451207', '50588451207', '88451207'],
  ['+50588451207', '50588451207', '88451207'],
  ['50588451207', '50588451207', '88451207'],
  // A national number that begins like the country's prefix.
  ['50512345', '50550512345', '50512345'],
])('adds the prefix to %s once, and takes it off', (given, long, short) => {
  expect(utils.formatPhoneNumberWithIndicative(given)).toBe(long);
  expect(utils.removeIndicativePhoneNumber(given)).toBe(short);
});

it('sorts by order, and within the same order by category', () => {
  const item = (order: string, category?: string) => ({
    parameters: [{ key: 'order', value: order }, ...(category ? [{ key: 'category', value: category }] : [])],
  });
  // "0" counts as order 1, so the last item ties with `b`; having no category, it stays behind it.
  const [late, b, a, zero] = [item('2', 'A'), item('1', 'b'), item('1', 'a'), item('0')];
  expect(sortByOrderAndCategory([late, b, a])).toEqual([a, b, late]);
  expect(sortByOrderAndCategory([late, b, zero])).toEqual([b, zero, late]);
});
