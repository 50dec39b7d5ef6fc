/*
 * Runs HttpService against a testing backend, with a store in memory and mocks for toasts,
 * analytics and tabs. A cached read awaits the store before it sends anything, so those tests
 * start the call, await `settled`, flush the answer and only then await the result; a plain `get`
 * can be flushed at once. The first tests follow what is kept and for how long, the next ones what
 * a failure shows and reports, and the last what a generation header does to the store. Store and
 * mocks start afresh for each test.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { AnalyticsService } from '../analytics/analytics.service';
import { environment } from '../environment/environment';
import { SharedService } from '../feedback/shared.service';
import { Loading } from '../loading';
import { ConnectionScreen, Tabs } from '../ports/ports';
import { StorageService } from '../storage/storage.service';
import { cacheExpiryInterceptor } from './cache-expiry.interceptor';
import { HttpService } from './http.service';
import { MaintenanceModeService } from './maintenance-mode.service';

const { baseUrl } = environment.endpoints;
const address = `${baseUrl}/menu`;
/**
 * The key is the address without the base, and its leading slash is what clearCache goes by. An
 * entry lives 60 seconds.
 */
const cached = { key: '/menu', cacheTime: 60 };

/**
 * Replaces the four storage operations with a Map, which keeps insertion order; the generation
 * test compares its keys in that order.
 */
class MemoryStorage extends StorageService {
  readonly values = new Map<string, string>();
  override get = async ({ key }: { key: string }) => ({ value: this.values.get(key) ?? null });
  override set = async ({ key, value }: { key: string; value: string }) => void this.values.set(key, value);
  override remove = async ({ key }: { key: string }) => void this.values.delete(key);
  override keys = async () => ({ keys: [...this.values.keys()] });
}

