/*
 * Checks when BalanceService asks the backend, when it reuses what it holds and when it must throw
 * an answer away. The service runs on a fake HTTP cache, a fixed configuration and an in-memory
 * storage, with fake timers so that tests can step over a time limit by a millisecond. Several
 * tests keep an answer pending, move money or clear the store meanwhile, and only then let it
 * arrive.
 */
import { TestBed } from '@angular/core/testing';

import { ViewTable, viewOf } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { HttpService } from '@core/http/http.service';
import { StorageService } from '@core/storage/storage.service';
import { BalanceService } from './balance.service';

describe('BalanceService', () => {
  let service: BalanceService;
  // Shared by all tests and emptied before each one, so that a move noted in one doesn't put the
  // next in doubt.
  const stored = new Map<string, string>();
  const storage = {
    epoch: 0,
    // Gives null for a missing key, which the service takes as 'no move noted'.
    get: async ({ key }: { key: string }) => ({ value: stored.get(key) ?? null }),
    set: async ({ key, value }: { key: string; value: string }) => void stored.set(key, value),
    remove: vi.fn(async ({ key }: { key: string }) => void stored.delete(key)),
  };
  const getCache = vi.fn();
  const answer = (value: number) => ({ response: { data: { balance: { value, formattedValue: String(value) } } } });

  beforeEach(async () => {
    vi.useFakeTimers();
    stored.clear();
    // Any request a test doesn't prepare gets 100, so other amounts show which answer was used.
    getCache.mockReset().mockResolvedValue(answer(100));
    // A cache time of 300 seconds and a refresh window of 10 seconds; the times in the tests
    // follow from these.
    const formatting = [
      { key: 'balance_cache_expiration_secs', value: '300' },
      { key: 'balance_refresh_min_secs', value: '10' },
    ];
    TestBed.configureTestingModule({
      providers: [
        { provide: HttpService, useValue: { getCache } },
        {
          provide: DocumentsService,
          useValue: { view: async (_: string, view: ViewTable) => viewOf({ formatting }, view) },
        },
        { provide: StorageService, useValue: storage },
      ],
    });
    service = TestBed.inject(BalanceService);
    // The service reads both times from its loaded configuration. Without this call they would
    // count as 0 and no refresh would be held back.
    await service.getConfig();
  });

  afterEach(() => vi.useRealTimers());

  it('asks the backend once in a refresh window, which counts from the answer', async () => {
    // The answer takes 8 seconds. The window therefore ends 18 seconds after the call, not 10.
    getCache.mockImplementationOnce(async () => {
      vi.advanceTimersByTime(8000);
      return answer(90);
    });
    await service.getBalance(true);
    // 17,999 ms after the call: still inside the window, though it would be over if it counted
    // from the request.
    vi.advanceTimersByTime(9999);
    expect((await service.getBalance(true)).data?.value).toBe(90);
    expect(getCache).toHaveBeenCalledTimes(1);
    // 18,001 ms after the call, just past the limit, so the next refresh goes through and gets the
    // default 100.
    vi.advanceTimersByTime(2);
    expect((await service.getBalance(true)).data?.value).toBe(100);
    expect(getCache).toHaveBeenLastCalledWith(
      expect.anything(),
      expect.objectContaining({ force: true, cacheTime: 300 }),
    );
  });

  it('never renews a held balance without being asked to, and lets a refresh through right after', async () => {
    await service.getBalance();
    await service.getBalance();
    expect(getCache).toHaveBeenCalledTimes(1);
    // The balance came without a refresh, so it has no limit date and the first refresh isn't held
    // back.
    await service.getBalance(true);
    expect(getCache).toHaveBeenCalledTimes(2);
  });

  it('holds nothing during a fetch and after a failed one, so that the next call asks again', async () => {
    await service.getBalance();
    getCache.mockRejectedValueOnce(new Error('offline'));
    const refresh = service.getBalance(true);
    // Holds before anything is awaited, because the service drops the old balance synchronously.
    expect(service.balance.data).toBeNull();
    await expect(refresh).rejects.toThrow('offline');
    expect(service.balance.data).toBeNull();
    expect((await service.getBalance()).data?.value).toBe(100);
  });

  it('asks anew after each sale, and holds no answer from before it', async () => {
    await service.getBalance(true);
    let answerLate = (_: object) => undefined as void;
    // The first request stays open until `answerLate` is called; the one made by `renewBalance`
    // gets 50.
    getCache.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve))).mockResolvedValueOnce(answer(50));
    // Steps past the 10-second window, or the next refresh would return the held balance without a
    // request.
    vi.advanceTimersByTime(20_000);
    const early = service.getBalance(true);
    await service.renewBalance();
    answerLate(answer(100));
    // The early call gives the 50 held since the sale, not the 100 it was answered with.
    expect((await early).data?.value).toBe(50);

    getCache.mockResolvedValueOnce(answer(20));
    await service.renewBalance();
    // No time has passed since the renewal, so 20 is held; another request would have given 100.
    expect((await service.getBalance(true)).data?.value).toBe(20);
  });

  it('leaves no stored balance behind when money is about to move, nor one that was on its way', async () => {
    // The storage object outlives each test, so calls counted earlier have to be dropped.
    storage.remove.mockClear();
    let answerLate = (_: object) => undefined as void;
    getCache.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)));
    const early = service.getBalance();
    expect(service.fetching).toBe(true);
    await service.expectMove();
    expect(storage.remove).toHaveBeenCalledTimes(1);
    answerLate(answer(100));
    expect((await early).data).toBeNull();
    expect(service.fetching).toBe(false);
    // The second removal comes from the late answer, which the HTTP cache may have stored after
    // the first one.
    expect(storage.remove).toHaveBeenCalledTimes(2);
  });

  it('keeps no balance for the next start until a sale has ended, or five minutes have passed', async () => {
    const isKept = async () => {
      // Dropping the held balance forces a request, whose options then tell whether its answer may
      // be kept.
      service.balance.data = null;
      await service.getBalance();
      const { force, cacheTime } = getCache.mock.lastCall![1] as { force: boolean; cacheTime: number };
      return !force && cacheTime > 0;
    };
    expect(await isKept()).toBe(true);
    await service.expectMove();
    // A noted move makes the request forced and gives it a cache time of 0.
    expect(await isKept()).toBe(false);
    await service.endMove();
    expect(await isKept()).toBe(true);
    await service.expectMove();
    // One millisecond past the five minutes in which a noted move counts as open.
    vi.advanceTimersByTime(300_001);
    expect(await isKept()).toBe(true);
  });

  it('forgets the balance when the store was cleared for another user, also one that is on its way', async () => {
    await service.getBalance();
    // A changed epoch is how the service notices that the storage was cleared; the next read of
    // `balance` then empties it.
    storage.epoch++;
    expect(service.balance.data).toBeNull();
    const late = service.getBalance();
    // Changes while the request is under way, so its answer belongs to the user before and is
    // dropped.
    storage.epoch++;
    expect((await late).data).toBeNull();
  });
});
