import { ConfiguredIcon, FormObject, KeyValue, WrappedValue } from '@core/config/configuration-document';
import { ActivationFlowType } from '@core/constants/constants';
import { PreloadedCustomer } from '@core/documents/preloaded-customer';
import { DataAnswer, ResponseEnvelope } from '@core/http/response-envelope';
import {
  ActivationOrder,
  ActivationOrderResult,
  CustomerRecord,
  ResourceParameter,
  WelcomePackSummary,
  emptyOrder,
} from './activation-order';
import { StepComponent } from './step-registry';

export interface PlanCharacteristic {
  name?: WrappedValue;
  description?: WrappedValue;
  status?: WrappedValue<unknown>;
  icon?: { value?: ConfiguredIcon };
  details?: { value?: { icon?: ConfiguredIcon; description?: string }[] };
}

export interface PlanPromotions {
  price?: WrappedValue<string | number>;
  promotions?: { attributes?: { description?: WrappedValue }[] };
}

export interface PostpaidOffer {
  id?: WrappedValue;
  name?: WrappedValue;
  price?: WrappedValue<string | number>;
  currency?: WrappedValue;
  status_product?: WrappedValue;
  order?: WrappedValue<string | number>;
  short_name_product?: WrappedValue;
  type?: WrappedValue<string | number>;
  characteristics?: { attributes?: PlanCharacteristic[] };
  description_product?: WrappedValue;
  resources?: { value?: { icon?: ConfiguredIcon }[] };
  /** The answer to the last question for this plan's promotions; nothing after a failure. */
  extras?: PlanPromotions;
  /** False while that question runs. */
  showPromotions?: boolean;
}

export interface CouponResponse {
  id?: WrappedValue;
  amount?: WrappedValue<string | number>;
  status?: WrappedValue;
  type?: WrappedValue;
}

export type CouponAnswer = ResponseEnvelope<{ data?: CouponResponse }>;

/** Sent whole, in the order in which its members were written. */
export interface ConfirmRequestPinData {
  customer_id_number?: string;
  customer_id_type?: string;
  nationality?: string;
  /** The number to bring. */
  customer_msisdn?: string;
  operator_id?: string;
  operator_name?: string;
  [field: string]: string | undefined;
}

export interface RequestPinData {
  document: string;
  /** The number to bring. */
  phone: string;
  /** As the backend writes it. */
  date?: string;
}

export interface PrevalidationRequest {
  customer: { identification?: unknown; identification_type?: unknown; nationality?: unknown };
  resources: { id: string; name: string; type: string; parameters: { name: string; value: unknown }[] }[];
  order: { reference_number: string; date: string; action: string; journey?: string };
}

export type PrevalidationAnswer = DataAnswer<{
  status?: { attributes?: { name?: WrappedValue<unknown>; id?: WrappedValue } };
}>;

/** What the customer was asked and what the backend said of them, for the steps that follow. */
export interface PrevalidationRecord {
  /** The form as it was sent. */
  dataForm: { phone_number?: string; [field: string]: unknown };
  dataPost: PrevalidationRequest | Record<string, never>;
  /** The answer; the request itself where the journey asks the backend nothing. */
  responsePost: PrevalidationAnswer | PrevalidationRequest | Record<string, never>;
}

/** A reported order that is sent again. */
export interface RetryPortabilityItem {
  directRetry: boolean;
  orderData: {
    flowName: string;
    /** Each step has the order as key paths, see `OrderManagerService`. */
    flowTrack: { steps: { stepName?: string; information?: KeyValue[]; [member: string]: unknown }[] };
    [member: string]: unknown;
  };
  customerMsisdn?: string;
}

/** By the backend's own field names, such as "imei" and "brand_id". */
export type WarrantyDevice = Record<string, unknown>;

export interface WarrantyItem {
  /** Always empty. */
  offer?: Record<string, never>;
  device: WarrantyDevice;
  /** Empty, or one record that has the parameters. */
  resources: { parameters: ResourceParameter[] }[];
}

/** A device that the customer leaves for repair. */
export interface TechnicalSupportOrder {
  customer: CustomerRecord;
  /** Always one item. */
  warranty: WarrantyItem[];
  order: { reference_number: string; date: string; action: string; journey: string };
}

