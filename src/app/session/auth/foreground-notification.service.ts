import { Injectable } from '@angular/core';

import { environment } from '@core/environment/environment';

/** Browsers never load it. */
const loadPlugin = () => import('@core/device/foreground-service');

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
      const { ForegroundService } = await loadPlugin();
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
    const { ForegroundService } = await loadPlugin();
    await ForegroundService.stopForegroundService();
  }
}
