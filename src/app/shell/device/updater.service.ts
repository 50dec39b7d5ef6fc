import { Injectable } from '@angular/core';

/** Offers or asks for newer versions from the device's app store. A browser has none. */
@Injectable({ providedIn: 'root' })
export class UpdaterService {
  async check(): Promise<void> {
    return undefined;
  }
}