export function emptyTechnicalSupportOrder(): TechnicalSupportOrder {
  return {
    customer: {},
    warranty: [{ offer: {}, device: {}, resources: [] }],
    order: { reference_number: '', date: '', action: '', journey: '' },
  };
}

/** Brands and failures are chosen by their id, accessories by their name. */
export interface WarrantyOption {
  name?: string;
  value?: string;
  default: boolean;
  [member: string]: unknown;
}

/** Such as "mm/dd/yyyy", by the customer's members, such as "dob". */
export type DateFormats = Partial<Record<string, string>>;

const national = 'national_id';

/**
 * All that the running journey has learnt, in plain values. The services that the steps work with show parts of it
 * under these names; nobody else keeps anything of a customer.
 */
export interface JourneyRecord {
  /** The course of the flow. An answer may change it for its customer. */
  currentComponentsInFlow: StepComponent[];
  currentFlow?: ActivationFlowType;
  /** The running flow's name in the configuration. */
  currentFlowAllFlow?: string;
  journey?: string;
  transactionType?: string;
  offerType?: string;
  /** The order's action. */
  headerXFunction?: string;
  endPoint?: string;

  nationality?: string;
  typeDocument: string;
  /** The nationality directly followed by the document type. */
  currentUserType: string;
  /** The document number that the prevalidation asked for. */
  currentUserDocument: string;
  /** What the prevalidation asked, and what the backend said to it. */
  dataPrevalidationCustomerIdentity: PrevalidationRecord;
  /** The customer's number to which the code went, as it was typed, and the digits to dial before it. */
  phoneOtp?: string;
  phoneOtpPrefix?: string;

  /** Ties the photos and files of one customer to the order. Another customer has another one. */
  requestId: string;
  /** What was read from the customer's document. */
  dataPreloadedCustomer: PreloadedCustomer;
  /** The customer's data were typed, not read from the document. Written by the identity step. */
  manualInputOCR: boolean;
  /** The backend did not know the customer, and the journey went on with a new one. Written by the identity step. */
  notfounUser: boolean;
  email?: string;

  dataConfirmActivation: ActivationOrder;
  /** How the dates of the order's customer are written: 03/05 alone doesn't tell. Kept by the step that writes one. */
  dateFormats: DateFormats;
  /** The ICC of the SIM being activated. */
  sim?: string;
  welcomePack?: WelcomePackSummary;
  /** The coupon that the customer accepted. */
  coupon?: CouponAnswer;
  /** The device that it was granted for, if for any. */
  couponImei?: string;
  /** The plan that the customer takes. */
  offerSelect?: PostpaidOffer;
  /** What the customer pays for it at first, where that is less, and the words for it. */
  promotionSelect?: { object?: FormObject; price?: string };
  /** As the backend writes it; empty while it is being asked. */
  activationFeeAmount?: string;

  /** The request for the PIN of a portability, and the check of it. */
  requestPin: RequestPinData;
  dataPostConfirmRequestPin?: ConfirmRequestPinData;
  /** Nothing unless the journey repeats a reported order. */
  itemRetryPortability?: RetryPortabilityItem;

  /** A faulty device on its way into repair. */
  dataConfirmOrder: TechnicalSupportOrder;
  /** What the steps offered, to turn chosen ids back into names. */
  listFailures: WarrantyOption[];
  listAccesories: WarrantyOption[];

  /** The order whose contract the customer is signing on the outside page. */
  responseSuccessActivation?: ActivationOrderResult;
}

export const emptyJourney = (): JourneyRecord => ({
  currentComponentsInFlow: [],
  typeDocument: national,
  currentUserType: national,
  currentUserDocument: '',
  dataPrevalidationCustomerIdentity: { dataForm: {}, dataPost: {}, responsePost: {} },
  requestId: '',
  dataPreloadedCustomer: { data: [], validate: false },
  manualInputOCR: false,
  notfounUser: false,
  dataConfirmActivation: emptyOrder(),
  dateFormats: {},
  requestPin: { document: '', phone: '', date: '' },
  dataConfirmOrder: emptyTechnicalSupportOrder(),
  listFailures: [],
  listAccesories: [],
});
