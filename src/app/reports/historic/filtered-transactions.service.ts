/*
 * Fetches transactions by days or those pending, prepares the settings of the filter, and opens
 * the modals for both. `filter` runs the whole course: it opens the filter, waits for its result,
 * and opens the list with it if the user confirmed. `openPending` goes straight to the list and
 * waits until it closes. The configurations pass through `getModule`, and those of the filter are
 * then cut down to the options that the user has access to.
 */
import { Injectable, inject } from '@angular/core';

import { AccessRule } from '@core/access/access-rule';
import { EnableService } from '@core/access/enable.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { ConfigurationDocument, WrappedValue } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { MappedModule, MapperConfigService } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';
import { dayjs } from '@core/format/dates';
import { HttpService } from '@core/http/http.service';
import { ModalsService } from '@core/modals/modals.service';
import { OneAtATime } from '@core/one-at-a-time';
import { HourGroup } from '../cards/hour-rows.component';
import { DateRangeGroup } from '../report';

/**
 * One type or state to filter by. `show` and `access` decide in `getConfigFilter` whether the user
 * gets to see it; an option without `show` is left out.
 */
export interface FilterOption {
  /** "all" stands for any. */
  value: string;
  label?: string;
  show?: boolean;
  access?: AccessRule['access'];
  default?: boolean;
  checked?: boolean;
}

/** What the retailer wants to see. The days are local ones, "YYYY-MM-DD", and both belong to the range. */
export interface ReportFilter {
  startDate: string;
  endDate: string;
  search?: string;
  typesSelected: FilterOption[];
  statusSelected: FilterOption[];
}

/**
 * Limits may come as text or as numbers, so `DateRange` converts them, and takes its own default
 * for one that is missing, zero or unreadable.
 */
export interface ReportFilterSettings {
  /** The longest range, with both its ends. */
  max_range_allowed_days?: number | string;
  /** How far back it may begin, with today. */
  max_date_allowed_days?: number | string;
  transaction_types: FilterOption[];
  transaction_status: FilterOption[];
}

/**
 * The mapped module with `dataObject` narrowed to what the filter needs. `getConfigFilter` fills
 * in both lists, so its readers needn't check for them.
 */
export interface FilterConfig extends Omit<MappedModule, 'dataObject'> {
  dataObject: { frontend: ReportFilterSettings };
}

/**
 * Every part may be missing from the answer, so readers must allow for gaps at each level.
 */
export interface FilteredTransactionsData {
  number_pending_transactions?: WrappedValue<number>;
  transactions?: { attributes?: DateRangeGroup<{ hour_range?: HourGroup }>[] };
}

/** Why a list of transactions is open. */
export enum TransactionsOrigin {
  filter = 'filter',
  pendingTransactions = 'pendingTransactions',
}

/** How the analytics are told of a filter: moments, and only the options' values. */
export const filterEvent = ({ startDate, endDate, typesSelected, statusSelected, search }: ReportFilter) => ({
  journey: 'reports',
  start_date: dayjs(startDate).toISOString(),
  end_date: dayjs(endDate).toISOString(),
  transaction_type: typesSelected.map(({ value }) => value),
  transaction_status: statusSelected.map(({ value }) => value),
  search_query: search,
});

const { reports: endpoints } = environment.endpoints;

