/*
 * Stands in for a tab whose section is in maintenance, and returns to that tab once it is over.
 * The section comes from the page's own route path and serves for the check, the tracking and the
 * way back. While the page is in view, a timer, changes of the maintenance cache and the retry
 * button lead to the same check. The top bar's balance configuration is loaded separately, so its
 * failure doesn't touch the checks.
 */
import { Component, OnInit, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { Subscription } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ConfigAction } from '@core/config/configuration-document';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';
import { injectLazy } from '@core/late';
import { IconComponent } from '@kit/icon/icon.component';

import { TabsService, plainRoute } from '@session/tabs/tabs.service';
import { CheckTimer } from './check-timer';
import { MaintenanceModeComponent } from './maintenance-mode.component';

/** One tab is in maintenance. */
@Component({
  selector: 'kv-section-maintenance',
  imports: [IconComponent, IonContent, IonHeader, IonToolbar, MaintenanceModeComponent],
  templateUrl: './section-maintenance.page.html',
  styleUrl: './section-maintenance.page.scss',
})
export class SectionMaintenancePage implements OnInit {
  protected balance?: import('@session/balance/balance.service').BalanceConfig;
  protected actions: ConfigAction[] = [];

  private readonly analyticsService = inject(AnalyticsService);
  private readonly maintenanceModeService = inject(MaintenanceModeService);
  private readonly router = inject(Router);
  private readonly tabsService = inject(TabsService);
  private readonly section = plainRoute(inject(ActivatedRoute).snapshot.routeConfig?.path ?? '');
  private readonly timer = new CheckTimer();
  /**
   * Loaded on first use, which keeps the balance code out of this page's own bundle.
   */
  private readonly balanceService = injectLazy(() =>
    import('@session/balance/balance.service').then((module) => module.BalanceService),
  );
  private cacheChanges?: Subscription;

  /** The top bar of a tab at rest; without its configuration it stays empty. */
  async ngOnInit(): Promise<void> {
    try {
      this.balance = await (await this.balanceService()).getConfig();
    } catch {
      return;
    }
    const { refresh, hide, notification } = this.balance.actions;
    // Absent actions and those not to be shown drop out; the rest keep this order.
    this.actions = [refresh, hide, notification].filter((action) => action?.show) as ConfigAction[];
  }

  /**
   * Ionic keeps tab pages alive when another one comes to the front, so the checks start and end
   * with the view and not with the component.
   */
  ionViewWillEnter(): void {
    this.timer.start(() => void this.check());
    this.cacheChanges = this.maintenanceModeService.cacheChanged$.subscribe(() => void this.check());
    const { section } = this;
    void this.analyticsService.track('Maintenance Alert Displayed', { tab: section, journey: section });
  }

  ionViewWillLeave(): void {
    this.timer.stop();
    this.cacheChanges?.unsubscribe();
  }

  protected retry(): void {
    void this.analyticsService.track('Link Clicked', {
      flag: 'maintenance_mode_retry',
      journey: this.section,
      link_url: 'maintenance_mode_retry',
    });
    void this.check();
  }

  private async check(): Promise<void> {
    // A check that fails counts as maintenance, and the page stays.
    const inMaintenance = await this.tabsService.getMaintenanceModeByRoute(this.section, true).catch(() => true);
    // The retailer may have left during the request. ionViewWillLeave has then stopped the timer,
    // and a late answer no longer pulls them back to this tab.
    if (!inMaintenance && this.timer.running) await this.router.navigate(['tabs', this.section], { replaceUrl: true });
  }
}
