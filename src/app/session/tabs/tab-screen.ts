import { Directive, OnDestroy, OnInit, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Subscription } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';
import { Loading } from '@core/loading';
import { TabsService } from './tabs.service';

/**
 * A tab whose page stays alive and loads anew with each entry. It shows what it had meanwhile, or placeholders once the
 * configuration has changed. In maintenance its notice takes its place.
 */
@Directive()
export abstract class TabScreen implements OnInit, OnDestroy {
  /** No other tab has taken its place. */
  protected isShown = false;

  protected readonly analyticsService = inject(AnalyticsService);
  protected readonly router = inject(Router);
  protected readonly tabsService = inject(TabsService);

  protected abstract readonly tab: string;
  /** Its work begins with `goToMaintenance`. */
  protected abstract readonly content: Loading<unknown>;
  /** The tab in the reports of analytics. */
  protected abstract readonly screenName: string;

  private readonly maintenanceModeService = inject(MaintenanceModeService);
  private cacheChanges?: Subscription;
  private isOutdated = false;

  ngOnInit(): void {
    this.cacheChanges = this.maintenanceModeService.cacheChanged$.subscribe(() => (this.isOutdated = true));
  }

  /** Before it can be tapped: a menu that vanishes under the finger begins nothing. */
  ionViewWillEnter(): void {
    this.isShown = true;
    if (this.isOutdated) this.content.value = undefined;
    this.isOutdated = false;
  }

  ionViewDidEnter(): void {
    void this.content.load();
    void this.analyticsService.pageOrScreen(this.screenName);
  }

  ionViewWillLeave(): void {
    this.isShown = false;
  }

  ngOnDestroy(): void {
    this.cacheChanges?.unsubscribe();
  }

  protected async goToMaintenance(): Promise<void> {
    const inMaintenance = await this.tabsService.getMaintenanceModeByRoute(this.tab);
    // Whoever has gone on to another tab stays there.
    if (inMaintenance && this.isShown) {
      await this.router.navigateByUrl(`/tabs/maintenance-${this.tab}`, { replaceUrl: true });
    }
  }
}
