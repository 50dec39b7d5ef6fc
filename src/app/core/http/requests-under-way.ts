import { inject } from '@angular/core';

import { StorageService } from '../storage/storage.service';

/** A request that has waited longer may never be answered. Less than what a screen waits before it offers a retry. */
const HOPEFUL_MS = 15_000;

/**
 * Whoever asks for what is already on its way gets that same answer. After the store was cleared it is asked for
 * anew: the request still under way is the last user's. Make it where injection is possible.
 */
export class RequestsUnderWay {
  private readonly requests = new Map<string, { answer: Promise<unknown>; since: number }>();

  constructor() {
    inject(StorageService).cleared$.subscribe(() => this.forget());
  }

  /** With `force` it asks in any case, and later callers share this newer request. */
  join<T>(key: string, ask: () => Promise<T>, force = false): Promise<T> {
    const running = this.requests.get(key);
    if (running && !force && Date.now() - running.since < HOPEFUL_MS) return running.answer as Promise<T>;
    const answer = ask().finally(() => {
      if (this.requests.get(key)?.answer === answer) this.requests.delete(key);
    });
    this.requests.set(key, { answer, since: Date.now() });
    return answer;
  }

  forget(): void {
    this.requests.clear();
  }
}
