/*
 * Maps the wallet tab and the three end pages of its account journey, confirmation, success and
 * failed, to pages that are each loaded through import() when first visited, which keeps them out
 * of the start.
 */
import { Routes } from '@angular/router';

export default [
  {
    path: '',
    data: { ahead: true },
    loadComponent: () => import('./wallet-tab/kuvo-money.page').then((m) => m.KuvoMoneyPage),
  },
  {
    path: 'confirmation',
    loadComponent: () =>
      import('@activations/wallet-account/kuvo-money-account-confirmation.page').then(
        (m) => m.KuvoMoneyAccountConfirmationPage,
      ),
  },
  {
    path: 'success',
    loadComponent: () =>
      import('@activations/wallet-account/kuvo-money-account-success.page').then((m) => m.KuvoMoneyAccountSuccessPage),
  },
  {
    path: 'failed',
    loadComponent: () =>
      import('@activations/wallet-account/kuvo-money-account-failed.page').then((m) => m.KuvoMoneyAccountFailedPage),
  },
] satisfies Routes;
