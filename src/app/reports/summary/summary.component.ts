/*
 * Shows one main figure with an optional title, caption and date, and the commissions link below
 * them. Each show flag hides its line when left out, while the figure has no such flag.
 */
import { Component, Input } from '@angular/core';

import { FitComponent } from '@kit/fit/fit.component';
import { DailySummaryConfig } from '../reports.service';
import { CommissionsLinkComponent } from './commissions-link.component';

/** The figure of a day on which the store only sold or only activated. */
@Component({
  selector: 'kv-summary',
  imports: [CommissionsLinkComponent, FitComponent],
  template: `
    @if (showTitle) {
      <h2>{{ title }}</h2>
    }
    <kv-fit class="figure">{{ value }}</kv-fit>
    @if (showLabel) {
      <p class="caption">{{ label }} {{ secondaryValue }}</p>
    }
    @if (showDate) {
      <p class="date">{{ date }}</p>
    }
    <kv-commissions-link [commissions]="config?.commissions" />
  `,
  styleUrl: './summary.scss',
})
export class SummaryComponent {
  @Input() title?: string;
  @Input() showTitle?: boolean;
  /**
   * Printed as it is given, so a currency or grouping must already be in the string.
   */
  @Input() value?: string | number;
  @Input() label?: string;
  @Input() showLabel?: boolean;
  /**
   * Printed after the label in the same line, so it is hidden too when showLabel is off.
   */
  @Input() secondaryValue?: string | number;
  @Input() date?: string;
  @Input() showDate?: boolean;
  @Input() config?: DailySummaryConfig;
}
