/*
 * Keeps the biometric settings in the app's storage and registers the device for biometrics at the
 * backend. The profile that the backend answers with goes through `AuthService` into storage, so
 * the rest of the app reads the new state from there.
 */
import { Injectable, inject } from '@angular/core';

import { DeviceUtilsService } from '@core/device/device-utils.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer } from '@core/http/response-envelope';
import { DeviceBiometrics, UserProfile } from '@core/session/user-profile';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

import { AuthService } from '../auth/auth.service';

/** The device's biometric unlock. */
@Injectable({ providedIn: 'root' })
export class BiometricService {
  private readonly authService = inject(AuthService);
  private readonly deviceUtilsService = inject(DeviceUtilsService);
  private readonly httpService = inject(HttpService);
  private readonly storageService = inject(StorageService);

  async initializeIdle(): Promise<void> {
    return undefined;
  }

  async displayModal(): Promise<void> {
    return undefined;
  }

  stopIdleAndClearSubscription(): void {
    return undefined;
  }

  /**
   * A device without an identifier gives an empty string, not undefined, so callers can't rely on
   * a nullish check.
   */
  async getDeviceId(): Promise<string> {
    return (await this.deviceUtilsService.deviceId()).identifier ?? '';
  }

  /**
   * Stored as the text "true" or "false". Both are truthy when read back, so a reader must compare
   * the text.
   */
  setEnabled(enabled: boolean): Promise<void> {
    return this.storageService.set({ key: StorageKeys.biometricEnabled, value: String(enabled) });
  }

  setDisplayed(displayed: boolean): Promise<void> {
    return this.storageService.set({ key: StorageKeys.biometricDisplayed, value: String(displayed) });
  }

  /**
   * Doesn't throw: undefined stands for a failed call, a failed write of the profile, or an answer
   * without data. No toast is shown either, so telling the user is up to the caller.
   */
  async postBiometricsActivate(device: DeviceBiometrics): Promise<UserProfile | undefined> {
    try {
      const answer: DataAnswer<UserProfile> = await this.httpService.post(
        environment.endpoints.postBiometricsActivate,
        device,
        { showToast: false },
      );
      // Awaited before the return, so whoever receives the profile finds it in storage already.
      await this.authService.setProfileToStorage(answer.response.data);
      return answer.response.data;
    } catch {
      return undefined;
    }
  }
}
