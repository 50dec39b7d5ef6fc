import { Injectable } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { EMPTY, Observable, catchError, from, switchMap } from 'rxjs';

import { whenIdle } from '@core/after-paint';

/** Fetches the screens whose routes say `ahead`, so that the first tap on a tab is as quick as the next. */
@Injectable({ providedIn: 'root' })
export class IdlePreloading implements PreloadingStrategy {
  preload({ data }: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (!data?.['ahead']) return EMPTY;
    // What can't be fetched now is when it is opened.
    return from(whenIdle()).pipe(
      switchMap(load),
      catchError(() => EMPTY),
    );
  }
}
