import { Injectable } from '@angular/core';

/** Keeps a device's notice up while an outside sign-in page is open. A browser needs none. */
@Injectable({ providedIn: 'root' })
export class ForegroundNotificationService {
  isRunning = false;

  async start(): Promise<void> {
    this.isRunning = true;
  }

  async stop(): Promise<void> {
    this.isRunning = false;
  }
}
