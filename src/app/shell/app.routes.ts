/*
 * Binds the app's addresses to their pages, and decides what must be settled before each opens.
 * The router tries the routes from top to bottom and takes the first that fits, so the narrower
 * addresses stand above the wider ones and the catch-all stays last. For the tabs the guards
 * answer first, then the splash resolver runs, then the page appears. Pages outside the start
 * screens are loaded on demand.
 */
import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router, Routes } from '@angular/router';

import { environment } from '@core/environment/environment';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';

import { AuthGuard } from './start/auth.guard';
import { LandingPage } from './start/landing.page';
import { SplashResolver } from './start/splash.resolver';
import { SplashPage } from './start/splash.page';

/**
 * The router holds a page back until the resolver is done. Routes without this entry, such as the
 * global error and the returns from outside pages, open without that wait.
 */
const splash = { start: SplashResolver };

/** A sale that the maintenance came over ends on its notice, not past it. */
const unlessInMaintenance: CanActivateFn = () =>
  !inject(MaintenanceModeService).maintenanceMode ||
  new RedirectCommand(inject(Router).parseUrl('/maintenance-mode'), { replaceUrl: true });

export const routes: Routes = [
  { path: '', pathMatch: 'full', component: SplashPage },
  {
    path: 'tabs',
    canActivate: [AuthGuard, unlessInMaintenance],
    resolve: splash,
    // There is no `then` here: the loaded module has to export its routes as the default.
    loadChildren: () => import('./tabs/tabs.routes'),
  },
  { path: 'landing', resolve: splash, component: LandingPage },
  {
    path: 'landing-associations',
    resolve: splash,
    loadComponent: () =>
      import('./start/landing-associations/landing-associations.page').then((m) => m.LandingAssociationsPage),
  },
  {
    path: 'maintenance-mode',
    resolve: splash,
    loadComponent: () => import('./maintenance/maintenance-mode.page').then((m) => m.MaintenanceModePage),
  },
  {
    path: 'global-error',
    loadComponent: () => import('./maintenance/global-error.page').then((m) => m.GlobalErrorPage),
  },
  {
    path: 'kit/identity-test',
    canMatch: [() => !environment.production],
    // In production `canMatch` refuses both this route and `kit` below, so the address falls
    // through to `**` and ends on the splash, and this code isn't loaded.
    loadComponent: () =>
      import('@activations/identity/test-identity/test-identity-host.page').then((m) => m.TestIdentityHostPage),
  },
  {
    path: 'kit',
    canMatch: [() => !environment.production],
    loadChildren: () => import('@kit/kit-page/kit.routes'),
  },
  {
    path: 'pdv',
    loadComponent: () => import('./returns/callback-account-link.page').then((m) => m.CallbackAccountLinkPage),
  },
  {
    path: 'validation-owner',
    canActivate: [AuthGuard],
    loadComponent: () => import('@account/users-roles/validation-owner.page').then((m) => m.ValidationOwnerPage),
  },
  {
    path: 'auth/callback-mfs',
    loadComponent: () => import('./returns/callback-mfs.page').then((m) => m.CallbackMfsPage),
  },
  {
    path: 'activations/callback-viafirma',
    loadComponent: () => import('./returns/callback-viafirma.page').then((m) => m.CallbackViafirmaPage),
  },
  {
    path: 'cash-in/callback-mfs',
    // Stands above `cash-in`, which also fits this address by its first segment and would look
    // among its own children first.
    loadComponent: () => import('./returns/cash-in-callback-mfs.page').then((m) => m.CashInCallbackMfsPage),
  },
  { path: 'cash-in', loadChildren: () => import('@cash-in/cash-in.routes') },
  // Also the returns of the identity provider, which the root component has already handed on.
  { path: '**', redirectTo: '' },
];
