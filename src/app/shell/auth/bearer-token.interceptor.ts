/*
 * Adds the access token to requests under the API's base address and hands every other request on
 * untouched, so the token goes nowhere else.
 */
import { HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { from, switchMap } from 'rxjs';

import { environment } from '@core/environment/environment';

import { AuthService } from './auth.service';

/** Signs every request to the operator's API. */
export const bearerTokenInterceptor: HttpInterceptorFn = (request, next) => {
  // The closing slash matters: with a base that ends in `/v1`, a request to `/v10/items` gets no
  // token.
  if (!request.url.startsWith(`${environment.endpoints.baseUrl}/`)) return next(request);
  // `inject` has to be called here, while the interceptor itself runs; inside `switchMap` the
  // injection context would be gone. If no token can be had, the request fails unsent.
  return from(inject(AuthService).getAccessToken()).pipe(
    switchMap((token) => next(request.clone({ setHeaders: { Authorization: `Bearer ${token}` } }))),
  );
};
