/*
 * Checks which answers prove a list, with and without null standing for an empty one.
 */
import { holdsList, holdsListOrNull } from './response-envelope';

const result = { status: 'ERROR' };

// An entry with a value outweighs the error status beside it, but an empty list doesn't. `[null]`
// has a length yet no value, so it would need a status of SUCCESS.
it.each([
  [true, 'an empty list', { data: [] }],
  [true, 'a list, whatever stands beside it', { data: [{ status: { name: 'error' } }], result }],
  [false, 'a refusal beside an empty list', { data: [], result }],
  [false, 'a refusal beside a record', { data: {}, result }],
  [false, 'a list of nothing', { data: [null] }],
  [false, 'no list', { result: { status: 'SUCCESS' } }],
  [false, 'no answer', undefined],
])('where a list is to answer, it is %s for %s', (isProof, _, response) => {
  // The last row passes undefined itself, not an envelope around it.
  expect(holdsList(response && { response })).toBe(isProof);
});

// Null counts only when written out: a missing `data` is undefined and proves nothing, even beside
// SUCCESS.
it.each([
  [true, 'null', { data: null }],
  [true, 'an empty list', { data: [] }],
  [false, 'a refusal beside null', { data: null, result }],
  [false, 'a record', { data: {} }],
  [false, 'nothing', { result: { status: 'SUCCESS' } }],
])('where an empty list may be null, it is %s for %s', (isProof, _, response) => {
  expect(holdsListOrNull({ response })).toBe(isProof);
});
