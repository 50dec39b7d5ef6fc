/*
 * Offers a button that opens the identity test in a modal with fixed customer data, then displays
 * the role with which the modal was closed. This lets the test run apart from a real journey.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';

import { TestIdentityPage } from './test-identity.page';

/** Opens the identity test for a customer and shows how it ended. Only development builds lead here. */
@Component({
  selector: 'kv-test-identity-host',
  imports: [IonButton, IonContent],
  template: `
    <ion-content>
      <main class="kv-page">
        <ion-button expand="block" (click)="open()">Probar la identidad</ion-button>
        <output aria-label="Resultado">{{ role }}</output>
      </main>
    </ion-content>
  `,
})
export class TestIdentityHostPage {
  protected role?: string;

  private readonly modalController = inject(ModalController);

  protected async open(): Promise<void> {
    // The componentProps are set on the page inside as its inputs.
    const modal = await this.modalController.create({
      component: TestIdentityPage,
      id: 'test_identity',
      componentProps: {
        journey: 'reposition',
        testIdentityUserData: { documentId: '0011503900012K', documentType: 'national_id' },
      },
    });
    await modal.present();
    // Resolves as the modal starts to close, before its animation ends. Until the first closing
    // the role is undefined, and afterwards the last one stays on screen.
    this.role = (await modal.onWillDismiss()).role;
  }
}
