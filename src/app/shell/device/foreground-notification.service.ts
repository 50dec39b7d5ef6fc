import { Injectable } from '@angular/core';

import { ForegroundService } from '@core/device/foreground-service';
import { environment } from '@core/environment/environment';

/**
 * Keeps a notice up while an outside sign-in page is open, so that the phone doesn't end the app behind it. A
 * browser needs none.
 */
@Injectable({ providedIn: 'root' })
export class ForegroundNotificationService {
  isRunning = false;

  async start(): Promise<void> {
    if (!environment.native || this.isRunning) return;
    this.isRunning = true;
    try {
      await ForegroundService.requestPermissions();
      await ForegroundService.startForegroundService({
        id: 1,
        title: 'Kalvora',
        body: 'Iniciando Sesión',
        smallIcon: 'ic_launcher',
      });
    } catch (error) {
      this.isRunning = false;
      throw error;
    }
  }

  async stop(): Promise<void> {
    if (!environment.native || !this.isRunning) return;
    this.isRunning = false;
    await ForegroundService.stopForegroundService();
  }
}
