/*
 * Clears the storage and stops Braze, the idle watch and Medallia, without signing out at the
 * provider or navigating anywhere.
 */
import { Injectable, inject } from '@angular/core';

import { BrazeService } from '@core/analytics/braze.service';
import { MedalliaService } from '@core/analytics/medallia.service';
import { StorageService } from '@core/storage/storage.service';

import { BiometricService } from '../lock/biometric.service';

/** Drops what this device keeps of the session. */
@Injectable({ providedIn: 'root' })
export class ResetAllService {
  private readonly biometricService = inject(BiometricService);
  private readonly brazeService = inject(BrazeService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly storageService = inject(StorageService);

  async resetAll(): Promise<void> {
    // Started first but awaited last: the other steps don't wait for the storage, yet the caller
    // resumes only when it is cleared, and gets its failure if it fails.
    const cleared = this.storageService.clear();
    this.brazeService.disableSdk();
    this.biometricService.stopIdleAndClearSubscription();
    this.medalliaService.clear();
    await cleared;
  }
}
