/*
 * Shows the report of one day: its sales and activations, its transactions by hour, and the
 * optional blocks around them. A new period, a return to the view or a refresh leads to `load`,
 * which empties the report, looks up the blocks on the side and reads the report anew. `read`
 * gathers the report and its headings together and turns them into the one object that the
 * template shows. While the component is only a skeleton, it neither loads by itself nor listens.
 */
import { Component, Input, OnChanges, OnDestroy, OnInit, SimpleChanges, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Subscription, merge } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { MappedMenu } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { ReportPeriod } from '@core/constants/constants';
import { ISO_DATE, dayjs } from '@core/format/dates';
import { Loading } from '@core/loading';
import { EmptyStateComponent } from '@kit/empty-state/empty-state.component';
import { IconComponent } from '@kit/icon/icon.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { ReportActionService } from '@session/report-action.service';
import { TransactionActionsService } from '../actions/transaction-actions.service';
import { HourGroup, HourRowsComponent } from '../cards/hour-rows.component';
import { FilteredTransactionsService } from '../historic/filtered-transactions.service';
import { PendingTransactionsComponent } from '../historic/pending-transactions.component';
import { ReportPeriodOption } from '../report';
import { ReportsService } from '../reports.service';
import { ErrorStateComponent } from '../summary/error-state.component';
import { SummaryComplexComponent } from '../summary/summary-complex.component';
import { SummaryEmptyComponent } from '../summary/summary-empty.component';
import { SummaryComponent } from '../summary/summary.component';
import { dayFigures } from './daily-figures';

/** One day's figures and transactions. */
@Component({
  selector: 'kv-daily',
  imports: [
    EmptyStateComponent,
    ErrorStateComponent,
    HourRowsComponent,
    IconComponent,
    IonButton,
    PendingTransactionsComponent,
    SkeletonComponent,
    SummaryComplexComponent,
    SummaryComponent,
    SummaryEmptyComponent,
  ],
  templateUrl: './daily.component.html',
  styleUrl: './daily.component.scss',
})
export class DailyComponent implements OnInit, OnChanges, OnDestroy {
  @Input() period?: ReportPeriodOption;
  /** Only its placeholders, while the tab still loads. */
  @Input() skeleton = false;

  /**
   * Passed as a function, since `read` uses the services injected below, which aren't set yet when
   * this field is.
   */
  protected readonly report = new Loading(() => this.read());
  /** The optional blocks; nothing until it is known which this user sees. */
  protected config?: MappedMenu;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly filteredTransactionsService = inject(FilteredTransactionsService);
  private readonly reportActionService = inject(ReportActionService);
  private readonly reportsService = inject(ReportsService);
  private readonly transactionActionsService = inject(TransactionActionsService);
  private readonly utilsService = inject(UtilsService);
  /**
   * Stays unset in a skeleton, hence the optional call in `ngOnDestroy`.
   */
  private reloads?: Subscription;

  ngOnChanges({ period }: SimpleChanges): void {
    // Angular calls this before `ngOnInit`, so the first load starts here and `ngOnInit` needs
    // none of its own. A change of `skeleton` alone loads nothing.
    if (period && this.period && !this.skeleton) void this.load();
  }

  ngOnInit(): void {
    if (this.skeleton) return;
    // Both sources lead to the same full load. The subscription outlives the component unless
    // `ngOnDestroy` ends it, as the streams belong to services.
    this.reloads = merge(this.reportsService.viewEntered, this.reportActionService.refresh$).subscribe(
      () => void this.load(),
    );
  }

  ngOnDestroy(): void {
    this.reloads?.unsubscribe();
  }

  protected async load(): Promise<void> {
    // Emptied first, so that the figures of the former day don't stand under a new period while
    // the next ones are on their way.
    this.report.value = undefined;
    // Not awaited: the optional blocks must not hold up the report, and `findBlocks` catches its
    // own failure, so no rejection is left unhandled.
    void this.findBlocks();
    await this.report.load();
  }

