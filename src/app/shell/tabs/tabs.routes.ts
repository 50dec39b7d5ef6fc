import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router, Routes } from '@angular/router';

import { TabsPage } from './tabs.page';
import { SplashService } from '@session/entry/splash.service';
import { TabsService, tabRoutes } from '@session/tabs/tabs.service';

/**
 * Whichever way leads to a tab, only its users get in; the others end on their home tab. A tab in maintenance gives
 * way to its notice.
 */
const tabGuard: CanActivateFn = async ({ routeConfig }) => {
  const [splashService, tabsService, router] = [inject(SplashService), inject(TabsService), inject(Router)];
  const route = routeConfig?.path ?? '';
  const instead = (address: string) => new RedirectCommand(router.parseUrl(address), { replaceUrl: true });
  try {
    if (await tabsService.getMaintenanceModeByRoute(route)) return instead(`/tabs/maintenance-${route}`);
    return (await splashService.mayOpen(route)) || instead(await splashService.getHomeAddress());
  } catch {
    // What can't be read now was read at the start, and the backend has the last word on every call.
    return true;
  }
};

const features: Routes = [
  { path: 'sales', loadChildren: () => import('@sales/sales.routes') },
  { path: 'reports', loadChildren: () => import('@reports/reports.routes') },
  { path: 'account', loadChildren: () => import('@account/account.routes') },
  { path: 'activations', loadChildren: () => import('@activations/activations.routes') },
  { path: 'kuvo-money', loadChildren: () => import('@wallet/kuvo-money.routes') },
];

export default [
  { path: '', pathMatch: 'full', redirectTo: '/' },
  // Without the tab bar.
  {
    path: 'product-purchase-success',
    loadComponent: () =>
      import('@sales/purchase-result/product-purchase-success.page').then((m) => m.ProductPurchaseSuccessPage),
  },
  {
    path: 'product-purchase-error',
    loadComponent: () =>
      import('@sales/purchase-result/product-purchase-error.page').then((m) => m.ProductPurchaseErrorPage),
  },
  {
    path: '',
    component: TabsPage,
    children: [
      ...features.map((feature) => ({ ...feature, data: { ahead: true }, canActivate: [tabGuard] })),
      ...tabRoutes.map((route) => ({
        path: `maintenance-${route}`,
        loadComponent: () => import('../maintenance/section-maintenance.page').then((m) => m.SectionMaintenancePage),
      })),
    ],
  },
] satisfies Routes;
