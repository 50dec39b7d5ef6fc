/*
 * Shows a text as a QR code, with one sentence that tells the retailer what to do with it. The
 * header's back button and the button at the bottom both run close(), so either way out has the
 * same effect and no result is handed back.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';

import { ModalsService } from '@core/modals/modals.service';
import { QrCardComponent } from '@kit/qr-card/qr-card.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';

/** Shown to the customer, who pays in advance. */
@Component({
  selector: 'kv-payment-qr',
  imports: [IonButton, IonContent, IonFooter, QrCardComponent, TitleHeaderComponent],
  template: `
    <kv-title-header titleHeader="Pago del cliente" [showBackButton]="true" (backOnPress)="close()" />
    <ion-content>
      <main class="kv-page">
        <kv-qr-card [text]="code" message="Muéstrale este código al cliente para que lo escanee." />
      </main>
    </ion-content>
    <ion-footer class="kv-action-bar">
      <ion-button expand="block" (click)="close()">LISTO</ion-button>
    </ion-footer>
  `,
})
export class PaymentQrPage {
  /** The backend gives no code for the payment yet. */
  protected readonly code = 'Prueba';

  private readonly modalsService = inject(ModalsService);

  /**
   * Closes by name and not by a reference to the modal, so the string has to agree with the one
   * under which the screen was opened. A change on one side alone would leave the two buttons
   * without effect on it.
   */
  protected close(): Promise<void> {
    return this.modalsService.closeModal('qr-digital-cash');
  }
}
