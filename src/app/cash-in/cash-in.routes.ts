/*
 * Maps the addresses below the cash-in to its screens. The paths are relative to wherever the
 * parent route mounts them, and each component is fetched by a dynamic import when its address is
 * first needed.
 */
import { Routes } from '@angular/router';

/** Every screen of the cash-in has an address, though in daily use they open as modals over each other. */
const routes: Routes = [
  { path: '', loadComponent: () => import('./orders/cash-in.page').then((m) => m.CashInPage) },
  {
    path: 'cash-in-menu-options',
    loadComponent: () => import('./orders/cash-in-menu-options.page').then((m) => m.CashInMenuOptionsPage),
  },
  {
    path: 'cash-in-payment-confirm',
    loadComponent: () => import('./orders/cash-in-payment-confirm.page').then((m) => m.CashInPaymentConfirmPage),
  },
  {
    path: 'cash-in-payment-success',
    loadComponent: () => import('./orders/cash-in-payment-success.page').then((m) => m.CashInPaymentSuccessPage),
  },
  {
    path: 'cash-in-payment-failed',
    loadComponent: () => import('./orders/cash-in-payment-failed.page').then((m) => m.CashInPaymentFailedPage),
  },
  {
    path: 'cash-in-pay-confirm',
    loadComponent: () => import('./orders/card/cash-in-pay-confirm.page').then((m) => m.CashInPayConfirmPage),
  },
  {
    path: 'cash-in-pay-resume',
    loadComponent: () => import('./orders/card/cash-in-pay-resume.page').then((m) => m.CashInPayResumePage),
  },
  {
    path: 'cash-in-pay-fail',
    loadComponent: () => import('./orders/card/cash-in-pay-fail.page').then((m) => m.CashInPayFailPage),
  },
  {
    path: 'cash-in-bank-deposit-select',
    loadComponent: () =>
      import('./methods/cash-in-bank-deposit-select.page').then((m) => m.CashInBankDepositSelectPage),
  },
  {
    path: 'cash-in-attach-file',
    // Two files in this folder export a class of this name; the address opens the one that takes
    // the photo. The router is set up without component input binding, so a screen reached by
    // address gets no package and has to cope with undefined.
    loadComponent: () => import('./methods/cash-in-attach-file.page').then((m) => m.CashInAttachFilePage),
  },
  {
    path: 'cash-in-split-deposit',
    loadComponent: () => import('./methods/cash-in-split-deposit.page').then((m) => m.CashInSplitDepositPage),
  },
  {
    path: 'cash-in-pay-qr',
    loadComponent: () => import('./methods/cash-in-pay-qr.page').then((m) => m.CashInPayQrPage),
  },
  { path: 'cash-in-otp', loadComponent: () => import('./methods/cash-in-otp.page').then((m) => m.CashInOtpPage) },
  {
    path: 'cash-in-credit-loan',
    loadComponent: () => import('./methods/cash-in-credit-loan.page').then((m) => m.CashInCreditLoanPage),
  },
];

/**
 * As the default export, the list can be given to loadChildren by a bare import, without picking a
 * name from the module.
 */
export default routes;
