/*
 * Checks the card helpers of the service and what it does when an order can't be created. The
 * service is the real one from the injector; only the order test replaces the HTTP call and the
 * toast. Two tests run on fake timers, which are put back after each test.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { FormControl } from '@angular/forms';
import { provideIonicAngular } from '@ionic/angular/provide';

import { SharedService } from '@core/feedback/shared.service';
import { HttpService } from '@core/http/http.service';
import { CashinService } from './cashin.service';

describe('CashinService', () => {
  let service: CashinService;
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideIonicAngular()] });
    service = TestBed.inject(CashinService);
  });
  afterEach(() => vi.useRealTimers());

  // From the right, each second digit is doubled: the first number sums to 8 + 14 + 8 = 30 and
  // passes, a final 2 makes 31. Empty input sums to 0 and passes too.
  it.each([
    ['4111111111111111', true],
    ['4111 1111-1111 1111', true],
    ['4111111111111112', false],
    ['4111a11111111111', false],
    ['', true],
  ])('the check digit of "%s"', (number, valid) => expect(service.luhnCheck(number)).toBe(valid));

  // "1226" has no slash, so its year is NaN and no comparison holds. A year of four digits is cut
  // to its last two.
  it.each([
    ['', true],
    ['12/26', true],
    ['11/26', false],
    ['12/25', false],
    ['13/27', true],
    ['1226', false],
    ['ab/27', false],
    ['11/2026', false],
    ['12/2026', true],
  ])('a card that is good through "%s"', (date, valid) => {
    // Months count from 0, so today is 25 December 2026 and "12/26" is in its last month.
    vi.useFakeTimers({ now: new Date(2026, 11, 25) });
    expect(service.expirationDateValidator(new FormControl(date))).toEqual(valid ? null : { min_date: true });
  });

  // The first answer is ended by the time limit in `answered`, the second by the check for an
  // order's fields.
  it.each([
    ['never comes', () => new Promise<never>(() => undefined)],
    ['holds nothing', async () => ({ response: {} })],
  ])('an order whose answer %s frees the retailer to try again', async (_, answer) => {
    vi.useFakeTimers();
    vi.spyOn(TestBed.inject(HttpService), 'get').mockImplementation(answer);
    const toast = vi.spyOn(TestBed.inject(SharedService), 'presentToast').mockResolvedValue();
    // The expectation is attached before the timers run, so the rejection finds a handler.
    // Awaiting it here would hang, because the clock stands still.
    const order = expect(service.getCreateOrder(1000, 'credit_card')).rejects.toThrow();
    await vi.runAllTimersAsync();
    await order;
    expect(toast).toHaveBeenCalledOnce();
  });

  it('the first brand whose pattern matches', () => {
    const brand = (label: string, value?: string) => ({
      label,
      characteristics: value ? [{ key: 'prefix_pattern', value }] : [],
    });
    // "(" is no valid pattern: its error counts as no match and the search goes on.
    const cards = [brand('broken', '('), brand('A', '^4'), brand('B', '^5[1-5]')];
    const find = (number: string, of = cards) => service.validateCard(of, number)?.label;
    expect([find('4111'), find('5200'), find('6011')]).toEqual(['A', 'B', undefined]);
    // A brand without a pattern matches every number, so it wins when it stands first.
    expect(find('6011', [brand('any'), ...cards])).toBe('any');
  });

  it('a card is sent encrypted or not at all', async () => {
    const key = await crypto.subtle.generateKey(
      { name: 'RSA-OAEP', modulusLength: 1024, publicExponent: new Uint8Array([1, 0, 1]), hash: 'SHA-256' },
      true,
      ['encrypt', 'decrypt'],
    );
    // The key had to be created as extractable for this export.
    const der = new Uint8Array(await crypto.subtle.exportKey('spki', key.publicKey));
    const base64 = btoa(String.fromCharCode(...der));
    const hex = [...der].map((byte) => byte.toString(16).padStart(2, '0')).join('');
    for (const text of [base64, hex, `-----BEGIN PUBLIC KEY-----\n${base64}\n-----END PUBLIC KEY-----`]) {
      // A key of 1024 bits gives 128 bytes. The padding is random, so the length is compared and
      // not the text.
      expect(atob(String(await service.encryptData(text, { cvv: '123' })))).toHaveLength(128);
    }
    expect(await service.encryptData('no key', {})).toBe(false);
    expect(await service.encryptData(undefined, {})).toBe(false);
    // The record becomes 211 bytes of JSON, more than the 128 of the key.
    expect(await service.encryptData(base64, { text: 'x'.repeat(200) })).toBe(false);
    // Making a key takes its time on a busy machine.
  }, 30_000);
});
