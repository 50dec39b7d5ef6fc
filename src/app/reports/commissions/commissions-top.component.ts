/*
 * Loads the ranking of the best sellers, cuts it to the first six and turns each into ready texts
 * for the template. Once loaded, it tells the parent how many sellers there are, and the
 * commissions page uses a count of 0 to switch the section's flag off.
 */
import { Component, EventEmitter, OnInit, Output, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { fillWhole } from '@core/format/template';
import { Loading } from '@core/loading';
import { BadgeComponent } from '@kit/badge/badge.component';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { priceText } from '@kit/result/amounts';
import { CommissionsService, TopSeller } from './commissions.service';

/** Two rows of three. */
const SHOWN = 6;

/** The stores that sell most in the programme. */
@Component({
  selector: 'kv-commissions-top',
  imports: [BadgeComponent, IconComponent, LoadFailedComponent, SkeletonComponent],
  templateUrl: './commissions-top.component.html',
  styleUrl: './commissions-top.component.scss',
})
export class CommissionsTopComponent implements OnInit {
  /** How many sellers there are to show. */
  @Output() readonly updateEnabled = new EventEmitter<number>();

  protected readonly top = new Loading(() => this.read());

  private readonly analyticsService = inject(AnalyticsService);
  private readonly commissionsService = inject(CommissionsService);

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    const top = await this.top.load();
    // A load that brought nothing emits no count and tracks nothing, so the parent does not take
    // it for an empty ranking.
    if (!top) return;
    // The count is taken after the cut: ten sellers in the answer emit 6.
    this.updateEnabled.emit(top.sellers.length);
    void this.analyticsService.track('Top Ranking Loaded', { journey: 'commissions' });
  }

  private async read() {
    const [config, data] = await Promise.all([
      this.commissionsService.getTopConfig(),
      this.commissionsService.getTopCommissions(),
    ]);
    // An answer without a list counts as an empty ranking, not as a failure, and so leads to a
    // count of 0.
    const sellers = data.top_sellers?.attributes ?? [];
    return { forms: config.forms, sellers: sellers.slice(0, SHOWN).map((seller) => this.map(config, seller)) };
  }

  /**
   * The configuration supplies the wording and the currency, the seller the figures. Any field of
   * a seller may be absent, hence the optional chaining throughout.
   */
  private map({ forms, formatting }: MappedModule, { name, order, sales, amount, highlight }: TopSeller) {
    return {
      name: name?.formattedValue,
      position: fillWhole(forms['seller_icon']?.label, { '{{seller_order}}': order?.formattedValue }),
      sales: fillWhole(forms['total_count']?.label, { '{{sales}}': sales?.formattedValue }),
      amount: priceText(formatting['display_currency']?.value, amount?.formattedValue),
      color: highlight?.value === true ? 'warning' : 'highlight',
    };
  }
}
