import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { BalanceComponent } from '@session/balance/balance.component';
import { AuthService } from '@session/auth/auth.service';
import { LogoutService } from '@session/auth/logout.service';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';

@Component({
  selector: 'kv-account',
  imports: [BalanceComponent, IonButton, IonContent, RouterLink],
  template: `
    <kv-balance [background]="false" />
    <ion-content>
      <div class="kv-page">
        <section class="kv-result">
          <img src="assets/icons/user-tabs.svg" alt="" />
          <h1>{{ name }}</h1>
          <p>{{ store }}</p>
        </section>
        @if (mustChangePin) {
          <ion-button expand="block" routerLink="/tabs/account/change-pin">Cambiar PIN</ion-button>
        }
        <ion-button expand="block" fill="outline" (click)="openLogoutModal()">Cerrar sesión</ion-button>
      </div>
    </ion-content>
  `,
})
export class AccountPage {
  protected name?: string;
  protected store?: string;

  private readonly authService = inject(AuthService);
  private readonly logoutService = inject(LogoutService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);

  /** Until then nothing else can be done. */
  protected get mustChangePin(): boolean {
    return this.validatePinStatusService.isBlocked;
  }

  async ionViewWillEnter(): Promise<void> {
    const { name, user_metadata } = await this.authService.getProfile();
    this.name = name;
    this.store = user_metadata?.backend_info?.[0]?.kal_vora?.store?.name;
  }

  protected openLogoutModal(): Promise<void> {
    return this.logoutService.ask();
  }
}
