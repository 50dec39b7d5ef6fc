import { RoleEntry } from '@core/access/access-rule';
import { KeyValue } from '@core/config/configuration-document';
import { ReportTransaction } from '../report-transaction';
import { getValue } from './transaction-values';

export interface ActionEnableRule {
  /** A path into the transaction. */
  key: string;
  values?: 'not_empty' | unknown[];
}

/** Something that can be done with a reported transaction. */
export interface ReportAction {
  /** By which the backend knows it. */
  name?: string;
  label?: string;
  /** What a press does; one that the app doesn't know does nothing. */
  subtype?: string;
  access?: RoleEntry[];
  /** One of them has to hold. */
  enable_by?: ActionEnableRule[];
  parameters?: KeyValue[];
}

/** The actions of one kind of transaction. */
export interface TransactionDetailType {
  transaction_detail_type?: string;
  transactionDetailSubtype?: string;
  actions?: ReportAction[];
}

/** Whether the transaction is in a state that allows the action. */
export function isEnabled({ enable_by }: ReportAction, item: ReportTransaction): boolean {
  return !!enable_by?.some(({ key, values }) => {
    const value = getValue(item, key);
    return values === 'not_empty' ? !!value : Array.isArray(values) && values.includes(value);
  });
}
