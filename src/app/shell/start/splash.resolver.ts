import { inject } from '@angular/core';
import { RedirectCommand, ResolveFn, Router } from '@angular/router';

import { SplashService } from '@session/entry/splash.service';

/** Sends an address that the app was opened with through the splash first. */
export const SplashResolver: ResolveFn<true> = (_route, { url }) => {
  const splashService = inject(SplashService);
  if (splashService.initialized) return true;
  splashService.setRoute(url);
  return new RedirectCommand(inject(Router).parseUrl('/'), { replaceUrl: true });
};
