import { inject } from '@angular/core';
import { NavigationError, RedirectCommand, Router } from '@angular/router';

/**
 * Each release renames nearly every script, and an app that has been open since before may ask for one that is gone.
 * Loading the page anew brings the scripts that there are.
 */
export function reloadForMissingScript({ error }: NavigationError): RedirectCommand | void {
  const message = String((error as Error | undefined)?.message);
  if (!navigator.onLine || !/dynamically imported module|module script failed/i.test(message)) return;
  const router = inject(Router);
  location.replace('/');
  return new RedirectCommand(router.parseUrl(router.url));
}
