/*
 * Shows a welcome, a list of accounts by their formatted value and a way to log out. The list
 * comes from AssociationsService as the view is about to enter, so it is read again on each entry.
 * The logout button doesn't depend on it and is there even while the list is empty.
 */
import { Component, inject } from '@angular/core';
import { IonButton, IonContent, IonItem, IonLabel, IonList } from '@ionic/angular';

import { AuthService } from '../auth/auth.service';
import { AssociationsService, ConnectionOption } from './associations.service';

/** The accounts that a user without a point of sale can link. */
@Component({
  selector: 'kv-landing-associations',
  imports: [IonButton, IonContent, IonItem, IonLabel, IonList],
  template: `
    <ion-content class="ion-padding">
      <h1>¡Bienvenido!</h1>
      <ion-list>
        @for (option of options; track option.value) {
          <ion-item>
            <ion-label>{{ option.formatted_value }}</ion-label>
          </ion-item>
        }
      </ion-list>
      <ion-button fill="clear" (click)="logout()">Cerrar sesión</ion-button>
    </ion-content>
  `,
})
export class LandingAssociationsPage {
  /**
   * Empty until the first read succeeds; the template then simply draws no items.
   */
  protected options: ConnectionOption[] = [];

  private readonly associationsService = inject(AssociationsService);
  private readonly authService = inject(AuthService);

  /**
   * The list is replaced as a whole after the read, so earlier options stay visible meanwhile.
   */
  async ionViewWillEnter(): Promise<void> {
    this.options = (await this.associationsService.getConfig()).data;
  }

  protected logout(): Promise<void> {
    return this.authService.logout();
  }
}
