/*
 * Runs SharedService together with the real WaitingService, to which `whileLoading` hands its
 * work; only Ionic's controllers and the analytics are replaced. The overlay tests turn on timing:
 * work that ends at once is over before the overlay exists, while work of 20 ms leaves it time to
 * appear and be dismissed. The last test covers a toast that can't be created.
 */
import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ToastController } from '@ionic/angular/toast-controller';

import { AnalyticsService } from '../analytics/analytics.service';
import { SharedService } from './shared.service';

describe('an overlay over some work', () => {
  // Filled when the service calls `onWillDismiss`, which it does just before presenting. Calling
  // it plays an overlay that closes while its work still runs.
  let closeByItself: (() => void) | undefined;
  const overlay = (present: () => Promise<void>) => {
    closeByItself = undefined;
    // A real element, since the service looks for a child in it, listens to its events and may
    // remove it.
    const loading = Object.assign(document.createElement('div'), {
      present,
      dismiss: vi.fn(async () => true),
      onWillDismiss: () => new Promise<void>((resolve) => (closeByItself = resolve)),
    });
    const create = vi.fn(async () => loading);
    TestBed.configureTestingModule({ providers: [{ provide: LoadingController, useValue: { create } }] });
    return { loading, service: TestBed.inject(SharedService) };
  };

  it.each([
    ['succeeds', async () => 'sold'],
    ['fails', () => Promise.reject(new Error('refused'))],
  ])('never comes after work that %s before it is there', async (_, work: () => Promise<string>) => {
    const present = vi.fn(async () => undefined);
    const { loading, service } = overlay(present);
    const removed = vi.spyOn(loading, 'remove');
    const create = vi.spyOn(service, 'createLoading');
    // The overlay takes 20 ms to arrive while the work settles at once, so the cover counts no
    // works by then and removes the overlay instead of presenting it.
    create.mockImplementation(() => new Promise((resolve) => setTimeout(() => resolve(loading as never), 20)));
    const [outcome] = await Promise.allSettled([service.whileLoading(work)]);
    // The work is run a second time for comparison, so both the result and the error have to come
    // through unchanged.
    expect(outcome).toEqual((await Promise.allSettled([work()]))[0]);
    // `whileLoading` settles without waiting for the overlay, so its removal comes later.
    await vi.waitFor(() => expect(removed).toHaveBeenCalled());
    expect(present).not.toHaveBeenCalled();
  });

  it('is gone after its work', async () => {
    const { loading, service } = overlay(async () => undefined);
    await service.whileLoading(() => new Promise((resolve) => setTimeout(resolve, 20)));
    await vi.waitFor(() => expect(loading.dismiss).toHaveBeenCalledTimes(1));
  });

  it('is one for all work that runs at the same time', async () => {
    const { loading, service } = overlay(async () => undefined);
    const ends: (() => void)[] = [];
    const works = [1, 2].map(() => service.whileLoading(() => new Promise<void>((resolve) => ends.push(resolve))));
    const shown = () => new Promise((resolve) => setTimeout(resolve, 20));
    // Lets the overlay appear while both works run. The count then falls from 2 to 1 with the
    // first end and to 0 with the second, which alone dismisses it.
    await shown();
    ends[0]();
    await works[0];
    expect(loading.dismiss).not.toHaveBeenCalled();
    ends[1]();
    await works[1];
    await vi.waitFor(() => expect(loading.dismiss).toHaveBeenCalledTimes(1));
  });

  it('gives later work one of its own when the first was given up', async () => {
    const { loading, service } = overlay(async () => undefined);
    // This work never ends, so its cover's count stays at 1 and only the overlay's own closing can
    // release it.
    void service.whileLoading(() => new Promise(() => undefined));
    await vi.waitFor(() => expect(closeByItself).toBeTruthy());
    closeByItself?.();
    // The release runs in a promise callback. Without this pause the later work could join the old
    // cover, whose count would go from 1 to 2 and back to 1 and never dismiss anything.
    await new Promise((resolve) => setTimeout(resolve));
    await service.whileLoading(() => new Promise((resolve) => setTimeout(resolve, 20)));
    await vi.waitFor(() => expect(loading.dismiss).toHaveBeenCalledTimes(1));
  });

  it('keeps nothing from its work by not being shown', async () => {
    const { service } = overlay(() => Promise.reject(new Error('no overlay')));
    expect(await service.whileLoading(async () => 'sold')).toBe('sold');
  });
});

it("hides no failure behind a message that can't be shown", async () => {
  // Analytics needs a provider too: the message is reported before the `try` that catches the
  // failed toast.
  TestBed.configureTestingModule({
    providers: [
      { provide: AnalyticsService, useValue: { track: vi.fn() } },
      { provide: ToastController, useValue: { create: () => Promise.reject(new Error('offline')) } },
    ],
  });
  await expect(TestBed.inject(SharedService).presentToast({ message: 'Rechazada' })).resolves.toBeUndefined();
});
