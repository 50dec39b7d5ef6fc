/*
 * Fetches the configuration documents and the figures of the reports. The tables at the top name
 * what is taken from each document; DocumentsService turns them into typed views, so a table
 * defines both what is read and the type its users see. Figures come through HttpService, mostly
 * by way of getData, which treats an answer without data as a failure. The periods are cached, and
 * the commissions accept an empty answer, so these two go their own ways.
 */
import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';

import {
  DocumentView,
  ViewTable,
  action,
  dataObjects,
  formObject,
  formatting,
  menuEntry,
} from '@core/config/document-view';
import { ConfigurationDocument, MenuDocument } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { MapperConfigService } from '@core/config/mapper-config.service';
import { ReportPeriod } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { holdsListOrNull } from '@core/http/response-envelope';
import { CommissionPhase, DailyReport, HistoricSummaryEntry, ReportPeriodOption } from './report';

/**
 * In this and the following tables the key is the name used in the app and the argument the name
 * looked up in the document. Renaming a key changes the type for its users; changing an argument
 * changes what is looked up.
 */
const reportsView = {
  selection: menuEntry('reports_period_selection'),
  balance: menuEntry('reports_balance'),
  loginMfs: menuEntry('reports_login_mfs'),
};

/**
 * Two keys differ from what they look up: commissions reads 'commissions_v2', and currency reads
 * 'display_currency', which the other tables call displayCurrency.
 */
const dailySummaryView = {
  title: formObject('summary_title'),
  unifiedTitle: formObject('summary_unified_title'),
  totalSales: formObject('total_sales'),
  totalTransactions: formObject('total_transactions'),
  date: formObject('date'),
  commissions: action('commissions_v2'),
  formatting: { currency: formatting('display_currency') },
};

/**
 * Grouped into forms, actions and formatting, so users reach a caption by its group, such as
 * forms.title. The list of transactions reads this table too, not only the daily report.
 */
const dailyTransactionsView = {
  forms: {
    title: formObject('transaction_detail_title'),
    telephoneIcon: formObject('telephone_icon'),
    simcardIcon: formObject('simcard_icon'),
    phoneNumber: formObject('phone_number'),
    transactionType: formObject('transaction_type'),
    transactionAmount: formObject('transaction_amount'),
    transactionId: formObject('transaction_id'),
    sellerLabel: formObject('seller_label'),
    transactionIdValue: formObject('transaction_id_value'),
    transactionStatus: formObject('transaction_status'),
    transactionStatusValue: formObject('transaction_status_value'),
    transactionDate: formObject('transaction_date'),
    transactionDateValue: formObject('transaction_date_value'),
    transactionDateRange: formObject('transaction_date_range'),
    phoneNumberActivation: formObject('phone_number_activation'),
    phoneNumberTechnicalService: formObject('phone_number_technical_service'),
    transactionSimCard: formObject('transaction_sim_card'),
    emptyDescriptionIcon: formObject('empty_description_icon'),
    emptyMessage: formObject('empty_message'),
    emptyMessageDescription: formObject('empty_message_description'),
    billingAccountActivation: formObject('billing_account_activation'),
    registerType: formObject('register_type'),
  },
  actions: { collapse: action('collapse'), filter: action('filter') },
  formatting: {
    displayCurrency: formatting('display_currency'),
    statusSuccessColor: formatting('status_success_color'),
    statusFailed: formatting('status_failed'),
    statusFailedColor: formatting('status_failed_color'),
    statusSuccess: formatting('status_success'),
  },
  dataObjects: dataObjects(),
};

/**
 * Only the blocks of the historic report. The texts of the summary and the graph come from
 * endpoints of their own, through the two tables below.
 */
const historyView = {
  summary: menuEntry('report_historic_summary'),
  pendingTransactions: menuEntry('report_historic_pending_transactions'),
  graph: menuEntry('report_historic_graph'),
};

/**
 * Labels and formatting for the summary, along with what to show when it is empty. The figures
 * themselves come from getSummary.
 */
const historySummaryView = {
  summaryTitle: formObject('summary_title'),
  transactionTitle: formObject('transaction_title'),
  transactionDetail: formObject('transaction_detail'),
  transactionAmount: formObject('transaction_amount'),
  transactionAmountTotal: formObject('transaction_amount_total'),
  transactionAmountTotalValue: formObject('transaction_amount_total_value'),
  emptyDescriptionIcon: formObject('empty_description_icon'),
  emptyMessage: formObject('empty_message'),
  emptyMessageDescription: formObject('empty_message_description'),
  formatting: { displayCurrency: formatting('display_currency') },
};

/**
 * Besides the currency it takes the separators and the number of decimals, which the summary's
 * table doesn't ask for.
 */
const historyGraphView = {
  graphTitle: formObject('graph_title'),
  formatting: {
    displayCurrency: formatting('display_currency'),
    thousandSeparator: formatting('thousand_separator'),
    decimalsQuantity: formatting('decimals_quantity'),
    decimalsSeparator: formatting('decimals_separator'),
  },
};