/** Transactions beyond the day's report: what is pending, and what the retailer looks for. */
@Injectable({ providedIn: 'root' })
export class FilteredTransactionsService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly documentsService = inject(DocumentsService);
  private readonly enableService = inject(EnableService);
  private readonly httpService = inject(HttpService);
  private readonly mapperConfigService = inject(MapperConfigService);
  private readonly modalsService = inject(ModalsService);
  /**
   * Shared by `filter` and `openPending`, so that a tap on one is also held off while the other is
   * still running.
   */
  private readonly taps = new OneAtATime();

  /** Of the days given; without them what is pending. */
  async getTransactions(days?: { start_date: string; end_date: string }): Promise<FilteredTransactionsData> {
    const answer = await this.httpService.get<{ data: FilteredTransactionsData }>(endpoints.getFilteredTransactions, {
      options: { params: days },
    });
    const data = answer?.response?.data;
    // An answer without data is treated as a failure, so that it can't be mistaken for a list with
    // no transactions.
    if (!data) throw new Error('The answer holds no transactions');
    return data;
  }

  /**
   * An arrow function in a field, so it keeps its `this` even when handed on as a callback.
   */
  readonly getConfigPendingTransactions = () => this.getModule(endpoints.getPendingTransactionsConfig);

  /** With the options that this user may choose. */
  async getConfigFilter(): Promise<FilterConfig> {
    const config = await this.getModule(endpoints.getFilterConfig);
    // The document may lack the settings altogether. The spread below then adds nothing, and both
    // lists come out empty through the default of `admitted`.
    const { frontend } = config.dataObject as { frontend?: Partial<ReportFilterSettings> };
    // Fetched once before the lists are filtered, as `filter` can't wait for a promise per option.
    const user = await this.enableService.getUserAccess();
    const admitted = (options: FilterOption[] = []) =>
      options.filter(({ show, access }) => show && this.enableService.getEnabledSync({ access, ...user }));
    // Builds a new object and leaves the mapped module as it was. The lists must follow the spread
    // of `frontend`, which would otherwise put the unfiltered options back; the limits of the
    // range pass through unchanged.
    return {
      ...config,
      dataObject: {
        frontend: {
          ...frontend,
          transaction_types: admitted(frontend?.transaction_types),
          transaction_status: admitted(frontend?.transaction_status),
        },
      },
    };
  }

  openFilterModal(): Promise<HTMLIonModalElement> {
    return this.modalsService.open({
      id: 'filter-reports',
      // Loaded when the modal opens. The page itself imports this service, so a plain import at
      // the top would make the two files depend on each other in a circle.
      load: () => import('./filter.page').then((module) => module.FilterPage),
      backdropDismiss: false,
    });
  }

  /** Asks which transactions to see, and shows them. */
  async filter(): Promise<void> {
    const ask = async () => {
      const modal = await this.openFilterModal();
      // Resolves as the modal starts to close, so the list needn't wait for the end of the
      // animation.
      const { data, role } = await modal.onWillDismiss<ReportFilter>();
      // Any other role ends the run without a list. Here the run lasts until the list has opened,
      // while `openPending` holds on until it is closed.
      if (role === 'confirm') await this.openTransactions(TransactionsOrigin.filter, data);
    };
    // A failure to open is logged and goes no further, so callers may drop the promise, as the
    // daily report does.
    await this.taps.run(ask).catch(console.warn);
  }

  /** Tells whether the list was open: a second tap opens nothing. */
  async openPending(): Promise<boolean> {
    // Yields true after the list has closed, so a caller that awaits it can then refresh what it
    // shows.
    const look = async () => {
      const modal = await this.openTransactions(TransactionsOrigin.pendingTransactions);
      await modal.onWillDismiss();
      return true;
    };
    // `console.warn` returns undefined, so a failed opening gives false. The strict comparison
    // does the same for a run that didn't take place.
    return (await this.taps.run(look).catch(console.warn)) === true;
  }

  private openTransactions(origin: TransactionsOrigin, filterProps?: ReportFilter): Promise<HTMLIonModalElement> {
    void this.analyticsService.track('Link Clicked', {
      flag: 'Transacciones pendientes',
      journey: 'reports',
      link_url: 'filtered-transactions',
    });
    return this.modalsService.open({
      id: 'transactions',
      load: () => import('./transactions.page').then((module) => module.TransactionsPage),
      componentProps: { origin, filterProps },
      backdropDismiss: false,
    });
  }

  private async getModule(address: string): Promise<MappedModule> {
    return this.mapperConfigService.getModule(await this.documentsService.read<ConfigurationDocument>(address));
  }
}
