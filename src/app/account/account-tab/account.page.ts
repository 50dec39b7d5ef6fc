import { Component, inject } from '@angular/core';
import { IonButton, IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';

import { AuthService } from '@shell/auth/auth.service';

@Component({
  selector: 'kv-account',
  imports: [IonButton, IonContent, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar><ion-title>Cuenta</ion-title></ion-toolbar>
    </ion-header>
    <ion-content>
      <main class="kv-page">
        <ion-button expand="block" fill="outline" (click)="logout()">Cerrar sesión</ion-button>
      </main>
    </ion-content>
  `,
})
export class AccountPage {
  private readonly authService = inject(AuthService);

  protected logout(): Promise<void> {
    return this.authService.logout();
  }
}
