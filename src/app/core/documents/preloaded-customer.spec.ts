/*
 * Checks that mergeBackSide fills the front's gaps from the back, lets its flag settle a
 * conflicting identification, and leaves the front's entries unchanged.
 */
import { mergeBackSide } from './preloaded-customer';

it.each([
  [false, 'front'],
  [true, 'back'],
])('fills with the back what the front left empty; replacing the identification: %s', (replace, identification) => {
  const front = [
    { key: 'identification', value: 'front' },
    { key: 'names', value: '' },
  ];
  const back = [
    { key: 'identification', value: 'back' },
    { key: 'names', value: 'María' },
    { key: 'address', value: '' },
  ];
  expect(mergeBackSide(front, back, replace)).toEqual([
    { key: 'identification', value: identification },
    { key: 'names', value: 'María' },
    { key: 'address', value: '' },
  ]);
  // Entries are copied before they are filled, so the caller's empty name must survive the merge.
  expect(front[1].value).toBe('');
});
