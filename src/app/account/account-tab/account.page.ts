import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import { AuthService } from '@shell/auth/auth.service';
import { LogoutService } from '@shell/session/logout.service';

@Component({
  selector: 'kv-account',
  imports: [IonButton, IonContent, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar color="primary"><ion-title>Cuenta</ion-title></ion-toolbar>
    </ion-header>
    <ion-content>
      <main class="kv-page">
        <section class="kv-result">
          <img src="assets/icons/user-tabs.svg" alt="" />
          <h1>{{ name }}</h1>
          <p>{{ store }}</p>
        </section>
        <ion-button expand="block" fill="outline" (click)="openLogoutModal()">Cerrar sesión</ion-button>
      </main>
    </ion-content>
  `,
})
export class AccountPage {
  protected name?: string;
  protected store?: string;

  private readonly authService = inject(AuthService);
  private readonly logoutService = inject(LogoutService);

  async ionViewWillEnter(): Promise<void> {
    const { name, user_metadata } = await this.authService.getProfile();
    this.name = name;
    this.store = user_metadata?.backend_info?.[0]?.kal_vora?.store?.name;
  }

  protected openLogoutModal(): Promise<void> {
    return this.logoutService.ask();
  }
}
