import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';

import { RolesService } from '@core/access/roles.service';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { TabEntry, Tabs } from '@core/ports/ports';

const MAINTENANCE = 'maintenance-';

/** The tabs that this app has. */
export const tabRoutes = ['sales', 'reports', 'activations', 'account', 'kuvo-money'];

/** A tab's own route, also while it is in maintenance. */
export const plainRoute = (route: string) => route.replace(MAINTENANCE, '');

@Injectable({ providedIn: 'root' })
export class TabsService implements Tabs {
  /** Whether the tab bar is to be seen. */
  readonly toggleTabs$ = new Subject<boolean>();

  private readonly documentsService = inject(DocumentsService);
  private readonly rolesService = inject(RolesService);

  async getConfigTabs(force = false): Promise<TabEntry[]> {
    const tabs = await this.documentsService.read<TabEntry[]>(environment.endpoints.getTabsConfiguration, { force });
    return tabs
      .filter((tab) => tab.enabled)
      .sort((left, right) => (left.order ?? Infinity) - (right.order ?? Infinity) || 0)
      .map((tab) => ({ ...tab, route: tab.maintenance_mode ? MAINTENANCE + tab.route : tab.route }));
  }

  async getMaintenanceModeByRoute(route: string, force = false): Promise<boolean> {
    const tabs = await this.getConfigTabs(force);
    return tabs.find((tab) => plainRoute(tab.route) === route)?.maintenance_mode ?? false;
  }

  /** Fails for a route that no tab has; a tab in maintenance is found by its "maintenance-" route only. */
  async checkAccess(route: string): Promise<boolean> {
    const [tabs, roles] = await Promise.all([this.getConfigTabs(), this.rolesService.getRoles()]);
    const tab = tabs.find((candidate) => candidate.route === route);
    if (!tab?.roles) throw new Error(`No tab "${route}"`);
    return this.rolesService.checkRole(roles, tab.roles);
  }

  toggleTabs({ status }: { status: boolean }): void {
    this.toggleTabs$.next(status);
  }
}
