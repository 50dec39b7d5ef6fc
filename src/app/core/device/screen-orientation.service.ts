import { Injectable } from '@angular/core';

import { environment } from '../environment/environment';

/** Holds the phone's screen upright or on its side. A browser's window is its user's. */
@Injectable({ providedIn: 'root' })
export class ScreenOrientationService {
  /** Never fails: a screen that doesn't turn is no reason to stop. */
  async lock(orientation: 'portrait-primary' | 'landscape-primary'): Promise<void> {
    if (!environment.native) return;
    try {
      const { ScreenOrientation } = await import('@capacitor/screen-orientation');
      await ScreenOrientation.lock({ orientation });
    } catch (error) {
      console.warn(error);
    }
  }
}
