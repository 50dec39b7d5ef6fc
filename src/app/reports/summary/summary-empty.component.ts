/*
 * Presents a day with nothing to report by filling the single-figure summary with zeros. Title and
 * caption come from getters that look them up in the configuration, so they follow the config
 * input when it changes.
 */
import { Component, Input, inject } from '@angular/core';

import { UtilsService } from '@core/config/utils.service';
import { DailySummaryConfig } from '../reports.service';
import { SummaryComponent } from './summary.component';

/** A day without sales and activations. */
@Component({
  selector: 'kv-summary-empty',
  imports: [SummaryComponent],
  template: `
    <kv-summary
      [title]="title"
      [showTitle]="true"
      value="0"
      [label]="label"
      [showLabel]="true"
      secondaryValue="0"
      [date]="date"
      [showDate]="true"
      [config]="config"
    />
  `,
  styles: ':host { display: block; }',
})
export class SummaryEmptyComponent {
  @Input() config?: DailySummaryConfig;
  /** The reported day, which isn't always today. */
  @Input() date?: string;

  private readonly utilsService = inject(UtilsService);

  protected get title(): string | undefined {
    return this.utilsService.findParameters(this.config?.title, 'activations_title');
  }

  /**
   * Uses the same key as the title but searches totalTransactions, so the two texts can differ.
   * The zero is printed after it in the caption.
   */
  protected get label(): string | undefined {
    return this.utilsService.findParameters(this.config?.totalTransactions, 'activations_title');
  }
}