  protected filter(): void {
    // Neither call is awaited. The filter opens whether or not the event has been sent.
    void this.analyticsService.track('Link Clicked', { journey: 'reports', flag: 'FILTRAR', link_url: 'filter' });
    void this.filteredTransactionsService.filter();
  }

  /** The same heading has a text for sales and one for activations. */
  protected textOf(heading: FormObject | undefined, key: 'topup_title' | 'activations_title'): string | undefined {
    return this.utilsService.findParameters(heading, key);
  }

  /** Without them the report stands all the same; the failed call has shown its message. */
  private async findBlocks(): Promise<void> {
    // A failed or empty answer keeps the blocks of an earlier load, so a reload without connection
    // doesn't make them vanish.
    this.config = (await this.reportsService.getDailyConfig().catch(() => undefined)) ?? this.config;
  }

  private async read() {
    // Taken once, before the requests. The day asked for and the two dates shown then agree, even
    // if midnight passes while the answers are awaited.
    const day = this.reportedDay();
    const period = this.period?.period_id?.value ?? ReportPeriod.daily;
    try {
      // The first three calls must succeed, or the whole report fails. The result of the fourth is
      // dropped here, and its own `catch` keeps it from rejecting the others.
      const [report, summary, transactions] = await Promise.all([
        this.reportsService.getReport(period, day.format(ISO_DATE), false),
        this.reportsService.getDailySummaryConfig(false),
        this.reportsService.getDailyTransactionsConfig(false),
        // Fetched here once, not by each card; the day stands without.
        this.transactionActionsService.getActions().catch(() => []),
      ]);
      // Throws when the report has a summary but lacks the sales or the activations. Inside the
      // `try`, this counts as a failed load like any failed request.
      const figures = dayFigures(report);
      this.track(figures);
      // Without figures the spread at the end adds nothing, so `sales` and `activations` are
      // absent from the object. A report without details gives an empty list of hours, and a
      // detail without a range an empty group.
      return {
        summary,
        transactions,
        date: day.format('MMM DD YYYY'),
        longDate: day.format('dddd DD/MMM/YYYY'),
        hours: (report.details?.attributes ?? []).map(({ date_range }): HourGroup => date_range ?? {}),
        ...(figures && {
          sales: { ...figures.sales, label: this.textOf(summary.unifiedTitle, 'topup_title') },
          activations: { ...figures.activations, label: this.textOf(summary.unifiedTitle, 'activations_title') },
        }),
      };
    } catch (error) {
      void this.analyticsService.track('Sales List Failed', {
        journey: 'reports',
        error_message: 'Error loaded List',
      });
      // Thrown on after the event is sent, so that `report` learns of the failure; swallowed here,
      // it would look like a load that succeeded with no value.
      throw error;
    }
  }

  /** On the device's own calendar. */
  private reportedDay() {
    // A period without this setting gives NaN, which the next line turns into 0, that is today.
    // With "1" on 2026-03-05 the report is that of 2026-03-04.
    const days = Number(this.period?.characteristics?.formattedValue?.subtract);
    return dayjs().subtract(days || 0, 'day');
  }

  private track(figures: ReturnType<typeof dayFigures>): void {
    const properties = { journey: 'reports', date_range: '1 day' };
    // Sales and activations are told apart as two events of the same name, and a column that
    // counted nothing sends none. A day with 3 sales and no activations sends one event; a report
    // without figures sends none.
    if (figures && figures.sales.quantity > 0) {
      void this.analyticsService.track('Sales Summary Loaded', {
        ...properties,
        sales_amount: figures.sales.value,
        sales_count: figures.sales.quantity,
      });
    }
    // The amount goes out here as the text shown, with its currency, while the sales above send
    // the bare number.
    if (figures && figures.activations.quantity > 0) {
      void this.analyticsService.track('Sales Summary Loaded', {
        ...properties,
        activation_commissions: figures.activations.amount,
        activation_count: figures.activations.quantity,
      });
    }
  }
}