/**
 * A timeout runs after the promise steps already queued, so by then a cached read has looked into
 * the store and sent its request. Without this wait expectOne would find none.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve));

describe('HttpService', () => {
  const track = vi.fn().mockResolvedValue(undefined);
  const presentToast = vi.fn().mockResolvedValue(undefined);
  const getConfigTabs = vi.fn().mockResolvedValue([]);
  let storage: MemoryStorage;
  let service: HttpService;
  let backend: HttpTestingController;

  beforeEach(() => {
    vi.clearAllMocks();
    storage = new MemoryStorage();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([cacheExpiryInterceptor])),
        provideHttpClientTesting(),
        { provide: StorageService, useValue: storage },
        { provide: AnalyticsService, useValue: { track, currentjourney: 'sales' } },
        { provide: SharedService, useValue: { presentToast } },
        { provide: Tabs, useValue: { getConfigTabs } },
        { provide: ConnectionScreen, useValue: { displaying: false } },
      ],
    });
    service = TestBed.inject(HttpService);
    backend = TestBed.inject(HttpTestingController);
  });

  // The real clock comes back first. A request that no test expected fails here, which is how a
  // read meant to come from the cache is caught asking the backend.
  afterEach(() => {
    vi.useRealTimers();
    backend.verify();
  });

  /** Reads the cached address; `answer` is the backend's, if it is to be asked. */
  async function read(answer?: string, force = false): Promise<unknown> {
    const result = service.getCache<{ data: string }>(address, { ...cached, force });
    await settled();
    if (answer) backend.expectOne(address).flush({ response: { data: answer } });
    return (await result).response.data;
  }

  it('asks the backend once, until the time is up or the caller insists', async () => {
    expect(await read('one')).toBe('one');
    expect(await read()).toBe('one');
    expect(await read('two', true)).toBe('two');
    // Only Date is faked, as `settled` needs a real setTimeout. The entry for "two" expires after
    // 60,000 ms, and the clock now stands 61,000 ms ahead.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 61_000 });
    expect(await read('three')).toBe('three');
  });

  // "one" is still current when the second load runs, so "two" can only arrive if that retry
  // passes over the cache. The first load fails before it reads anything.
  it('asks the backend anew for a retry, and reads null as nothing', async () => {
    expect(await read('one')).toBe('one');
    const work = vi.fn(() => read('two'));
    work.mockRejectedValueOnce(new Error('An unusable document'));
    const loading = new Loading(work);
    await loading.load();
    expect(await loading.load()).toBe('two');

    const answer = service.getCache<{ config: unknown }>(address, { ...cached, force: true });
    await settled();
    // The null for `actions` makes lacksPart true before withoutNulls removes it. The caller gets
    // the stripped document, but the store keeps "two".
    backend.expectOne(address).flush({ response: { config: { actions: null, texts: [null, { label: 'Vender' }] } } });
    expect((await answer).response.config).toEqual({ texts: [{ label: 'Vender' }] });
    // Kept, a document without its buttons would stay so for weeks.
    expect(await read()).toBe('two');
  });

  it.each([
    ['no body', null],
    ['no content', { response: { result: { status: 'SUCCESS' } } }],
    ['null for its list', { response: { config: null } }],
    ['an empty document', { response: { config: {} } }],
  ])('takes a 200 with %s for a failed call, and asks again the next time', async (_, body) => {
    const empty = service.getCache(address, cached);
    // The expectation is attached before the flush, so the rejection has a handler by the time it
    // happens.
    const outcome = expect(empty).rejects.toBeDefined();
    await settled();
    backend.expectOne(address).flush(body);
    await outcome;
    expect(presentToast).toHaveBeenCalledTimes(1);
    expect(await read('one')).toBe('one');

    // What an earlier version of the app has kept doesn't count either.
    storage.values.set('/menu', JSON.stringify({ date: Date.now() + 60_000, data: body }));
    // The date lies a minute ahead, so expiry can't reject this entry; isWorthKeeping does, as its
    // content is empty.
    expect(await read('two')).toBe('two');
  });

  // holdsContent accepts any array, while isWorthKeeping refuses an empty one. So both rounds
  // succeed and both need a request.
  it('takes an empty list as it is, and asks again the next time', async () => {
    for (const _ of [1, 2]) {
      const empty = service.getCache(address, cached);
      await settled();
      backend.expectOne(address).flush({ response: { config: [] } });
      expect((await empty).response).toEqual({ config: [] });
    }
  });

  it('shares a request that is under way, and keeps no answer from before the cache was dropped', async () => {
    const readers = [service.getCache(address, cached), service.getCache(address, cached)];
    await settled();
    // expectOne also proves that the two readers caused a single request.
    const request = backend.expectOne(address);
    // This raises the epoch while the request is out. The answer still reaches both readers, but
    // the epochs no longer match, so it isn't saved.
    await service.clearCache();
    request.flush({ response: { data: 'old' } });
    await Promise.all(readers);
    expect(storage.values.has('/menu')).toBe(false);
  });

  it('shows the backend’s message and reports the failure without codes and numbers', async () => {
    const call = service.get(`${baseUrl}/activation/customer/otp?customer_msisdn=88451207&customer_otpcode=4821`);
    const outcome = expect(call).rejects.toMatchObject({ status: 409 });
    backend
      .expectOne(() => true)
      .flush(
        { response: { result: { result_message: { formattedValue: 'Código vencido' } } } },
        { status: 409, statusText: 'Conflict' },
      );
    await outcome;
    expect(presentToast).toHaveBeenCalledWith(expect.objectContaining({ message: 'Código vencido', type: 'error' }));
    expect(track.mock.calls[0][0]).toBe('Server Response Failed');
    expect(JSON.stringify(track.mock.calls)).not.toMatch(/88451207|4821/);
  });

  // With no answer there is no response to report, so the failure's message and JSON are used
  // instead. Both contain the address, and masking has to cover them too.
  it('reports no number either when nothing answers', async () => {
    const call = service.get(`${address}?identification=0012509870003X`, { showToast: false });
    const outcome = expect(call).rejects.toBeDefined();
    backend.expectOne(() => true).error(new ProgressEvent('error'));
    await outcome;
    expect(presentToast).not.toHaveBeenCalled();
    expect(JSON.stringify(track.mock.calls)).not.toContain('0012509870003X');
  });

  // Generations have to be compared as numbers: as text, "99" and "news" would both sort after
  // "200" and drop the cache.
  it.each([
    ['200', 'kept'],
    ['100', 'kept'],
    ['99', 'kept'],
    ['news', 'kept'],
    ['201', 'dropped'],
  ])('with generation 200, an answer of generation %s leaves the cache %s', async (generation, outcome) => {
    storage.values.set('cache-date', '200').set('/menu', '{}').set('user.profile', '{}');
    const changed = vi.fn();
    const maintenance = TestBed.inject(MaintenanceModeService);
    maintenance.cacheChanged$.subscribe(changed);
    // The real check would send a request of its own, beside the one this test answers.
    vi.spyOn(maintenance, 'checkMaintenanceMode').mockResolvedValue(false);

    const call = service.get(`${baseUrl}/sales/balance`);
    backend.expectOne(() => true).flush({ response: {} }, { headers: { 'x-cache-expiration-date': generation } });
    await call;
    await settled();

    const dropped = outcome === 'dropped';
    // Only the key with a leading slash goes. "cache-date" stays first even when rewritten, since
    // a Map keeps the place of an existing key.
    expect([...storage.values.keys()]).toEqual(['cache-date', ...(dropped ? [] : ['/menu']), 'user.profile']);
    expect(storage.values.get('cache-date')).toBe(dropped ? generation : '200');
    expect(getConfigTabs).toHaveBeenCalledTimes(dropped ? 1 : 0);
    expect(changed).toHaveBeenCalledTimes(dropped ? 1 : 0);
  });
});
