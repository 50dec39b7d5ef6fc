/** The ids under which journey screens open as modals. */
export const ActivationModalId = {
  detail: 'activations_detail',
  failed: 'activations_failed',
  success: 'activations_success',
  customerIdentify: 'activations_customer_identify',
  welcomePack: 'activations_welcome_pack',
  resourceEligibility: 'activations_resource_eligibility',
  ocrDocumentValidation: 'ocr_document_validation',
  failedAttemptsError: 'failed_attempts_error',
  processing: 'processing',
  activationPortabilityFlow: 'activation_portability_flow',
  confirmRequestPin: 'portability_confirm_request_pin',
  requestPin: 'portability_request_pin',
  requestPinSuccess: 'portability_request_pin_success',
  dinamicSignature: 'dinamic_signature',
  ocrProfilePicturePage: 'activations_ocr_profile_picture',
  prevalidationCustomerIdentity: 'prevalidation_customer_identity',
  postpaidOffer: 'activations_postpaid_offer',
  changeRecoverySimConfirmation: 'change_recovery_sim_confirmation',
  changeRecoverySimSuccess: 'change_recovery_sim_success',
  changeRecoverySimFailed: 'change_recovery_sim_failed',
  imeiScan: 'activations_imei_scan',
  devicesOffer: 'activations_devices_offer',
  aditionalCustomerData: 'activations_customer_data',
  kuvoMoneyForm: 'activations_kuvo_money',
  kuvoMoneySuccess: 'activations_kuvo_money_success',
  kuvoMoneyFailed: 'activations_kuvo_money_failed',
  otpRequest: 'otp_request',
  otpValidation: 'otp_validation',
  otpFailed: 'otp_failed',
  ownerValidation: 'owner_validation',
  imeiDetail: 'imei_detail',
  ocrDeviceScan: 'ocr_device_scan',
  technicalSupportConfirmation: 'technical_support_confirmation',
  technicalSupportSuccess: 'technical_support_success',
  technicalSupportFailed: 'technical_support_failed',
  technicalSupportDevice: 'technical_support_device',
  activationsCustomerContactInfo: 'activations_customer_contact_info',
  activationscustomerdocumentsform: 'module_activations_customer_documents_form',
  SecurityQuestions: 'security_questions',
  confirmationMFS: 'confirmation_mfs',
  successMFS: 'success_mfs',
  failedMFS: 'failed_mfs',
  digitalCashPage: 'digital_cash_page',
  registerCommissionsDetail: 'register_commissions_detail_page',
  registerCommissionsSuccess: 'register_commissions_success_page',
} as const;

/** Errors of the account-link login. */
export enum LinkAccountError {
  /**
   * Counting from 1 keeps both members truthy, so a plain truth test can tell an error from none.
   */
  timeError = 1,
  linkAccountSameUsersIdsError = 2,
}

/**
 * The activation flows as configuration, flow engine and analytics name them. The wallet account opened on the
 * activation road is "msf activation", the one of the wallet tab "mfs activation".
 */
export const ActivationFlowType = {
  newActivation: 'new_activation',
  portabilityActivation: 'portability_activation',
  changeRecoverySim: 'reposition',
  migrationPreToPost: 'preToPost',
  registration: 'registration',
  keepnumber: 'keepnumber',
  simBlock: 'sim_block',
  kuvoMoney: 'msf activation',
  deviceRegistration: 'device registration',
  technicalSupport: 'technical support',
  kuvoMoneyMFS: 'mfs',
  kuvoMoneyMFSActivation: 'mfs activation',
  kuvoMoneyMFSValidation: 'mfs validation',
  manualRegistrationCommissions: 'manual registration RQV Coupons',
} as const;
/**
 * The union of the values above, under the same name as the object: a new flow added there is
 * accepted here at once. It depends on `as const`, without which the type would widen to any
 * string.
 */
export type ActivationFlowType = (typeof ActivationFlowType)[keyof typeof ActivationFlowType];

export const ValidityAttribute = { validity: 'validity' } as const;
/** Marks best sellers. */
export const SuggestedAttribute = { suggested: 'suggested' } as const;

/** By the connection type that the network status reports. */
export const NetworkConnectionType = {
  wifi: 'wifi',
  cellular: 'mobile',
  none: 'not_available',
  unknown: 'not_available',
  ethernet: 'ethernet',
} as const;

/**
 * Describes which content cards a place asks for. The two optional fields narrow the choice
 * further and are left out where a place has no such condition, as in the notification center's
 * filter.
 */
