/*
 * Maps the paths under the account tab to pages that are each imported when first needed, with the
 * users and roles area behind a guard.
 */
import { Routes } from '@angular/router';

import { ownerGuard } from './users-roles/owner.guard';

export default [
  {
    path: '',
    data: { ahead: true },
    loadComponent: () => import('./account-tab/account.page').then((m) => m.AccountPage),
  },
  { path: 'change-pin', loadComponent: () => import('./change-pin/change-pin.page').then((m) => m.ChangePinPage) },
  {
    path: 'associated-accounts-options',
    loadComponent: () =>
      import('./associated-accounts/associated-accounts-options.page').then((m) => m.AssociatedAccountsOptionsPage),
  },
  {
    path: 'biometrics-data',
    loadComponent: () => import('./biometrics-data/biometrics-data.page').then((m) => m.BiometricsDataPage),
  },
  {
    path: 'users-roles',
    canActivate: [ownerGuard],
    // canActivate decides whether the area opens, not whether its routes are fetched; canMatch
    // would be needed for that.
    loadChildren: () => import('./users-roles/users-roles.routes'),
  },
] satisfies Routes;
