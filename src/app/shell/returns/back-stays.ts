import { NavigationEnd, Router } from '@angular/router';
import { filter, take } from 'rxjs';

import { isSignInReturn } from '@core/device/opened-address';
import { openScreens } from '@core/modals/open-screens';

const FLOOR = 'floor';
const entered = /^\/(tabs\/|landing-associations)/;

/** Within it the browser has come back to where it was. */
const RETURN_MS = 500;

/**
 * The browser's own step back would change the page beneath an open screen, and with it the tab under a journey. It
 * is taken back before the router hears of it: the screen has a way back of its own.
 */
export function keepPageUnderScreens(): void {
  let left = -RETURN_MS;
  addEventListener('popstate', (event) => {
    const isReturn = event.timeStamp - left < RETURN_MS;
    if (!isReturn && !openScreens().length) return;
    event.stopImmediatePropagation();
    left = isReturn ? -RETURN_MS : event.timeStamp;
    if (!isReturn) history.forward();
  });
}

/**
 * After a sign-in the browser's history has the provider's page right below the app, and one step back would leave a
 * sale for it. So the first screen gets a second entry beneath, on which a step back ends, and which then gets its
 * upper one again.
 */
export function keepBackInApp(router: Router): void {
  const cover = () => history.pushState({ ...history.state, [FLOOR]: false }, '');
  addEventListener('popstate', ({ state }) => {
    if ((state as Record<string, unknown> | null)?.[FLOOR]) cover();
  });
  if (!isSignInReturn()) return;
  const arrivals = router.events.pipe(
    filter((event) => event instanceof NavigationEnd && entered.test(event.urlAfterRedirects)),
    take(1),
  );
  arrivals.subscribe(() => {
    history.replaceState({ ...history.state, [FLOOR]: true }, '');
    cover();
  });
}
