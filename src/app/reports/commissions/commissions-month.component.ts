/*
 * Shows the month's earnings of the store, with a subtitle and its position, each only if its form
 * is enabled. On start the component loads once through a Loading, whose value and state decide
 * between figures, retry and skeleton. The read fetches the configuration and the figures
 * together, rejects an answer without an amount, reports the summary to analytics and returns
 * texts that are ready to show.
 */
import { Component, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { fillWhole } from '@core/format/template';
import { Loading } from '@core/loading';
import { FitComponent } from '@kit/fit/fit.component';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { priceText } from '@kit/result/amounts';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { CommissionsService } from './commissions.service';

/** What the store has earned this month, and its place in the programme. */
@Component({
  selector: 'kv-commissions-month',
  imports: [FitComponent, IconComponent, LoadFailedComponent, SkeletonComponent],
  template: `
    @if (month.value; as month) {
      @if (month.forms['icon']; as icon) {
        @if (icon.isEnabled) {
          <span class="kv-round-icon"><kv-icon [src]="icon.icon?.url" /></span>
        }
      }
      <div class="kv-grow">
        @if (month.forms['subtitle']?.isEnabled) {
          <h2 class="body-2">{{ month.subtitle }}</h2>
        }
        @if (month.forms['total']?.isEnabled) {
          <kv-fit class="display">{{ month.amount }}</kv-fit>
        }
        @if (month.forms['position']; as position) {
          @if (position.isEnabled && month.position) {
            <p class="position body-2">
              @if (position.icon?.show) {
                <kv-icon [src]="position.icon?.url" />
              }
              {{ month.position }}
            </p>
          }
        }
      </div>
    } @else if (month.state === 'failed') {
      <kv-load-failed class="kv-grow" (kvRetry)="month.load()" />
    } @else {
      <kv-skeleton height="75px" />
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--kv-space-4);
    }
    .kv-round-icon {
      width: 64px;
      height: 64px;
    }
    .kv-round-icon kv-icon {
      width: 36px;
      height: 36px;
    }
    h2 {
      color: var(--kv-text-soft);
    }
    .display {
      color: var(--ion-color-primary);
    }
    .position {
      display: flex;
      align-items: center;
      gap: var(--kv-space-1);
      margin-top: var(--kv-space-1);
      font-weight: 550;
    }
    .position kv-icon {
      width: 20px;
      height: 20px;
    }
  `,
})
export class CommissionsMonthComponent implements OnInit {
  /**
   * The arrow puts off the call to read until load runs. The services are injected in fields
   * further down, so they do not exist yet while this line is evaluated.
   */
  protected readonly month = new Loading(() => this.read());

  private readonly analyticsService = inject(AnalyticsService);
  private readonly commissionsService = inject(CommissionsService);

  ngOnInit(): void {
    void this.month.load();
  }

  private async read() {
    // Both requests run side by side, and if either fails the whole read fails: figures without
    // forms, or forms without figures, never reach the template.
    const [{ forms, formatting }, data] = await Promise.all([
      this.commissionsService.getMonthConfig(),
      this.commissionsService.getMonthCommissions(),
    ]);
    const { month, position, sales, amount } = data;
    // It is the wrapper that is tested, not the number in it, so a store that earned 0 passes and
    // sees its 0. Throwing here comes before the tracking, so an answer without an amount is not
    // reported as a loaded summary.
    if (!amount) throw new Error('The answer does not say what was earned');
    void this.analyticsService.track('Commissions Summary Loaded', {
      journey: 'commissions',
      commission_type: 'Comisiones del mes',
      commission_values: [{ value: sales?.value, amount: amount.value }],
    });
    // The forms go along because the template asks them for isEnabled. A form that is not
    // configured gives an undefined label here instead of an exception, and the template skips its
    // part.
    return {
      forms,
      subtitle: fillWhole(forms['subtitle']?.label, { '{{month}}': month?.formattedValue }),
      amount: priceText(formatting['display_currency']?.value, amount.formattedValue),
      // A store that has sold nothing yet has no place among the others.
      position: fillWhole(forms['position']?.label, {
        '{{position}}': position?.formattedValue,
        '{{sales}}': sales?.formattedValue,
      }),
    };
  }
}
