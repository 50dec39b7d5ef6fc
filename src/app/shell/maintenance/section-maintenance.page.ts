import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular';
import { Subscription } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';

import { TabsService } from '../tabs/tabs.service';
import { CheckTimer } from './check-timer';
import { MaintenanceModeComponent } from './maintenance-mode.component';

/** One tab is in maintenance. */
@Component({
  selector: 'kv-section-maintenance',
  imports: [IonContent, MaintenanceModeComponent],
  template: '<ion-content><kv-maintenance-mode type="section" (kvRetry)="retry()" /></ion-content>',
})
export class SectionMaintenancePage {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly maintenanceModeService = inject(MaintenanceModeService);
  private readonly router = inject(Router);
  private readonly tabsService = inject(TabsService);
  private readonly section = this.router.url.replace('/tabs/maintenance-', '');
  private readonly timer = new CheckTimer();
  private cacheChanges?: Subscription;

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
    const inMaintenance = await this.tabsService.getMaintenanceModeByRoute(this.section, true).catch(() => true);
    if (!inMaintenance) await this.router.navigate(['tabs', this.section], { replaceUrl: true });
  }
}
