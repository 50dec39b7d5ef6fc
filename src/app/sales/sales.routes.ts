import { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./sales-tab/sales.page').then((m) => m.SalesPage) },
] satisfies Routes;
