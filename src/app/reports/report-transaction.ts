import { KeyValue, WrappedValue } from '@core/config/configuration-document';

/** Which card shows a transaction. */
export const ReportChannel = {
  activations: 'activations',
  sales: 'sales',
  technicalService: 'technical_service',
  manualRegistration: 'manual_registration',
  cashIn: 'cashin',
} as const;
export type ReportChannel = (typeof ReportChannel)[keyof typeof ReportChannel];

export interface AdditionalDataEntry<T = string | number> {
  label?: string;
  formattedValue?: string;
  value?: T;
  /** Whether it is listed among the card's further rows. */
  show?: boolean;
  /** The name of a theme colour. */
  color?: string;
}

/** The journey behind a reported activation. Its steps are found by their names. */
export interface ReportedOrder {
  flowName: string;
  flowTrack: { steps: ReportedStep[] };
  [member: string]: unknown;
}

export interface ReportedStep {
  stepName?: string;
  information?: KeyValue[];
  [member: string]: unknown;
}

/**
 * A transaction as the backend reports it, never changed: its actions send the whole record back and look into it by
 * paths that the configuration names.
 */
export interface ReportTransaction {
  id?: WrappedValue<string | number>;
  type?: WrappedValue;
  subtype?: WrappedValue;
  channel?: WrappedValue;
  /** "credit" brought the store money, "debit" took it. */
  accounting_type?: WrappedValue;
  status?: WrappedValue;
  color?: WrappedValue;
  color_type?: WrappedValue;
  seller?: WrappedValue;
  date?: WrappedValue;
  description?: WrappedValue;
  /** Both have the same keys: one to compute with, one to show. */
  additional_data?: { value?: AdditionalValues; formattedValue?: AdditionalTexts };
  [member: string]: unknown;
}

export type AdditionalValues = Record<string, unknown> & {
  amount?: WrappedValue<number | string>;
  customer_msisdn?: WrappedValue;
  order_data?: ReportedOrder;
};

interface NamedTexts {
  amount?: AdditionalDataEntry;
  customer_msisdn?: AdditionalDataEntry<string>;
  billing_account?: AdditionalDataEntry<string>;
  currency?: AdditionalDataEntry;
  product_id?: AdditionalDataEntry;
  order_date?: AdditionalDataEntry<string>;
  dui?: AdditionalDataEntry<string>;
  order_data?: ReportedOrder;
}

export type AdditionalTexts = Record<string, AdditionalDataEntry | ReportedOrder | undefined> & NamedTexts;

/** The channel's own spelling varies in case and blanks; nothing for one that has no card. */
export function channelOf({ channel }: ReportTransaction): ReportChannel | undefined {
  const name = channel?.value?.toLowerCase().trim();
  return Object.values(ReportChannel).find((known) => known === name);
}

/** Whether the transaction brought the store money or took it; nothing for any other word. */
export function accountingOf({ accounting_type }: ReportTransaction): 'credit' | 'debit' | undefined {
  const name = accounting_type?.value?.trim().toLowerCase();
  return name === 'credit' || name === 'debit' ? name : undefined;
}

/** What a card lists after its own rows, in the backend's order. */
export function additionalRows({ additional_data }: ReportTransaction): AdditionalDataEntry[] {
  const entries = Object.values(additional_data?.formattedValue ?? {}) as (AdditionalDataEntry | null)[];
  return entries.filter((entry): entry is AdditionalDataEntry => !!entry?.show && !!entry.formattedValue);
}
