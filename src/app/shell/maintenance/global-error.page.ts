/*
 * Shows the app-wide notice after a failed start, with up to two ways on. A retry empties the HTTP
 * cache and the stored profile and roles, then goes to the root route so that the start runs anew.
 * Signing out is offered only while a session exists, and is left to the logout service.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { HttpService } from '@core/http/http.service';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { hasSession } from '@session/auth/identity-client';
import { LogoutService } from '@session/auth/logout.service';

import { MaintenanceModeComponent } from './maintenance-mode.component';

/** The start failed; the retry starts over. Whoever has no way into the app may still leave their account. */
@Component({
  selector: 'kv-global-error',
  imports: [IonButton, IonContent, MaintenanceModeComponent],
  template: `
    <ion-content>
      <kv-maintenance-mode type="app" (kvRetry)="retry()">
        @if (signedIn) {
          <ion-button expand="block" fill="outline" (click)="signOut()">Cerrar sesión</ion-button>
        }
      </kv-maintenance-mode>
    </ion-content>
  `,
})
export class GlobalErrorPage {
  protected signedIn = hasSession();

  private readonly logoutService = inject(LogoutService);
  private readonly httpService = inject(HttpService);
  private readonly router = inject(Router);
  private readonly storageService = inject(StorageService);

  ionViewWillEnter(): void {
    // Ionic may show a kept page again without constructing it, so the value from the field
    // initializer could be out of date.
    this.signedIn = hasSession();
  }

  /** One of the answers that are kept may be what the start failed on. */
  protected async retry(): Promise<void> {
    const { userProfile, userRoles } = StorageKeys;
    // Navigation waits for all three removals; otherwise the new start could read the same bad
    // answer again.
    await Promise.all([
      this.httpService.clearCache(),
      ...[userProfile, userRoles].map((key) => this.storageService.remove({ key })),
    ]);
    await this.router.navigate([''], { replaceUrl: true });
  }

  protected signOut(): Promise<void> {
    return this.logoutService.ask();
  }
}
