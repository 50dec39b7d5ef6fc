/*
 * Draws the commissions of past months as a chart, with a select for how many months to show. One
 * read brings the configuration and the full history; the history is kept, so another choice only
 * cuts it anew and asks the server for nothing. The read and the select both end in createGraph,
 * which depends on the kept months and the selected number.
 */
import { Component, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { dayjs } from '@core/format/dates';
import { Loading } from '@core/loading';
import { ChartPoint } from '@kit/chart/chart-point';
import { ChartComponent } from '@kit/chart/chart.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SelectComponent, SelectOption } from '@kit/select/select.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { CommissionHistoryPoint, CommissionsService } from './commissions.service';

interface SelectRange {
  /** How many months. */
  value?: number | string;
  label?: string;
  /** Only true itself offers it. */
  active?: boolean;
  is_default?: boolean;
}

/** The store's commissions of the months before. */
@Component({
  selector: 'kv-historical-month-commissions',
  imports: [ChartComponent, LoadFailedComponent, SelectComponent, SkeletonComponent],
  templateUrl: './historical-month-commissions.component.html',
  styleUrl: './historical-month-commissions.component.scss',
})
export class HistoricalMonthCommissionsComponent implements OnInit {
  protected selectOptions: SelectOption[] = [];
  protected selectedOption?: number;
  protected points: ChartPoint[] = [];
  protected readonly history = new Loading(() => this.read());

  private readonly analyticsService = inject(AnalyticsService);
  private readonly commissionsService = inject(CommissionsService);
  protected currency = '';
  private months: CommissionHistoryPoint[] = [];

  ngOnInit(): void {
    void this.history.load();
  }

  /**
   * An arrow field keeps its component when it is handed on as a bare function. Zero goes without
   * the currency sign, as does a missing currency.
   */
  protected readonly scaleLabel = (value: number) => (value ? `${this.currency}${value}` : '0');

  protected onSelectChange(months: unknown): void {
    // Must be set before the graph is drawn and the end date worked out, since both read it.
    this.selectedOption = Number(months);
    this.createGraph();
    void this.analyticsService.track('Commissions Summary Filtered', {
      journey: 'commissions',
      search_query: this.selectOptions.find(({ value }) => value === months)?.name,
      // The later moment first: so the reports have always told it.
      start_date: dayjs().toISOString(),
      end_date: dayjs().subtract(this.selectedOption, 'month').toISOString(),
    });
  }

  private async read(): Promise<MappedModule> {
    const [config, data] = await Promise.all([
      this.commissionsService.getGraphConfig(),
      this.commissionsService.getHistoricalCommissions(),
    ]);
    // The order matters: months and options have to be in place before createGraph, which slices
    // the one by the selection taken from the other.
    this.currency = config.formatting['display_currency']?.value ?? '';
    this.months = data.historical_graph?.attributes ?? [];
    this.mapSelectOptions(config);
    this.createGraph();
    return config;
  }

  private mapSelectOptions({ dataObject }: MappedModule): void {
    const { frontend } = dataObject as { frontend?: { select_ranges?: SelectRange[] } };
    const ranges = (frontend?.select_ranges ?? []).filter(({ active }) => active === true);
    // The range marked as default wins, else the first active one. With no active range nothing is
    // selected, and the graph then shows the whole history.
    const chosen = ranges.find(({ is_default }) => is_default === true) ?? ranges[0];
    // The configuration may give the number of months as text, so "6" becomes 6 both here and in
    // the selection.
    this.selectOptions = ranges.map(({ label, value }) => ({ name: label ?? '', value: Number(value) }));
    this.selectedOption = chosen && Number(chosen.value);
  }

  private createGraph(): void {
    // The history runs from the latest month back, so the cut keeps the newest, and the reversal
    // lets the chart run forward in time. With June, May, April and March and a selection of 3,
    // the points are April, May, June. The slice is a copy, so reversing it leaves the kept months
    // in their order for the next choice. A month without an amount is drawn as 0.
    this.points = this.months
      .slice(0, this.selectedOption)
      .reverse()
      .map(({ month, amount }) => ({
        label: month?.formattedValue ?? '',
        value: Number(amount?.value ?? 0),
        text: amount?.formattedValue ?? '',
      }));
  }
}