/**
 * Derived from the tables, so an entry added there appears in these types without further work.
 */
export type ReportsConfig = DocumentView<typeof reportsView>;
export type DailySummaryConfig = DocumentView<typeof dailySummaryView>;
export type DailyTransactionsConfig = DocumentView<typeof dailyTransactionsView>;
export type HistoryGraphConfig = DocumentView<typeof historyGraphView>;

/**
 * Read once when the module loads, because the fields of the class below already need the
 * addresses while it is constructed.
 */
const { reports: endpoints } = environment.endpoints;

/** The documents and the figures behind the reports tab. Only `showToast: false` keeps a failure silent. */
@Injectable({ providedIn: 'root' })
export class ReportsService {
  /** The tab was entered, or its configuration has changed: what it shows loads again. */
  readonly viewEntered = new Subject<void>();

  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly mapperConfigService = inject(MapperConfigService);

  /**
   * Takes no showToast, unlike the getters that viewer makes.
   */
  readonly getConfig = () => this.documentsService.view(endpoints.getConfig, reportsView);
  /**
   * These getters are made during construction, but a document is requested only when one of them
   * is called.
   */
  readonly getDailySummaryConfig = this.viewer(endpoints.getDailySummaryConfig, dailySummaryView);
  readonly getDailyTransactionsConfig = this.viewer(endpoints.getDailyTransactionsConfig, dailyTransactionsView);
  readonly getHistoryConfig = this.viewer(endpoints.getHistoricConfig, historyView);
  readonly getHistorySummaryConfig = this.viewer(endpoints.getHistoricSummaryConfig, historySummaryView);
  readonly getHistoryGraphConfig = this.viewer(endpoints.getHistoricGraphConfig, historyGraphView);

  /** The optional blocks of the daily report. */
  async getDailyConfig() {
    // This document is a menu and goes through getMenu; the one for commissions is a configuration
    // document and goes through getModule.
    return this.mapperConfigService.getMenu(await this.documentsService.read<MenuDocument>(endpoints.getDailyConfig));
  }

  /** For the phases in which commissions are paid. */
  async getComissionsTransparentsConfig() {
    const document = await this.documentsService.read<ConfigurationDocument>(endpoints.getComissionsConfig);
    return this.mapperConfigService.getModule(document);
  }

  /**
   * Failures aren't caught here: the reports tab looks for status 403 in them to decide on a
   * login.
   */
  async getPeriods(): Promise<ReportPeriodOption[]> {
    // Kept under the path of the endpoint for the configured time, so another entry to the tab
    // within it can do without a request.
    const answer = await this.httpService.getCache<{ data: ReportPeriodOption[] }>(endpoints.getPeriods, {
      key: environment.endpoints.getPath(endpoints.getPeriods),
      cacheTime: environment.cacheTime,
    });
    return answer.response.data;
  }

  /** The date is a local day, "YYYY-MM-DD", here as in the next two. */
  getReport(period: ReportPeriod, date: string, showToast?: boolean) {
    return this.getData<DailyReport>(endpoints.getReport, { period, date }, showToast);
  }

  getSummary(period: ReportPeriod, date: string, showToast?: boolean) {
    // An empty list is a valid summary: getData rejects only data that is missing or otherwise
    // falsy, and [] is neither.
    return this.getData<HistoricSummaryEntry[]>(endpoints.getSummary, { period, date }, showToast);
  }

  /**
   * Typed as unknown, so callers have to establish the shape before they use it.
   */
  getDetail(period: ReportPeriod, date: string, showToast?: boolean) {
    return this.getData<unknown>(endpoints.getDetail, { period, date }, showToast);
  }

  async getComissionsTransparents(): Promise<CommissionPhase[]> {
    const answer = await this.httpService.get<{ data?: CommissionPhase[] }>(endpoints.getComissions, {
      proof: holdsListOrNull,
    });
    // Missing or null data means that there are no phases, where getData would throw.
    return answer.response.data ?? [];
  }

  /**
   * Binds an address and its table into a getter that leaves only showToast to the caller. The
   * const type parameter keeps the table's exact type, so each getter returns its own view.
   */
  private viewer<const V extends ViewTable>(address: string, view: V) {
    return (showToast?: boolean) => this.documentsService.view(address, view, { showToast });
  }

  private async getData<T>(address: string, params?: Record<string, string | number>, showToast?: boolean): Promise<T> {
    const answer = await this.httpService.get<{ data: T }>(address, { options: { params }, showToast });
    // An answer or a response that is missing leads to the error below instead of a TypeError
    // here.
    const data = answer?.response?.data;
    // Nothing sold is a report too, and an empty answer is none.
    if (!data) throw new Error('The answer holds no report');
    return data;
  }
}
