/*
 * Lists the addresses below the activations area and what loads at each. Journey steps come from
 * `dataComponentsFlows`, where `step` looks them up by `component_name`, so an address and a modal
 * journey can share one loader. Result pages and other screens are imported directly. Three bare
 * addresses redirect to the tab at the empty path, and `portability` goes to its PIN request. The
 * lookups run once, when this list is evaluated, so the registry must hold its entries by then.
 */
import { Routes } from '@angular/router';

import { dataComponentsFlows } from '@journey/step-registry';

/** A step by its address. It stands alone there, outside any journey. */
const step = (path: string, name: string) => ({
  path,
  loadComponent: dataComponentsFlows.find(({ component_name }) => component_name === name)?.load,
});

/**
 * A name given to `step` must equal the registry's `component_name` exactly, or `loadComponent`
 * stays undefined. The address may differ from it: `ocr-profile` finds
 * `activations_ocr_profile_picture`.
 */
export default [
  {
    path: '',
    data: { ahead: true },
    // An empty path matches the front of any address. With no child routes to take what is left
    // over, the router goes on to the routes below, so `success` still reaches its own page.
    loadComponent: () => import('./activations-tab/activations.page').then((m) => m.ActivationsPage),
  },
  {
    path: 'success',
    loadComponent: () => import('./order/result/activation-success.page').then((m) => m.ActivationSuccessPage),
  },
  {
    path: 'failed',
    loadComponent: () => import('./order/result/activation-failed.page').then((m) => m.ActivationFailedPage),
  },
  { path: 'processing', loadComponent: () => import('./order/result/processing.page').then((m) => m.ProcessingPage) },
  {
    path: 'digital-cash',
    loadComponent: () => import('./order/result/digital-cash.page').then((m) => m.DigitalCashPage),
  },
  { path: 'portability', pathMatch: 'full', redirectTo: 'portability/request-pin' },
  {
    path: 'portability/request-pin',
    // The redirect above needs `pathMatch: 'full'`. As a prefix, `portability` would also catch
    // `portability/success` and the other addresses beneath it.
    loadComponent: () => import('./portability/request-pin.page').then((m) => m.RequestPinPage),
  },
  {
    path: 'portability/success',
    loadComponent: () => import('./portability/request-pin-success.page').then((m) => m.RequestPinSuccessPage),
  },
  step('portability/confirm-request-pin', 'confirmation_request_pin'),
  step('activation-portability', 'activation_portability'),
  step('confirmation', 'confirmation'),
  step('customer-identity', 'customer_identity'),
  step('welcome-pack', 'welcome_pack'),
  step('resource-eligibility', 'resource_eligibility'),
  step('ocr-document-scan', 'ocr_document_scan'),
  step('prevalidation-customer-identity', 'prevalidation_customer_identity'),
  step('ocr-profile', 'activations_ocr_profile_picture'),
  step('dinamic-signature', 'dinamic_signature'),
  step('postpaid-offer', 'activations_postpaid_offer'),
  step('customer-data', 'activations_customer_data'),
  step('request-otp', 'otp_request'),
  step('validation-otp', 'otp_validation'),
  {
    path: 'otp-failed',
    loadComponent: () => import('./identity/otp/otp-failed.page').then((m) => m.OtpFailedPage),
  },
  {
    path: 'test-identity',
    loadComponent: () => import('./identity/test-identity/test-identity.page').then((m) => m.TestIdentityPage),
  },
  step('ocr-device-scan', 'ocr_device_scan'),
  step('customer-document', 'module_activations_customer_documents_form'),
  step('customer-contact-info', 'activations_customer_contact_info'),
  step('security-questions', 'security_questions'),
  { path: 'change-recovery-sim', pathMatch: 'full', redirectTo: '' },
  step('change-recovery-sim/confirmation', 'change_recovery_sim_confirmation'),
  {
    path: 'change-recovery-sim/success',
    // The bare `change-recovery-sim` returns to the tab. Its full match leaves this address and
    // its siblings reachable.
    loadComponent: () =>
      import('./sim-change/change-recovery-sim-success.page').then((m) => m.ChangeRecoverySimSuccessPage),
  },
  {
    path: 'change-recovery-sim/failed',
    loadComponent: () =>
      import('./sim-change/change-recovery-sim-failed.page').then((m) => m.ChangeRecoverySimFailedPage),
  },
  step('imei', 'activations_imei_scan'),
  step('register-commissions-detail', 'register_commissions_detail'),
  {
    path: 'register-commissions-success',
    // The commissions detail step opens this same page as a modal and hands it the backend's
    // answer. This route passes no inputs of its own.
    loadComponent: () =>
      import('./commissions/register-commissions-success.page').then((m) => m.RegisterCommissionsSuccessPage),
  },
  { path: 'register-commissions-error', redirectTo: '' },
  {
    path: 'kuvo-money-form',
    loadComponent: () => import('./wallet-account/kuvo-money-form.page').then((m) => m.KuvoMoneyFormPage),
  },
  {
    path: 'kuvo-money-success',
    loadComponent: () => import('./wallet-account/kuvo-money-success.page').then((m) => m.KuvoMoneySuccessPage),
  },
  step('imei-detail', 'imei_detail'),
  step('devices', 'activations_devices_offer'),
  step('device-status', 'technical_support_device'),
  { path: 'technical-support', pathMatch: 'full', redirectTo: '' },
  step('technical-support/technical-support-confirmation', 'technical_support_confirmation'),
  {
    path: 'technical-support/technical-support-failed',
    // Reachable for the same reason as the SIM results: the redirect of `technical-support`
    // matches that address alone.
    loadComponent: () =>
      import('./technical-support/technical-support-failed.page').then((m) => m.TechnicalSupportFailedPage),
  },
  {
    path: 'technical-support/technical-support-success',
    loadComponent: () =>
      import('./technical-support/technical-support-success.page').then((m) => m.TechnicalSupportSuccessPage),
  },
] satisfies Routes;
