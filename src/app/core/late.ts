import { Injector, ProviderToken, inject } from '@angular/core';

import { script } from './scripts';

/**
 * The one way in which two services that need each other meet: the getter looks the other up when it is
 * called, never while this one is being created.
 */
export function injectLate<T>(token: ProviderToken<T>): () => T {
  const injector = inject(Injector);
  return () => injector.get(token);
}

/** A service of a feature, for the shell or another feature: its code is loaded when the service is first asked for. */
export function injectLazy<T>(load: () => Promise<ProviderToken<T>>): () => Promise<T> {
  const injector = inject(Injector);
  return async () => injector.get(await script(load()));
}
