/*
 * Shows a week or a month as a chart, as rows and as a total, with the pending transactions beside
 * them. Three loads run apart: the summary depends on the period and is read anew with each change
 * or return to the view, while the sections and the graph's settings are loaded at the start and
 * again only if they failed. `read` puts the entries in order, finds the best one, and prepares
 * the points and rows from the same list.
 */
import { Component, Input, OnChanges, OnDestroy, OnInit, inject, viewChild } from '@angular/core';
import { Subscription } from 'rxjs';

import { ISO_DATE, dayjs } from '@core/format/dates';
import { Loading } from '@core/loading';
import { ChartPoint, placeOfGreatest } from '@kit/chart/chart-point';
import { ChartComponent } from '@kit/chart/chart.component';
import { EmptyStateComponent } from '@kit/empty-state/empty-state.component';
import { EnableComponent } from '@kit/enable/enable.component';
import { RowComponent } from '@kit/row/row.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { ReportPeriodOption } from '../report';
import { ReportsService } from '../reports.service';
import { ErrorStateComponent } from '../summary/error-state.component';
import { amountOf, getDateLabel, total } from './historic-figures';
import { PendingTransactionsComponent } from './pending-transactions.component';

/**
 * Given to the point with the greatest amount; the others get no colour of their own.
 */
const BEST_COLOUR = '#37C846';

/** How the week or the month went. */
@Component({
  selector: 'kv-historic',
  imports: [
    ChartComponent,
    EmptyStateComponent,
    EnableComponent,
    ErrorStateComponent,
    PendingTransactionsComponent,
    RowComponent,
    SkeletonComponent,
  ],
  templateUrl: './historic.component.html',
  styleUrl: './historic.component.scss',
})
export class HistoricComponent implements OnInit, OnChanges, OnDestroy {
  @Input({ required: true }) period!: ReportPeriodOption;

  /** Which sections the user sees. */
  protected readonly config = new Loading(() => this.reportsService.getHistoryConfig());
  protected readonly summary = new Loading(() => this.read());
  protected readonly graph = new Loading(() => this.reportsService.getHistoryGraphConfig());
  /**
   * A template reaches only members of its class, so the imported function is made one.
   */
  protected readonly total = total;

  private readonly reportsService = inject(ReportsService);
  /**
   * Undefined while that component isn't on the page, hence the optional call when the view is
   * entered.
   */
  private readonly pending = viewChild(PendingTransactionsComponent);
  private entries?: Subscription;

  ngOnChanges(): void {
    // `period` is the sole input, so any change calls for a new summary. Angular also calls this
    // before `ngOnInit`, which is why the first summary isn't loaded there.
    void this.loadSummary();
  }

  ngOnInit(): void {
    // Neither of these depends on the period, so a change of it leaves them alone.
    void this.config.load();
    void this.graph.load();
    // Coming back to the view may mean new sales, so the summary and the pending transactions are
    // read again. `ngOnDestroy` must end this subscription, as the service lives on.
    this.entries = this.reportsService.viewEntered.subscribe(() => {
      void this.retry();
      void this.pending()?.load();
    });
  }

  ngOnDestroy(): void {
    this.entries?.unsubscribe();
  }

  protected async retry(): Promise<void> {
    // The summary is always read anew, the other two just after a failure, so a return to the view
    // doesn't fetch settings that are already there.
    await Promise.all([this.loadSummary(), this.config.loadIfFailed(), this.graph.loadIfFailed()]);
  }

  private async loadSummary(): Promise<void> {
    // Without this the amounts of the former period would stay under the new one until the answer
    // comes.
    this.summary.value = undefined;
    await this.summary.load();
  }

  private async read() {
    const { period_id, characteristics } = this.period;
    const period = period_id?.value;
    // One moment serves both the request and the label, so the two can't name different days
    // around midnight.
    const now = dayjs();
    // The summary needs both answers; if either call fails, so does the load.
    const [answer, config] = await Promise.all([
      this.reportsService.getSummary(period!, now.format(ISO_DATE), false),
      this.reportsService.getHistorySummaryConfig(false),
    ]);
    // The latest comes first, and is shown last.
    const data = [...answer].reverse();
    // A place in the reversed list, so it must be found after the turning. Amounts that arrive as
    // 30, 50, 20, 10 are shown as 10, 20, 50, 30, and the best is at place 2, not 1. Points and
    // rows keep this order, so the same place marks the best in both.
    const best = placeOfGreatest(data.map(amountOf));
    const currency = config.formatting.displayCurrency ?? '';
    // A row without a formatted amount shows none, rather than a description and a currency with
    // no number. With "Total", "C$" and "5.00" it reads "Total C$5.00". The message of the best
    // sale goes to the best row alone, and comes from the period's own settings.
    return {
      data,
      config,
      dates: getDateLabel(config.summaryTitle, period, now),
      points: data.map((entry, place): ChartPoint => ({
        label: entry.number_description_short?.value?.toUpperCase() ?? '',
        value: amountOf(entry),
        text: entry.amount?.formattedValue ?? '',
        colour: place === best ? BEST_COLOUR : undefined,
      })),
      rows: data.map(({ number_description, quantity_description, amount_description, amount }, place) => ({
        name: number_description?.formattedValue,
        quantity: quantity_description?.formattedValue,
        // "Total" alone tells nothing.
        amount:
          amount?.formattedValue && [amount_description?.formattedValue, currency + amount.formattedValue].join(' '),
        best: place === best ? characteristics?.formattedValue?.best_sale_message_description : undefined,
      })),
    };
  }
}
