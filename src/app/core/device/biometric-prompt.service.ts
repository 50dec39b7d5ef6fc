import { Injectable } from '@angular/core';
import type { BiometryType } from '@capgo/capacitor-native-biometric';

import { environment } from '../environment/environment';

export interface BiometricAvailability {
  isAvailable: boolean;
  biometryType?: BiometryType;
}

/** Browsers never load it. */
const loadPlugin = () => import('@capgo/capacitor-native-biometric');

/** The device's own question for a fingerprint, a face or, in their place, the device's PIN. */
@Injectable({ providedIn: 'root' })
export class BiometricPromptService {
  /** Whether the device can ask for any of them. A browser can't. */
  async isAvailable(): Promise<BiometricAvailability> {
    if (!environment.native) return { isAvailable: false };
    const { NativeBiometric } = await loadPlugin();
    const { isAvailable, deviceIsSecure, biometryType } = await NativeBiometric.isAvailable({ useFallback: true });
    return { isAvailable: isAvailable || deviceIsSecure, biometryType };
  }

  /** Fails unless the user has proved who they are. */
  async verify(title: string, cancel: string): Promise<void> {
    const { BiometryType, NativeBiometric } = await loadPlugin();
    await NativeBiometric.verifyIdentity({
      title,
      negativeButtonText: cancel,
      maxAttempts: 5,
      useFallback: true,
      allowedBiometryTypes: [BiometryType.MULTIPLE, BiometryType.DEVICE_CREDENTIAL],
    });
  }
}
