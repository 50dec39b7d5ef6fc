import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router, Routes } from '@angular/router';

import { TabsPage } from './tabs.page';
import { TabsService, tabRoutes } from '@session/tabs/tabs.service';

/** A tab in maintenance gives way to its notice. */
const unlessInMaintenance: CanActivateFn = async ({ routeConfig }) => {
  const [tabsService, router] = [inject(TabsService), inject(Router)];
  const route = routeConfig?.path ?? '';
  const inMaintenance = await tabsService.getMaintenanceModeByRoute(route).catch(() => false);
  return !inMaintenance || new RedirectCommand(router.parseUrl(`/tabs/maintenance-${route}`), { replaceUrl: true });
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
      ...features.map((feature) => ({ ...feature, canActivate: [unlessInMaintenance] })),
      ...tabRoutes.map((route) => ({
        path: `maintenance-${route}`,
        loadComponent: () => import('../maintenance/section-maintenance.page').then((m) => m.SectionMaintenancePage),
      })),
    ],
  },
] satisfies Routes;
