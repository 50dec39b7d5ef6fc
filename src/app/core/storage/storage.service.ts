import { Injectable } from '@angular/core';
import { Preferences } from '@capacitor/preferences';
import { Subject } from 'rxjs';

/** The app's only persistent store: texts by key. Keys that begin with "/" belong to the response cache. */
@Injectable({ providedIn: 'root' })
export class StorageService {
  /**
   * Grows with each `clear`. Whoever stores the answer of a request compares it with the value at the request's
   * start, so that nothing of the last user lands in the next one's store.
   */
  epoch = 0;
  /** The user's data are gone: whoever holds some in memory forgets them too. */
  readonly cleared$ = new Subject<void>();

  get(options: { key: string }): Promise<{ value: string | null }> {
    return Preferences.get(options);
  }

  set(options: { key: string; value: string }): Promise<void> {
    return Preferences.set(options);
  }

  remove(options: { key: string }): Promise<void> {
    return Preferences.remove(options);
  }

  clear(): Promise<void> {
    this.epoch++;
    this.cleared$.next();
    return Preferences.clear();
  }

  keys(): Promise<{ keys: string[] }> {
    return Preferences.keys();
  }
}
