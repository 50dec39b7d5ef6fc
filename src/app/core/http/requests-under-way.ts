import { inject } from '@angular/core';

import { StorageService } from '../storage/storage.service';

/**
 * Whoever asks for what is already on its way gets that same answer. After the store was cleared it is asked for
 * anew: the request still under way is the last user's. Make it where injection is possible.
 */
export class RequestsUnderWay {
  private readonly requests = new Map<string, Promise<unknown>>();

  constructor() {
    inject(StorageService).cleared$.subscribe(() => this.forget());
  }

  /** With `force` it asks in any case, and later callers share this newer request. */
  join<T>(key: string, ask: () => Promise<T>, force = false): Promise<T> {
    const running = this.requests.get(key);
    if (running && !force) return running as Promise<T>;
    const request = ask().finally(() => {
      if (this.requests.get(key) === request) this.requests.delete(key);
    });
    this.requests.set(key, request);
    return request;
  }

  forget(): void {
    this.requests.clear();
  }
}
