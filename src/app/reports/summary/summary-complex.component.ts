/*
 * Lays out two figures side by side, an amount for sales and a count for activations, with an
 * optional title above and an optional date below. Everything arrives through inputs and goes to
 * the template without being computed or formatted here. The commissions link at the bottom gets
 * its part of the configuration and decides for itself whether to show.
 */
import { Component, Input } from '@angular/core';

import { FitComponent } from '@kit/fit/fit.component';
import { DailySummaryConfig } from '../reports.service';
import { CommissionsLinkComponent } from './commissions-link.component';

/** The figures of one column. */
export interface SummaryFigures {
  label?: string;
  /** With its currency. */
  amount: string;
  /**
   * The template below reads this for activations and the amount for sales; the other member of
   * each is not displayed.
   */
  quantity: number;
}

/** The figures of a day with sales and activations. */
@Component({
  selector: 'kv-summary-complex',
  imports: [CommissionsLinkComponent, FitComponent],
  template: `
    @if (showTitle) {
      <h2>{{ title }}</h2>
    }
    <div class="columns">
      <div>
        <p class="caption">{{ sales?.label }}</p>
        <kv-fit class="figure">{{ sales?.amount }}</kv-fit>
      </div>
      <div>
        <p class="caption">{{ activations?.label }}</p>
        <kv-fit class="figure">{{ activations?.quantity }}</kv-fit>
      </div>
    </div>
    @if (showDate) {
      <p class="date">{{ date }}</p>
    }
    <kv-commissions-link [commissions]="config?.commissions" />
  `,
  styleUrl: './summary.scss',
  styles: `
    .columns {
      display: grid;
      grid-template-columns: 1fr 1fr;
      width: 100%;
    }
    .columns > div {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: var(--kv-space-1);
      min-width: 0;
      padding: var(--kv-space-1) var(--kv-space-2);
    }
    .columns > div + div {
      border-inline-start: 1px solid var(--kv-line);
    }
    .figure {
      font-size: 22px;
    }
  `,
})
export class SummaryComplexComponent {
  @Input() title?: string;
  /**
   * Undefined counts as false, so the title stays hidden unless the parent asks for it.
   */
  @Input() showTitle?: boolean;
  @Input() date?: string;
  @Input() showDate?: boolean;
  /**
   * While this is undefined its column remains, with an empty caption and figure, so the grid
   * keeps its two halves.
   */
  @Input() sales?: SummaryFigures;
  @Input() activations?: SummaryFigures;
  @Input() config?: DailySummaryConfig;
}
