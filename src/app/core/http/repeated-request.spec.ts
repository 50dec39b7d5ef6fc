import { RepeatedRequest } from './repeated-request';

it('knows a request again until another one comes between, or it is done', () => {
  const requests = new RepeatedRequest();
  const first = { pin: '1234', newPin: '4321' };
  const ids = [first, { ...first }, { ...first, newPin: '5555' }, first].map((request) => requests.idOf(request));
  requests.forget();
  ids.push(requests.idOf(first));
  expect(ids[1]).toBe(ids[0]);
  expect(new Set(ids).size).toBe(4);
});
