import { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./wallet-tab/kuvo-money.page').then((m) => m.KuvoMoneyPage) },
] satisfies Routes;
