import { WrappedValue } from '@core/config/configuration-document';
import { ReportPeriod } from '@core/constants/constants';
import { ReportTransaction } from './report-transaction';

/** One entry of the list from which the retailer picks what to see. */
export interface ReportPeriodOption {
  period_id?: WrappedValue<ReportPeriod>;
  short_name?: WrappedValue;
  icon?: WrappedValue<{ url?: string }>;
  menus_type?: WrappedValue<'module_report_daily' | 'module_report_historic'>;
  characteristics?: {
    formattedValue?: {
      /** How many days before today the reported day lies; what is no number counts as 0. */
      subtract?: string | number;
      best_sale_message_description?: string;
    };
  };
}

export interface DailySummaryEntry {
  transaction_type?: {
    value?: 'activation' | 'sales';
    /** Only the first counts. */
    attributes?: {
      quantity?: { formattedValue?: number };
      currency?: WrappedValue;
      amount?: WrappedValue<number>;
    }[];
  };
}

/** The transactions of an hour, of a day, or of the hours of a day. */
export interface DateRangeGroup<T = ReportTransaction> {
  date_range?: { formattedValue?: string; attributes?: T[] };
}

export interface DailyReport {
  summary?: { attributes?: DailySummaryEntry[] };
  /** One group an hour, in the order in which they are shown. */
  details?: { attributes?: DateRangeGroup[] };
}

/** A week or a month of the historic report. */
export interface HistoricSummaryEntry {
  number_description?: WrappedValue;
  number_description_short?: WrappedValue;
  quantity_description?: WrappedValue;
  amount_description?: WrappedValue;
  amount?: WrappedValue<number | string>;
}

/** What a phase of the commission programme pays, and when. */
export interface CommissionPhase {
  phase_id?: WrappedValue<string | number>;
  total_amount?: WrappedValue<number>;
  total_sims?: WrappedValue<number>;
  sims_amount?: WrappedValue<number>;
  total_phones?: WrappedValue<number>;
  phones_amount?: WrappedValue<number>;
  start_date?: WrappedValue;
  payment_start_date?: WrappedValue;
  payment_end_date?: WrappedValue;
  activations_month?: WrappedValue;
  next_activations_month?: WrappedValue;
}
