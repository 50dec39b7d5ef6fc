/*
 * Draws the balance text of a header in one of several states. Without a configuration it shows a
 * skeleton, or dashes once `failed` is set. With one, BalanceService decides between the amount
 * and the mask, and the configuration decides which parts appear. A missing amount is a skeleton
 * while a fetch runs and dashes after it: with the currency label '$' that reads '$-----'.
 */
import { Component, Input, inject } from '@angular/core';

import { FitComponent } from '@kit/fit/fit.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { BalanceConfig, BalanceService } from './balance.service';

/** Label and amount of a balance header, or the mask that hides the amount. */
@Component({
  selector: 'kv-balance-amount',
  imports: [FitComponent, SkeletonComponent],
  template: `
    @if (config) {
      @if (config.form.balanceLabel?.show) {
        <kv-fit class="label">{{ config.form.balanceLabel?.label }}</kv-fit>
      }
      @if (balanceService.show) {
        @if (config.form.currency?.show) {
          @let amount = balanceService.balance.data?.formattedValue;
          @if (amount || !balanceService.fetching) {
            <kv-fit class="amount">{{ config.form.currency?.label }}{{ amount ?? '-----' }}</kv-fit>
          } @else {
            <kv-skeleton height="26px" width="140px" />
          }
        }
      } @else if (config.form.hiddenCharset?.show) {
        <kv-fit class="amount">{{ config.form.currency?.label }}{{ config.form.hiddenCharset?.label }}</kv-fit>
      }
    } @else if (failed) {
      <span class="amount">-----</span>
    } @else {
      <kv-skeleton height="15px" width="60%" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      justify-content: center;
      min-width: 0;
      min-height: 52px;
      padding-block: var(--kv-space-1);
    }
    .label {
      font-size: 13px;
      line-height: 1.3;
    }
    .amount {
      font-size: clamp(22px, 7.2vw, 30px);
      font-weight: 750;
      font-variant-numeric: tabular-nums;
      line-height: 1.15;
      letter-spacing: -0.02em;
    }
  `,
})
export class BalanceAmountComponent {
  /**
   * Left undefined by the parent while it loads; nothing of the balance is drawn before it is set.
   */
  @Input() config?: BalanceConfig;
  /** The configuration could not be read. */
  @Input() failed = false;

  /**
   * Read straight from the template, so headers on different screens share the same amount and the
   * same choice to hide it.
   */
  protected readonly balanceService = inject(BalanceService);
}
