import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular/loading-controller';

import { SharedService } from './shared.service';

describe('an overlay over some work', () => {
  let closeByItself: (() => void) | undefined;
  const overlay = (present: () => Promise<void>) => {
    closeByItself = undefined;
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
  ])('is gone after work that %s, also when that ends before it is shown', async (_, work: () => Promise<string>) => {
    let show!: () => void;
    const { loading, service } = overlay(() => new Promise((resolve) => (show = resolve)));
    const [outcome] = await Promise.allSettled([service.whileLoading(work)]);
    expect(outcome).toEqual((await Promise.allSettled([work()]))[0]);
    expect(loading.dismiss).not.toHaveBeenCalled();
    show();
    await vi.waitFor(() => expect(loading.dismiss).toHaveBeenCalledTimes(1));
  });

  it('is one for all work that runs at the same time', async () => {
    const { loading, service } = overlay(async () => undefined);
    const ends: (() => void)[] = [];
    const works = [1, 2].map(() => service.whileLoading(() => new Promise<void>((resolve) => ends.push(resolve))));
    ends[0]();
    await works[0];
    expect(loading.dismiss).not.toHaveBeenCalled();
    ends[1]();
    await works[1];
    await vi.waitFor(() => expect(loading.dismiss).toHaveBeenCalledTimes(1));
  });

  it('gives later work one of its own when the first was given up', async () => {
    const { loading, service } = overlay(async () => undefined);
    void service.whileLoading(() => new Promise(() => undefined));
    await vi.waitFor(() => expect(closeByItself).toBeTruthy());
    closeByItself?.();
    await new Promise((resolve) => setTimeout(resolve));
    await service.whileLoading(async () => undefined);
    await vi.waitFor(() => expect(loading.dismiss).toHaveBeenCalledTimes(1));
  });

  it('keeps nothing from its work by not being shown', async () => {
    const { service } = overlay(() => Promise.reject(new Error('no overlay')));
    expect(await service.whileLoading(async () => 'sold')).toBe('sold');
  });
});
