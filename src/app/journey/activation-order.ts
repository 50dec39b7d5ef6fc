import { WrappedValue } from '@core/config/configuration-document';

/** Named values that the steps of a journey add to the line being activated, such as "icc". */
export interface ResourceParameter {
  name: string;
  value: string | number | boolean | undefined;
}

export interface ActivationOrderItem {
  /** The plan or pack that goes with the line. */
  offer: { id?: string; name?: string; price?: string; promotionPrice?: string };
  /** The handset. */
  offer_device?: { id?: string; name?: string };
  /** Empty, or one record that has the parameters. */
  resources: { parameters: ResourceParameter[] }[];
}

/** What a journey collects and its confirmation posts. */
export interface ActivationOrder {
  /** The backend's own field names, filled by the identity and contact steps. */
  customer: CustomerRecord;
  /** Always one item. */
  activation: ActivationOrderItem[];
  order: { reference_number: string; date: string; action: string; journey: string };
}

export interface CustomerRecord {
  identification?: string;
  identification_type?: string;
  identification_issue_date?: string;
  nationality?: string;
  first_name?: string;
  second_name?: string;
  surname?: string;
  second_surname?: string;
  dob?: string;
  email?: string;
  address?: { street?: string; state?: string; city?: string; [member: string]: unknown };
  manual_input?: boolean;
  [member: string]: unknown;
}

export function emptyOrder(): ActivationOrder {
  return {
    customer: {},
    activation: [{ offer: {}, offer_device: {}, resources: [] }],
    order: { reference_number: '', date: '', action: '', journey: '' },
  };
}

export const parametersOf = (order: ActivationOrder): readonly ResourceParameter[] =>
  order.activation[0]?.resources[0]?.parameters ?? [];

export const parameterOf = (order: ActivationOrder, name: string) =>
  parametersOf(order).find((parameter) => parameter.name === name)?.value;

/** The list with each given entry in the place of the one that had its name, or else at the end. */
export function withParameters(
  list: readonly ResourceParameter[],
  entries: readonly ResourceParameter[],
): ResourceParameter[] {
  const result = list.map((entry) => ({ ...entry }));
  for (const entry of entries) {
    const place = result.findIndex(({ name }) => name === entry.name);
    result.splice(place < 0 ? result.length : place, place < 0 ? 0 : 1, { ...entry });
  }
  return result;
}

/** Writes parameters and leaves everything else of the order as it is. */
export function writeParameters(order: ActivationOrder, entries: readonly ResourceParameter[]): void {
  const [item] = order.activation;
  item.resources = [
    { ...item.resources[0], parameters: withParameters(parametersOf(order), entries) },
    ...item.resources.slice(1),
  ];
}

/** Writes parameters and keeps nothing else of the line but its offer: a handset that was chosen before is dropped. */
export function writeParametersBesideOffer(order: ActivationOrder, entries: readonly ResourceParameter[]): void {
  const parameters = withParameters(parametersOf(order), entries);
  order.activation = [{ offer: { ...order.activation[0]?.offer }, offer_device: {}, resources: [{ parameters }] }];
}

/** The chosen welcome pack, as the confirmation and the ticket show it. */
export interface WelcomePackSummary {
  id?: string;
  name?: string;
  description?: string;
  category?: string;
  price?: string;
  promo?: string;
  /** Addresses of icons. */
  resources?: string[];
  validity?: string;
}

interface Nested<T> {
  attributes?: T;
}

/** The answer to an activation order. The backend nests every record in `attributes`. */
export interface ActivationOrderResult {
  transaction_date?: WrappedValue;
  transaction_id?: WrappedValue;
  customer?: Nested<Record<string, WrappedValue | undefined>>;
  order?: Nested<{
    reference_number?: WrappedValue;
    date?: WrappedValue;
    action?: WrappedValue;
    billing_account?: WrappedValue;
  }>;
  activation?: Nested<{
    resources?: Nested<{ parameters?: Nested<Record<string, WrappedValue | undefined>> }>;
  }>;
  electronic_billing_status?: Nested<{ description?: WrappedValue }>;
  [member: string]: unknown;
}

export const resultParameter = (result: ActivationOrderResult | undefined, name: string): WrappedValue | undefined =>
  result?.activation?.attributes?.resources?.attributes?.parameters?.attributes?.[name];

export const activatedNumber = (result: ActivationOrderResult | undefined) => resultParameter(result, 'msisdn');
