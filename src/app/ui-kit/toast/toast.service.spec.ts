/*
 * Runs toasts on fake timers and checks both the service's list and the elements in the page,
 * since a closed toast has to leave both.
 */
import { TestBed } from '@angular/core/testing';

import { ToastService } from './toast.service';

const shown = () => [...document.querySelectorAll('kv-toast')];

describe('ToastService', () => {
  let service: ToastService;

  beforeEach(() => {
    service = TestBed.inject(ToastService);
    vi.useFakeTimers();
  });

  afterEach(() => {
    // The page's document outlives a test, so toasts left open would be counted by the next one.
    service.dismissAll();
    vi.useRealTimers();
  });

  it('closes after its duration and a fade, once, also when closed by hand meanwhile', async () => {
    const toast = await service.create({ message: 'Listo', duration: 3000 });
    await toast.present();
    await vi.advanceTimersByTimeAsync(2999);
    expect(toast.show).toBe(true);
    // Not awaited: the promise waits for the fade, which ends only when the fake clock is moved
    // on.
    void toast.dismiss();
    // Half of the 200 ms fade: the toast is already hidden but still in the page. The next 100 ms
    // remove it.
    await vi.advanceTimersByTimeAsync(100);
    expect(toast.show).toBe(false);
    expect(shown()).toHaveLength(1);
    await vi.advanceTimersByTimeAsync(100);
    expect(shown()).toHaveLength(0);
    await vi.advanceTimersByTimeAsync(5000);
  });

  it('stays without a duration, and closing one leaves the other', async () => {
    const first = await service.create({ message: 'Uno' });
    const second = await service.create({ message: 'Dos', duration: 0 });
    await first.present();
    await second.present();
    // A missing duration and 0 both set no timer, so a minute changes nothing.
    await vi.advanceTimersByTimeAsync(60_000);
    expect(second.show).toBe(true);
    void first.dismiss();
    await vi.advanceTimersByTimeAsync(200);
    expect(service.toastList.map(({ instance }) => instance.id)).toEqual([second.id]);
  });
});
