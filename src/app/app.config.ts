/*
 * Assembles the providers with which the application starts: change detection, Ionic, routing,
 * HTTP, the service worker and the ports. Code that depends on a port such as Identity gets the
 * concrete service through the bindings at the end, without importing it. These use useExisting,
 * so port and class resolve to one instance and share its state; useClass would create a second
 * one.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { ApplicationConfig, provideZoneChangeDetection } from '@angular/core';
import { RouteReuseStrategy, provideRouter, withNavigationErrorHandler, withPreloading } from '@angular/router';
import { provideServiceWorker } from '@angular/service-worker';
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { provideIonicAngular } from '@ionic/angular/provide';

import { environment } from '@core/environment/environment';
import { cacheExpiryInterceptor } from '@core/http/cache-expiry.interceptor';
import { RunningJourneyView } from '@journey/journey-memory';
import { ConnectionScreen, FeatureScreens, Identity, RunningJourney, Tabs } from '@core/ports/ports';
import { routes } from '@shell/app.routes';
import { IdlePreloading } from '@shell/start/idle-preloading';
import { reloadForMissingScript } from '@shell/start/new-version.service';
import { AuthService } from '@session/auth/auth.service';
import { bearerTokenInterceptor } from '@session/auth/bearer-token.interceptor';
import { NoConecctionService } from '@shell/maintenance/no-conecction.service';
import { TabsService } from '@session/tabs/tabs.service';

/**
 * Interceptors run in the order listed: a request passes bearerTokenInterceptor first and
 * cacheExpiryInterceptor second, a response the other way round. The service worker needs both
 * environment flags, production and pwa, and registers 20 seconds after the start.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    // At once after each event: the kit's inputs read their state in the next frame.
    provideZoneChangeDetection(),
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideIonicAngular({
      mode: 'md',
      backButtonIcon: 'assets/icons/short-arrow-back.svg',
      // In an installed web app Android's back key then closes what is open, instead of leaving the app.
      experimentalCloseWatcher: environment.pwa,
    }),
    provideRouter(routes, withNavigationErrorHandler(reloadForMissingScript), withPreloading(IdlePreloading)),
    provideHttpClient(withInterceptors([bearerTokenInterceptor, cacheExpiryInterceptor])),
    provideServiceWorker('service-worker.js', {
      enabled: environment.production && environment.pwa,
      // The retailer sells first; then the worker fetches what it keeps.
      registrationStrategy: 'registerWithDelay:20000',
    }),
    { provide: Identity, useExisting: AuthService },
    { provide: Tabs, useExisting: TabsService },
    { provide: RunningJourney, useExisting: RunningJourneyView },
    { provide: ConnectionScreen, useExisting: NoConecctionService },
    {
      provide: FeatureScreens,
      useValue: {
        // Imported on demand, so the page stays out of the first download and is fetched when the
        // function is called.
        notificationCenter: () =>
          import('@sales/notification-center/notification-center.page').then((m) => m.NotificationCenterPage),
      } satisfies FeatureScreens,
    },
  ],
};
