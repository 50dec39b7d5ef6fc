import { NavigationEnd, Router } from '@angular/router';
import { filter, take } from 'rxjs';

import { isSignInReturn } from '@core/device/opened-address';

const FLOOR = 'floor';
const entered = /^\/(tabs\/|landing-associations)/;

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
