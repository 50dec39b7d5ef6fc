import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { RolesService } from '@core/access/roles.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { environment } from '@core/environment/environment';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';
import { injectLate } from '@core/late';
import { UserProfile } from '@core/ports/user-profile';

import { AuthService } from '../auth/auth.service';
import { SplashService } from './splash.service';
import { TabsService } from '../tabs/tabs.service';

/** The way into the app after an account was linked or the wallet login succeeded. */
@Injectable({ providedIn: 'root' })
export class AfterLoginService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = injectLate(AuthService);
  private readonly maintenanceModeService = inject(MaintenanceModeService);
  private readonly rolesService = inject(RolesService);
  private readonly router = inject(Router);
  private readonly splashService = injectLate(SplashService);
  private readonly tabsService = inject(TabsService);

  /** Opens the given tab, or the home tab without one. */
  async enter(route?: string | null): Promise<void> {
    const profile = await this.refreshUser();
    void this.analyticsService.identify(profile.user_id);
    // A tab in maintenance, or one that names no roles, is one that can't be opened now.
    const admitted = !!route && (await this.tabsService.checkAccess(route).catch(() => false));
    // On devices the screens are still there, and stay; in a browser the app has just started anew.
    if (!admitted && !(route && environment.native)) return this.goHome();
    if (!environment.native) await this.splashService().initializations(profile);
    if (admitted) await this.router.navigate(['/tabs', route], { replaceUrl: true });
    this.maintenanceModeService.cacheChanged();
  }

  /** The user's accounts and roles have changed: reads both anew. */
  async refreshUser(): Promise<UserProfile> {
    const [profile] = await Promise.all([
      this.authService().getProfile(true),
      this.rolesService.getRoles({ ignoreCache: true }),
    ]);
    return profile;
  }

  async goHome(): Promise<void> {
    await this.splashService().initializations(await this.authService().getProfile());
    await this.splashService().goToHome();
  }
}