export interface ContentCardFilter {
  typeContentCard?: string;
  destination_name?: string;
  /**
   * The card types that a place accepts. All three filters below list "both" next to their own
   * type, so a card of that type suits pages and the notification center alike.
   */
  type: readonly string[];
}
/**
 * Annotated with the interface instead of `as const`, so the filters share one type and can be
 * passed to the same code.
 */
export const ActivationPageCardFilter: ContentCardFilter = {
  typeContentCard: 'ab-banner',
  destination_name: 'activation_page',
  type: ['page', 'both'],
};
export const NotificationCenterCardFilter: ContentCardFilter = { type: ['notification_center', 'both'] };
/**
 * Differs from the activation page's filter in `destination_name` alone; a change to the banner
 * type probably concerns both.
 */
export const SalesPageCardFilter: ContentCardFilter = {
  typeContentCard: 'ab-banner',
  destination_name: 'sales_page',
  type: ['page', 'both'],
};

/**
 * The paths carry no leading slash. Those that take an id or an amount end in a slash, so the
 * value is simply appended: `salesTopup` followed by 50 gives "sales/topups/50". Several paths
 * begin with another one, "sales/packages/" with "sales/packages" and with "sales", so code that
 * matches by prefix has to try the longer ones first.
 */
export const DeepLinkPath = {
  sales: 'sales',
  salesPackages: 'sales/packages',
  salesTopups: 'sales/topups',
  /** Followed by a package id. */
  salesPackage: 'sales/packages/',
  /** Followed by an amount. */
  salesTopup: 'sales/topups/',
  reports: 'reports',
  account: 'account',
  viafirma: 'callbackviafirma',
} as const;

/**
 * Keys and values differ in spelling, so compare data with the values and never with the key
 * names. The wallet is written with an underscore here but with a hyphen in `AppTab`; the two
 * can't stand in for each other.
 */
export const PaymentMethodType = {
  QR: 'qr_payment',
  CreditCard: 'credit_card',
  KuvoMoney: 'kuvo_money',
  CashPayment: 'cash_payment',
  Loan: 'loan',
  bankDeposit: 'bank_deposit',
} as const;

/**
 * The numbers are written out, so reordering the members doesn't change them. As a numeric enum it
 * also maps back, `ReportPeriod[2]` being "weekly", and therefore `Object.keys` lists six entries
 * for the three periods.
 */
export enum ReportPeriod {
  daily = 1,
  weekly = 2,
  monthly = 3,
}

/**
 * Keys equal values here, and `as const` keeps each value a literal type, so a comparison with a
 * misspelt platform can fail at compile time.
 */
export const PlatformName = { web: 'web', android: 'android', ios: 'ios' } as const;
export const ProductStatus = { active: 'active', inactive: 'inactive' } as const;
export const ProductKind = { recharge: 'recharge', package: 'package' } as const;
/**
 * Upper case throughout, and matched exactly: a lower-case spelling is a different value.
 */
export const PurchaseStatus = {
  PURCHASE_IN_PROGRESS: 'PURCHASE_IN_PROGRESS',
  PURCHASE_TIMEOUT: 'PURCHASE_TIMEOUT',
} as const;
/**
 * "activation_portability" has its words the other way round from the flow type
 * "portability_activation". They belong to separate sets of values, and a comparison between them
 * never matches.
 */
export const RequestPinFlow = {
  independent: 'independent',
  activationPortability: 'activation_portability',
} as const;
/**
 * The values are in lower case, and the wallet's has a hyphen, so it can't be read as a plain
 * property name.
 */
export const AppTab = {
  account: 'account',
  sales: 'sales',
  reports: 'reports',
  activations: 'activations',
  kuvoMoney: 'kuvo-money',
} as const;
/** The backend spells it so. */
export const AssistantUserType = { assitant: 'ASSITANT' } as const;
/**
 * The values mix no spelling with the keys: `pinReset` stands for "PIN_RESET", so a status must be
 * compared with the value.
 */
export const ResultStatus = { pinReset: 'PIN_RESET', success: 'SUCCESS' } as const;
export const LoanHistoryKind = { CREDIT_HISTORY: 'CREDIT_HISTORY', OTHER: 'OTHER' } as const;

/** States of a store credit; compared without regard to case. */
export const LoanStatus = {
  VENCIDO: 'VENCIDO',
  VENCE_HOY: 'VENCE HOY',
  SALDADO: 'PAGADO',
  ACTIVO: 'ACTIVO',
} as const;
