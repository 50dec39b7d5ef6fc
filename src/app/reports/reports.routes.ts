/*
 * Maps the empty path to the reports tab and 'commissions' to its page, both by dynamic import.
 */
import { Routes } from '@angular/router';

export default [
  {
    path: '',
    data: { ahead: true },
    loadComponent: () => import('./reports-tab/reports.page').then((m) => m.ReportsPage),
  },
  { path: 'commissions', loadComponent: () => import('./commissions/commissions.page').then((m) => m.CommissionsPage) },
] satisfies Routes;
