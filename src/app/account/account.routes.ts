import { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./account-tab/account.page').then((m) => m.AccountPage) },
] satisfies Routes;
