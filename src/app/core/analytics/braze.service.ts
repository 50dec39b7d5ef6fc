import { Injectable } from '@angular/core';

/** Marketing messages. Quiet without the service's key. */
@Injectable({ providedIn: 'root' })
export class BrazeService {
  async initializeNative(_userId: string, _phoneNumber?: string): Promise<void> {
    return undefined;
  }

  async initializeWeb(_userId: string): Promise<void> {
    return undefined;
  }

  async requestPushPermission(): Promise<void> {
    return undefined;
  }

  async disableSdk(): Promise<void> {
    return undefined;
  }
}
