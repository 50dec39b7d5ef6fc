/*
 * Maps the step names that a configured flow uses to the id and the loader of the screen behind
 * each. The entries hold functions, not classes, so reading the list fetches no screen; a screen's
 * module is requested when its `load` is called, and the promise then gives the component class.
 * `JourneyRecord` keeps the course of the running flow as a list of these same entries. The array
 * is readonly but its entries are not, so a change to one reaches everyone who holds it.
 */
import { Type } from '@angular/core';

import { ActivationModalId } from '@core/constants/constants';

/**
 * `load` is optional and three entries below go without it, so a caller has to check for it before
 * calling. `modal_name` can be an empty text, as it is for the step where a flow begins.
 */
export interface StepComponent {
  /** The step's name in the configuration of flows. */
  component_name: string;
  /** The id under which its screen opens. */
  modal_name: string;
  /** Loads the screen, each in a download of its own. */
  load?: () => Promise<Type<unknown>>;
}

/** Every step that a configured flow may name. Steps that are not here are passed over. */
export const dataComponentsFlows: readonly StepComponent[] = [
  // Where a flow begins. It has no screen.
  { component_name: 'component_default', modal_name: '' },
  {
    component_name: 'dinamic_signature',
    // The arrow function puts the import off until the step is needed; a bare `import()` here
    // would start every download as soon as the list is built. The path has to stay a literal so
    // that the bundler can find the module and split it off. `then` picks the class out of the
    // module, and the compiler reports a class that was renamed there but not here.
    load: () => import('@activations/identity/signature/dinamic-signature.page').then((m) => m.DinamicSignaturePage),
    modal_name: ActivationModalId.dinamicSignature,
  },
  {
    component_name: 'activation_portability',
    // This screen lies in the order picker's folder; the portability folder holds the one for
    // `confirmation_request_pin`.
    load: () =>
      import('@activations/order/picker/activation-portability.page').then((m) => m.ActivationPortabilityPage),
    modal_name: ActivationModalId.activationPortabilityFlow,
  },
  {
    component_name: 'ocr_document_scan',
    // The step is called a scan but its id a validation. Ids can't be derived from step names, so
    // both are written out in each entry.
    load: () => import('@activations/identity/photos/ocr-document-scan.page').then((m) => m.OcrDocumentScanPage),
    modal_name: ActivationModalId.ocrDocumentValidation,
  },
  {
    component_name: 'customer_identity',
    load: () => import('@activations/identity/customer/customer-identity.page').then((m) => m.CustomerIdentityPage),
    modal_name: ActivationModalId.customerIdentify,
  },
  {
    component_name: 'welcome_pack',
    load: () => import('@activations/resources/welcome-pack/welcome-pack.page').then((m) => m.WelcomePackPage),
    modal_name: ActivationModalId.welcomePack,
  },
  {
    component_name: 'resource_eligibility',
    load: () => import('@activations/resources/sim/resource-eligibility.page').then((m) => m.ResourceEligibilityPage),
    modal_name: ActivationModalId.resourceEligibility,
  },
  {
    component_name: 'confirmation',
    // The plain name `confirmation` belongs to this screen alone. The SIM change, the wallet
    // account and the technical support have confirmations under longer names, and the id here is
    // `detail`.
    load: () =>
      import('@activations/order/confirmation/activation-confirmation.page').then((m) => m.ActivationConfirmationPage),
    modal_name: ActivationModalId.detail,
  },
  {
    component_name: 'activations_ocr_profile_picture',
    load: () => import('@activations/identity/photos/ocr-profile-picture.page').then((m) => m.OcrProfilePicturePage),
    modal_name: ActivationModalId.ocrProfilePicturePage,
  },
  {
    component_name: 'confirmation_request_pin',
    load: () => import('@activations/portability/confirm-request-pin.page').then((m) => m.ConfirmRequestPinPage),
    modal_name: ActivationModalId.confirmRequestPin,
  },
  {
    component_name: 'prevalidation_customer_identity',
    load: () =>
      import('@activations/identity/prevalidation/prevalidation-customer-identity.page').then(
        (m) => m.PrevalidationCustomerIdentityPage,
      ),
    modal_name: ActivationModalId.prevalidationCustomerIdentity,
  },
  {
    component_name: 'activations_postpaid_offer',
    load: () => import('@activations/resources/postpaid-offer/postpaid-offer.page').then((m) => m.PostpaidOfferPage),
    modal_name: ActivationModalId.postpaidOffer,
  },
  {
    component_name: 'activations_customer_data',
    // The constant is spelled with one "d", and the spelling here has to follow it.
    load: () => import('@activations/identity/customer/customer-data.page').then((m) => m.CustomerDataPage),
    modal_name: ActivationModalId.aditionalCustomerData,
  },
  {
    component_name: 'otp_request',
    load: () => import('@activations/identity/otp/request-otp.page').then((m) => m.RequestOtpPage),
    modal_name: ActivationModalId.otpRequest,
  },
  {
    component_name: 'otp_validation',
    load: () => import('@activations/identity/otp/validation-otp.page').then((m) => m.ValidationOtpPage),
    modal_name: ActivationModalId.otpValidation,
  },
  {
    component_name: 'ocr_device_scan',
    load: () => import('@activations/identity/photos/ocr-device-scan.page').then((m) => m.OcrDeviceScanPage),
    modal_name: ActivationModalId.ocrDeviceScan,
  },
  {
    component_name: 'activations_customer_contact_info',
    load: () =>
      import('@activations/identity/customer/customer-contact-info.page').then((m) => m.CustomerContactInfoPage),
    modal_name: ActivationModalId.activationsCustomerContactInfo,
  },
  {
    component_name: 'module_activations_customer_documents_form',
    // The configured name starts with `module_`, unlike the others, and the constant is all lower
    // case.
    load: () => import('@activations/identity/customer/customer-document.page').then((m) => m.CustomerDocumentPage),
    modal_name: ActivationModalId.activationscustomerdocumentsform,
  },
  {
    component_name: 'security_questions',
    // This constant begins with a capital letter, unlike its neighbours.
    load: () => import('@activations/identity/questions/security-questions.page').then((m) => m.SecurityQuestionsPage),
    modal_name: ActivationModalId.SecurityQuestions,
  },
  {
    component_name: 'change_recovery_sim_confirmation',
    load: () =>
      import('@activations/sim-change/change-recovery-sim-confirmation.page').then(
        (m) => m.ChangeRecoverySimConfirmationPage,
      ),
    modal_name: ActivationModalId.changeRecoverySimConfirmation,
  },
  {
    component_name: 'activations_imei_scan',
    // This name has the prefix `activations_`, while `imei_detail` from the same folder has none.
    load: () => import('@activations/devices/imei.page').then((m) => m.ImeiPage),
    modal_name: ActivationModalId.imeiScan,
  },
  {
    component_name: 'register_commissions_detail',
    load: () =>
      import('@activations/commissions/register-commissions-detail.page').then((m) => m.RegisterCommissionsDetailPage),
    modal_name: ActivationModalId.registerCommissionsDetail,
  },
  {
    component_name: 'confirmation_mfs',
    // The step's name and its id say `mfs`, but the screen is found under the wallet account.
    load: () =>
      import('@activations/wallet-account/kuvo-money-account-confirmation.page').then(
        (m) => m.KuvoMoneyAccountConfirmationPage,
      ),
    modal_name: ActivationModalId.confirmationMFS,
  },
  {
    component_name: 'imei_detail',
    load: () => import('@activations/devices/imei-detail.page').then((m) => m.ImeiDetailPage),
    modal_name: ActivationModalId.imeiDetail,
  },
  {
    component_name: 'activations_devices_offer',
    load: () => import('@activations/devices/devices.page').then((m) => m.DevicesPage),
    modal_name: ActivationModalId.devicesOffer,
  },
  {
    component_name: 'technical_support_device',
    load: () => import('@activations/technical-support/device-status.page').then((m) => m.DeviceStatusPage),
    modal_name: ActivationModalId.technicalSupportDevice,
  },
  {
    component_name: 'technical_support_confirmation',
    load: () =>
      import('@activations/technical-support/technical-support-confirmation.page').then(
        (m) => m.TechnicalSupportConfirmationPage,
      ),
    modal_name: ActivationModalId.technicalSupportConfirmation,
  },
  // The confirmation opens these two itself, with the order's answer: a flow that names them ends before them.
  { component_name: 'technical_support_success', modal_name: ActivationModalId.technicalSupportSuccess },
  { component_name: 'technical_support_failed', modal_name: ActivationModalId.technicalSupportFailed },
  {
    component_name: 'owner_validation',
    load: () => import('@account/users-roles/validation-owner.page').then((m) => m.ValidationOwnerPage),
    modal_name: ActivationModalId.ownerValidation,
  },
];
