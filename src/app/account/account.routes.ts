import { Routes } from '@angular/router';

export default [
  { path: '', loadComponent: () => import('./account-tab/account.page').then((m) => m.AccountPage) },
  { path: 'change-pin', loadComponent: () => import('./change-pin/change-pin.page').then((m) => m.ChangePinPage) },
] satisfies Routes;
