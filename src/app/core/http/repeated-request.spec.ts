/*
 * Checks when RepeatedRequest gives the same id again and when a new one, which rests on the last
 * request and the one before it.
 */
import { HttpErrorResponse } from '@angular/common/http';

import { RepeatedRequest } from './repeated-request';

it('knows a request again until another one comes between, or it is done', () => {
  const requests = new RepeatedRequest();
  const first = { pin: '1234', newPin: '4321' };
  // Five ids, four different: the equal copy shares the first one, while `first` gets a new one
  // after the changed PIN and again after forget.
  const ids = [first, { ...first }, { ...first, newPin: '5555' }, first].map((request) => requests.idOf(request));
  requests.forget();
  ids.push(requests.idOf(first));
  expect(ids[1]).toBe(ids[0]);
  expect(new Set(ids).size).toBe(4);
});

// A refusal puts the former request back as the last, so "1234" finds its old id. After a 504 the
// second may have been carried out, so "1243" stays the last.
it.each([
  ['refused', 400, true],
  ['left without an answer', 504, false],
])('after another one that was %s (%i) it knows the request before: %s', (_, status, isKnown) => {
  const requests = new RepeatedRequest();
  const id = requests.idOf({ pin: '1234' });
  requests.idOf({ pin: '1243' });
  requests.fail(new HttpErrorResponse({ status, error: { response: { result: { status: 'ERROR' } } } }));
  expect(requests.idOf({ pin: '1234' }) === id).toBe(isKnown);
});
