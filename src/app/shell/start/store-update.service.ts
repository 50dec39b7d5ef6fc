/*
 * Compares the installed version with two limits read from the backend and starts the matching
 * store dialog. Each check reads the limits, finishes an update that is already downloaded, and
 * otherwise lets decide choose between forcing and suggesting. The limits stay in memory between
 * checks, while the pause after a declined offer is kept in storage. Failures end as console
 * warnings, so a caller of check gets no rejection from them.
 */
import { Injectable, inject } from '@angular/core';
import { App } from '@capacitor/app';
import lt from 'semver/functions/lt';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { AppUpdate, FlexibleUpdateInstallStatus, UpdateAvailability, UpdateResultCode } from '@core/device/app-update';
import { environment } from '@core/environment/environment';
import { ConfigAnswer } from '@core/http/response-envelope';
import { OneAtATime } from '@core/one-at-a-time';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

import { AuthService } from '@session/auth/auth.service';

interface AppVersions {
  /** Older apps must be updated. */
  minVersion: string;
  /** Older apps are offered the update. */
  suggestedVersion: string;
  /** Seconds for which a declined offer isn't repeated. */
  suggestedVersionTimeout?: number | string;
}

/** A start never waits longer for the versions. */
const VERSIONS_LIMIT_MS = 10000;

/** Offers newer versions from the device's app store, or insists on them. */
@Injectable({ providedIn: 'root' })
export class StoreUpdateService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly storageService = inject(StorageService);

  /**
   * From the last successful read. A later failed read leaves it in place, and while it is
   * undefined no dialog opens.
   */
  private versions?: AppVersions;
  /** A start while the store's dialog is open opens no second one. */
  private readonly dialogs = new OneAtATime();

  async check(): Promise<void> {
    try {
      // Handles its own errors, so a downloaded update is still installed when the versions can't
      // be read.
      await this.readVersions();
      const { version } = await App.getInfo();
      const { updateAvailability, installStatus } = await AppUpdate.getAppUpdateInfo();
      // Accepted and downloaded since the last start. Installing restarts the app, which hurts least now.
      if (installStatus === FlexibleUpdateInstallStatus.DOWNLOADED) return await AppUpdate.completeFlexibleUpdate();
      // Not awaited: check ends while the dialog may still be open.
      if (updateAvailability === UpdateAvailability.UPDATE_AVAILABLE) this.decide(version);
    } catch (error) {
      console.warn('Update check:', error);
    }
  }

  private async readVersions(): Promise<void> {
    try {
      const answer = await fetch(environment.endpoints.updates.getVersion, {
        signal: AbortSignal.timeout(VERSIONS_LIMIT_MS),
      });
      const { response } = (await answer.json()) as ConfigAnswer<{ dataObjects: { frontend: AppVersions } }>;
      this.versions = response.config.dataObjects.frontend;
    } catch (error) {
      console.warn('App versions:', error);
    }
  }

  private decide(installed: string): void {
    const { versions } = this;
    if (!versions) return;
    // With minVersion 2.0.0 and suggestedVersion 2.3.0, an installed 1.9.0 is forced, 2.1.0 gets
    // the offer and 2.3.0 is left alone. Text that semver can't parse, such as "2.1", throws, and
    // check logs it.
    const isForced = lt(installed, versions.minVersion);
    if (!isForced && !lt(installed, versions.suggestedVersion)) return;
    this.authService.canTriggerLogin = false;
    this.dialogs
      .run(() => (isForced ? this.forceUpdate() : this.suggestUpdate(versions)))
      .catch((error) => console.warn('Update:', error));
  }

  /** The retailer can't decline. What the store itself refuses waits for the next start. */
  private async forceUpdate(): Promise<void> {
    // Only CANCELED opens the dialog again; any other code ends the loop, and a rejection ends it
    // through the catch in decide.
    let code: UpdateResultCode;
    do {
      void this.analyticsService.track('Force Update Displayed', { journey: 'update' });
      await AppUpdate.getAppUpdateInfo();
      ({ code } = await AppUpdate.performImmediateUpdate());
      if (code === UpdateResultCode.OK) this.report('Force Update | ACCEPTED');
      if (code === UpdateResultCode.CANCELED) this.report('Force Update | CANCELED');
    } while (code === UpdateResultCode.CANCELED);
  }

  private async suggestUpdate({ suggestedVersionTimeout }: AppVersions): Promise<void> {
    const key = StorageKeys.updaterMaybeTimeout;
    const { value } = await this.storageService.get({ key });
    // The stored value is the end of the pause in epoch milliseconds. Null becomes 0 and other
    // text NaN, so neither holds the offer back.
    if (Number(value) > Date.now()) return;
    void this.analyticsService.track('Suggested Update Displayed', { journey: 'update' });
    const { code } = await AppUpdate.startFlexibleUpdate();
    if (code === UpdateResultCode.OK) {
      this.report('Suggested Update | ACCEPTED');
      await this.storageService.remove({ key });
    } else {
      this.report('Suggested Update | CANCELED');
      // Every code but OK starts the pause. A timeout of "86400" gives 86,400,000 ms, one day; an
      // absent, zero or non-numeric one gives an hour.
      const seconds = Number(suggestedVersionTimeout) || 3600;
      await this.storageService.set({ key, value: String(Date.now() + seconds * 1000) });
    }
  }

  private report(flag: string): void {
    void this.analyticsService.track('Link Clicked', { flag, journey: 'update' });
  }
}
