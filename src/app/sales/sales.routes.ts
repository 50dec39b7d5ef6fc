/*
 * Maps the paths below the sales section to their pages. The sales page is imported directly and
 * so loads together with these routes, whereas every other page comes through a dynamic import
 * when its path is opened.
 */
import { Routes } from '@angular/router';

import { SalesPage } from './sales-tab/sales.page';

export default [
  { path: '', component: SalesPage },
  {
    path: 'product-detail',
    loadComponent: () => import('./product-detail/product-detail.page').then((m) => m.ProductDetailPage),
  },
  { path: 'catalog', loadComponent: () => import('./catalog/catalog.page').then((m) => m.CatalogPage) },
  {
    path: 'product-purchase-in-progress',
    loadComponent: () =>
      import('./purchase-result/product-purchase-in-progress.page').then((m) => m.ProductPurchaseInProgressPage),
  },
  {
    path: 'loans-history',
    loadComponent: () => import('@cash-in/methods/loans-history.page').then((m) => m.LoansHistoryPage),
  },
] satisfies Routes;
