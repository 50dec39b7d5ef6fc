import { HttpErrorResponse, HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { from, switchMap, tap } from 'rxjs';

import { environment } from '@core/environment/environment';

import { AuthService } from './auth.service';

/** Signs every request to the operator's API. */
export const bearerTokenInterceptor: HttpInterceptorFn = (request, next) => {
  if (!request.url.startsWith(`${environment.endpoints.baseUrl}/`)) return next(request);
  const authService = inject(AuthService);
  // A refused token is renewed for the next call; a session that has ended is noticed by that.
  const renewRefused = (failure: unknown) => {
    if (!(failure instanceof HttpErrorResponse) || failure.status !== 401) return;
    authService.getAccessToken({ refreshToken: true }).catch(() => undefined);
  };
  return from(authService.getAccessToken()).pipe(
    switchMap((token) => next(request.clone({ setHeaders: { Authorization: `Bearer ${token}` } }))),
    tap({ error: renewRefused }),
  );
};
