/*
 * Runs the real service against a storage kept in a Map and a configuration built in memory by the
 * real viewOf. Before each test both the Map and the service are new, so no list or typed number
 * carries over. The list tests go around the service with two helpers, one to plant a list and one
 * to read back what was stored.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY } from 'rxjs';

import { ViewTable, viewOf } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { StorageService } from '@core/storage/storage.service';
import { MostUsedNumber, PhoneNumberService } from './phone-number.service';

const DAY = 86400000;
const key = 'list_most_used_number';

describe('PhoneNumberService', () => {
  let service: PhoneNumberService;
  let stored: Map<string, string>;
  // Values are texts, as in the configuration: the view must turn '8' into 8, or the strict
  // comparison of lengths would fail.
  const document = {
    formatting: Object.entries({
      length: '8',
      min_length_code: '6',
      max_length_code: '12',
      regex_code: '^[0-9]+$',
    }).map(([name, value]) => ({ key: name, value })),
  };

  beforeEach(() => {
    stored = new Map();
    const storage = {
      cleared$: EMPTY,
      get: async ({ key }: { key: string }) => ({ value: stored.get(key) ?? null }),
      set: async ({ key, value }: { key: string; value: string }) => void stored.set(key, value),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: StorageService, useValue: storage },
        { provide: DocumentsService, useValue: { view: async (_: string, view: ViewTable) => viewOf(document, view) } },
      ],
    });
    service = TestBed.inject(PhoneNumberService);
  });

  const list = () => JSON.parse(stored.get(key) ?? 'null') as MostUsedNumber[] | null;
  // Date and count are defaults that an entry may override, so a test names only what it is about.
  const store = (...entries: Partial<MostUsedNumber>[]) =>
    stored.set(key, JSON.stringify(entries.map((entry) => ({ date: Date.now(), searched: 1, ...entry }))));

  it('takes no number before its length is known, and judges code and phone each by its own rule', async () => {
    // Without a configuration the length 8 is compared with undefined, so even a good number is
    // refused.
    service.setValue('88451207');
    expect(service.phone).toEqual({ value: '88451207', valid: false, invalid: true });
    await service.getConfig();
    const verdicts = (['8845120', '88451207', '884512071'] as const).map((number) => service.valid(number));
    expect(verdicts).toEqual([false, true, false]);
    // One digit short of 6, exactly 6, the right length with a letter, and 13 where 12 is the
    // most.
    const codes = ['12345', '123456', '12345a', '1234567890123'].map((code) => service.validCode(code));
    expect(codes).toEqual([false, true, false, false]);
  });

  it('counts every sale to a number and moves the number to the end', async () => {
    await service.setListMostUsedNumbers('88451207');
    await service.setListMostUsedNumbers('77126630');
    await service.setListMostUsedNumbers('88451207');
    expect(list()?.map(({ number, searched }) => [number, searched])).toEqual([
      ['77126630', 1],
      ['88451207', 2],
    ]);
  });

  it('leaves a full list as it is, also for a number that it holds', async () => {
    // No configuration is loaded here, so the limit is the service's own 1000.
    store(...Array.from({ length: 1000 }, (_, index) => ({ number: String(80000000 + index) })));
    const before = stored.get(key);
    await service.setListMostUsedNumbers('80000000');
    expect(stored.get(key)).toBe(before);
  });

  it('loses no sale when old numbers are dropped at the same moment', async () => {
    // Two average months are 5259600000 ms, or 60.875 days: 61 days is past it, 60 is not.
    store({ number: '81111111', date: Date.now() - 61 * DAY }, { number: '82222222', date: Date.now() - 60 * DAY });
    // Both start before either has written. Unqueued, each would read the same two entries and the
    // later write would undo the earlier.
    await Promise.all([service.clearRecommendNumberList(), service.setListMostUsedNumbers('88451207')]);
    expect(list()?.map(({ number }) => number)).toEqual(['82222222', '88451207']);
  });

  it('starts a new list over one that cannot be read', async () => {
    stored.set(key, 'not a list');
    await service.setListMostUsedNumbers('88451207');
    expect(list()).toHaveLength(1);
  });
});
