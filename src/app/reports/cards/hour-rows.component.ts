import { ChangeDetectionStrategy, Component, Input, OnChanges } from '@angular/core';

import { ReportChannel, ReportTransaction, channelOf } from '../report-transaction';
import { DailyTransactionsConfig } from '../reports.service';
import { TransactionCardComponent } from './transaction-card.component';

/** The transactions of an hour, which is named as in "10:00 AM". */
export interface HourGroup {
  formattedValue?: string;
  attributes?: ReportTransaction[];
}

/** Hour by hour, each transaction on the card of its channel. One without a card takes no room. */
@Component({
  selector: 'kv-hour-rows',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [TransactionCardComponent],
  template: `
    @for (hour of hours; track $index) {
      <section
        class="hour"
        [style.min-height.px]="heights[$index]"
        (contentvisibilityautostatechange)="onNear($index, $event)"
      >
        <h3>{{ hour.label }}</h3>
        <div [class.kv-list]="hour.items.length">
          @for (item of heights[$index] ? [] : hour.items; track item) {
            @switch (channelOf(item)) {
              @case (channels.activations) {
                <kv-activation-detail [item]="item" [transactionsConfig]="transactionsConfig" />
              }
              @case (channels.sales) {
                <kv-sales-detail [item]="item" [transactionsConfig]="transactionsConfig" />
              }
              @case (channels.technicalService) {
                <kv-technical-service-detail [item]="item" [transactionsConfig]="transactionsConfig" />
              }
              @case (channels.manualRegistration) {
                <kv-manual-registration [item]="item" [transactionsConfig]="transactionsConfig" />
              }
              @case (channels.cashIn) {
                <kv-cashin-detail [item]="item" [transactionsConfig]="transactionsConfig" />
              }
            }
          }
        </div>
      </section>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--kv-space-3);
    }
    .hour {
      display: grid;
      grid-template-columns: minmax(40px, max-content) minmax(0, 1fr);
      gap: var(--kv-space-2);
      // Out of sight it costs nothing but its height.
      content-visibility: auto;
      contain-intrinsic-block-size: auto 64px;
      // For the shadow.
      overflow-clip-margin: 16px;
    }
    h3 {
      min-height: 34px;
      padding-top: var(--kv-space-3);
      color: var(--kv-text-soft);
      font-size: 13px;
      font-weight: 600;
      line-height: 1.3;
      font-variant-numeric: tabular-nums;
      white-space: pre;
    }
  `,
})
export class HourRowsComponent implements OnChanges {
  @Input({ required: true }) groups: readonly HourGroup[] = [];
  @Input({ required: true }) transactionsConfig!: DailyTransactionsConfig;
  /** Keeps only the cards that are in sight or near it: a thousand of them hold up a slow phone when they go. */
  @Input() isLong = false;

  /** Of the hours that have lost their cards. */
  protected heights: (number | undefined)[] = [];
  protected hours: { label: string; items: ReportTransaction[] }[] = [];
  protected readonly channels = ReportChannel;
  protected readonly channelOf = channelOf;

  ngOnChanges(): void {
    this.hours = this.groups.map(({ formattedValue, attributes }) => ({
      label: displayHour(formattedValue),
      items: (attributes ?? []).filter((item) => channelOf(item)),
    }));
    this.heights.length = Math.min(this.heights.length, this.hours.length);
  }

  protected onNear(place: number, event: Event): void {
    if (!this.isLong) return;
    const section = event.currentTarget as HTMLElement;
    // An opened card stays as the retailer left it.
    const isFar =
      (event as ContentVisibilityAutoStateChangeEvent).skipped && !section.querySelector('[aria-expanded="true"]');
    this.heights[place] = isFar ? section.offsetHeight : undefined;
  }
}

/** On two lines; a text that names no half of the day is no hour. */
export function displayHour(text = ''): string {
  const half = ['AM', 'PM'].find((one) => text.includes(one));
  return half ? text.replace(` ${half}`, `\n${half}`) : '';
}
