/*
 * Keeps the app-wide notice up until the backend reports that maintenance is over, then goes to
 * the root route. Checks come from a timer every 60 seconds, from the retry button, and once on
 * opening if the service's fromCache flag is set. They all end in the same method, which leaves
 * only while the timer still runs.
 */
import { Component, OnDestroy, OnInit, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';

import { CheckTimer } from './check-timer';
import { MaintenanceModeComponent } from './maintenance-mode.component';

/** The whole app is in maintenance. */
@Component({
  selector: 'kv-maintenance-mode-page',
  imports: [IonContent, MaintenanceModeComponent],
  template: '<ion-content><kv-maintenance-mode type="app" (kvRetry)="retry()" /></ion-content>',
})
export class MaintenanceModePage implements OnInit, OnDestroy {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly maintenanceModeService = inject(MaintenanceModeService);
  private readonly router = inject(Router);
  private readonly timer = new CheckTimer();

  ngOnInit(): void {
    // Begun before the timer, yet its first await can't resume until ngOnInit has finished, so the
    // timer counts as running by then.
    if (this.maintenanceModeService.fromCache) void this.check();
    this.timer.start(() => void this.check());
    void this.analyticsService.track('Maintenance Alert Displayed', { tab: 'all', journey: 'core' });
  }

  ngOnDestroy(): void {
    this.timer.stop();
  }

  protected retry(): void {
    void this.analyticsService.track('Link Clicked', {
      flag: 'maintenance_mode_retry',
      journey: 'core',
      link_url: 'maintenance_mode_retry',
    });
    void this.check();
  }

  private async check(): Promise<void> {
    try {
      // Missing data counts as no maintenance; only a truthy status keeps the notice.
      if ((await this.maintenanceModeService.getData())?.maintenanceStatus) return;
    } catch {
      // A failed request says nothing about the maintenance, so the next tick asks again.
      return;
    }
    if (!this.timer.running) return;
    await this.maintenanceModeService.reset();
    // Not straight to the home tab: the maintenance may have cut the start short.
    await this.router.navigate([''], { replaceUrl: true });
  }
}
