/*
 * Carries out an unlink from the confirmed tap to the screen where the user ends up. A failed
 * request becomes an error toast; an accepted one leads to a success toast, a reset of the app and
 * a rebuild of the session, which takes the profile first, then the remaining connections, the
 * roles, the start-up work and the navigation. The order matters, because the reset empties what
 * the later steps fill again. Errors of the rebuild are caught apart from those of the request, so
 * they aren't reported as a failed unlink.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { RolesService } from '@core/access/roles.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { SharedService } from '@core/feedback/shared.service';
import { unlessDone } from '@core/http/done-after-all';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';
import { inTime } from '@core/http/no-answer';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { PointOfSaleAccount, UserProfile, isProfile } from '@core/ports/user-profile';
import { ConnectionOption } from '@session/accounts/associations.service';
import { AuthService } from '@session/auth/auth.service';
import { ResetAllService } from '@session/auth/reset-all.service';
import { SplashService } from '@session/entry/splash.service';
import { AssociatedAccountsService, optionOf } from './associated-accounts.service';

const lasting = { showIcon: true, duration: 6000 };

/** Takes an account from its user, after which the app knows nothing of before. */
@Injectable({ providedIn: 'root' })
export class UnlinkAccountService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly associatedAccountsService = inject(AssociatedAccountsService);
  private readonly authService = inject(AuthService);
  private readonly maintenanceModeService = inject(MaintenanceModeService);
  private readonly resetAllService = inject(ResetAllService);
  private readonly rolesService = inject(RolesService);
  private readonly router = inject(Router);
  private readonly sharedService = inject(SharedService);
  private readonly splashService = inject(SplashService);

  async unlink(account: PointOfSaleAccount, options: ConnectionOption[]): Promise<void> {
    void this.analyticsService.track('Unlink Account Confirmed', { journey: 'profile' });
    try {
      await this.sharedService.whileLoading(async () => {
        const { connection } = account;
        // The second callback tells whether the unlink took effect: it did when the user's
        // connections no longer include this one. There may then be no answer to read, which is
        // why the profile passed on below is optional.
        const answer = await unlessDone(
          () => this.associatedAccountsService.deleteUnlinkAccount(connection),
          async () => !(await this.authService.getAllConnections(true)).includes(connection),
        );
        // Awaited inside `whileLoading`, so the loading state also covers the reset and the
        // rebuild.
        await this.handleUnlinkSuccess(account, options, answer?.response?.data);
      });
    } catch (error) {
      // With `||` an empty message falls back as well, so the toast isn't blank.
      const message = resultOf(error)?.result_message?.value || UNEXPECTED_ERROR;
      const toast = await this.sharedService.createToast({ message, type: 'error', ...lasting });
      await toast.present();
    }
  }

  /** The account is gone: whatever fails from here on, the start builds the session anew. */
  private async handleUnlinkSuccess(
    account: PointOfSaleAccount,
    options: ConnectionOption[],
    profile?: UserProfile,
  ): Promise<void> {
    try {
      const message = String(optionOf(options, account)['successful_message'] ?? '');
      const toast = await this.sharedService.createToast({ message, type: 'success', ...lasting });
      // Not awaited: the reset needn't wait for the toast to appear.
      void toast.present();
      // Has to finish before `enterAnew` starts, or it could wipe the profile that is stored
      // there.
      await this.resetAllService.resetAll();
      await inTime(this.enterAnew(options, profile));
    } catch (error) {
      console.warn(error);
      // Replaces the history entry, so that going back doesn't lead to the screen of an account
      // that is gone.
      await this.router.navigate([''], { replaceUrl: true });
    }
  }

  private async enterAnew(options: ConnectionOption[], answered?: UserProfile): Promise<void> {
    // Stored before `getProfile` is called, so that the call can find it.
    if (isProfile(answered)) await this.authService.setProfileToStorage(answered);
    // Without one in the answer the backend is asked: the store is empty by now.
    const profile = await this.authService.getProfile();
    // Tracked before the connections are read, so the event is sent whether or not an account is
    // left.
    void this.analyticsService.track('Unlink Account Completed', { journey: 'profile' });
    // Without a list of those that sell, every account counts.
    const left = options.length
      ? await this.authService.getConnections(options)
      : await this.authService.getAllConnections();
    // With no account left, the roles and the start-up work are skipped and the user is taken to
    // associate one.
    if (!left.length) {
      await this.router.navigate(['/landing-associations'], { replaceUrl: true });
      return;
    }
    // Roles cached before the unlink may rest on the account that was removed, so the cache is
    // passed over.
    await this.rolesService.getRoles({ ignoreCache: true });
    this.maintenanceModeService.cacheChanged();
    await this.splashService.initializations(profile);
    await this.router.navigate(['/tabs/account'], { replaceUrl: true });
  }
}
