/*
 * Builds the tab bar from the configured tabs and the user's access, and asks the questions of a
 * start when the page is entered. Changes of the PIN block or of the maintenance cache run
 * getConfigTabs again, which replaces the shown tabs and moves the user off a tab that has closed.
 * The subscriptions live from one entering of the page to its leaving. Failures while building the
 * bar or asking are swallowed, so what was shown before stays.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonTabBar } from '@ionic/angular/ion-tab-bar';
import { IonTabButton } from '@ionic/angular/ion-tab-button';
import { Subscription, merge } from 'rxjs';

import { EnableService } from '@core/access/enable.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';
import { injectLazy } from '@core/late';
import { whenBetweenCustomers } from '@core/modals/between-customers';
import { TabEntry } from '@core/ports/ports';

import { BiometricService } from '@session/lock/biometric.service';
import { FitComponent } from '@kit/fit/fit.component';
import { IconComponent } from '@kit/icon/icon.component';
import { AssociationsService } from '@session/accounts/associations.service';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import { TabsService, plainRoute, tabRoutes } from '@session/tabs/tabs.service';
import { TabsFrameComponent } from './tabs-frame.component';

@Component({
  selector: 'kv-tabs',
  imports: [FitComponent, IconComponent, IonTabBar, IonTabButton, TabsFrameComponent],
  templateUrl: './tabs.page.html',
})
export class TabsPage {
  /**
   * Only the tabs that passed every filter in getConfigTabs; empty until its first run is through.
   */
  protected dataTabs: TabEntry[] = [];
  protected showTabs = true;
  protected selected?: string;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly associationsService = inject(AssociationsService);
  private readonly biometricService = inject(BiometricService);
  private readonly enableService = inject(EnableService);
  private readonly maintenanceModeService = inject(MaintenanceModeService);
  private readonly router = inject(Router);
  private readonly tabsService = inject(TabsService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);
  private readonly inviteAssistantService = injectLazy(() =>
    import('@account/users-roles/invite-assistant.service').then((module) => module.InviteAssistantService),
  );
  private subscriptions = new Subscription();

  async ionViewWillEnter(): Promise<void> {
    // An unsubscribed Subscription stays closed and would end whatever is added to it at once, so
    // each entering needs a new one.
    this.subscriptions = new Subscription();
    // A pending PIN change is replayed, so this also builds the bar for the first time.
    const changes = merge(this.validatePinStatusService.blocked$, this.maintenanceModeService.cacheChanged$);
    this.subscriptions.add(changes.subscribe(() => void this.getConfigTabs().catch(() => undefined)));
    this.subscriptions.add(this.tabsService.toggleTabs$.subscribe((shown) => (this.showTabs = shown)));
    // Comes after the subscriptions, so the bar is built while a question may still be waiting for
    // its answer.
    await this.displayModals().catch(() => undefined);
  }

  ionViewWillLeave(): void {
    this.subscriptions.unsubscribe();
  }

  protected setSelected({ tab }: { tab: string }): void {
    // Set before the check below, so the tab counts as open even while its button is still to be
    // built.
    this.selected = tab;
    // A tab whose maintenance has just ended has no button yet.
    if (!this.dataTabs.some(({ route }) => route === tab)) void this.getConfigTabs().catch(() => undefined);
    void this.analyticsService.track('Main Menu Loaded', { tab, journey: tab });
  }

  private async getConfigTabs(): Promise<void> {
    const [tabs, user] = await Promise.all([this.tabsService.getConfigTabs(), this.enableService.getUserAccess()]);
    // Read after the wait above, so that the filter uses the current state. While blocked, only
    // the account tab can remain.
    const blocked = this.validatePinStatusService.isBlocked;
    this.dataTabs = tabs.filter(
      (tab) =>
        (!blocked || tab.route === 'account') &&
        this.enableService.getEnabledSync({ roles: tab.roles, connections: tab.connections, ...user }) &&
        this.filterAvailableTabs(tab),
    );
    // The open tab may just have gone into maintenance.
    const { url } = this.router;
    // Searches the unfiltered tabs, because those with a maintenance route are no longer in
    // dataTabs. The address is compared with the plain route, but the navigation goes to the tab's
    // own route, and replaceUrl keeps the closed tab out of the history.
    const closed = tabs.find((tab) => tab.maintenance_mode && url.startsWith(`/tabs/${plainRoute(tab.route)}`));
    if (closed) await this.router.navigate(['tabs', closed.route], { replaceUrl: true });
  }

  /** A tab in maintenance has another route, and so no button. */
  private filterAvailableTabs({ route }: TabEntry): boolean {
    return tabRoutes.includes(route);
  }

  /** The questions of a start, one after the other. */
  private async displayModals(): Promise<void> {
    // A rejection here or in a later step skips the remaining questions; ionViewWillEnter swallows
    // it.
    await this.biometricService.displayModal();
    const inviteAssistantService = await this.inviteAssistantService();
    if (inviteAssistantService.getInvited()) {
      // Loaded before the wait for the right moment, so the alert can follow as soon as that wait
      // ends.
      const config = await this.associationsService.getConfigAssistantInvitation();
      await whenBetweenCustomers();
      await inviteAssistantService.displayAlert(config);
    } else {
      await this.associationsService.displayModal();
    }
  }
}
