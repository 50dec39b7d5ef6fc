import { Component, OnInit, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { toDataURL } from 'qrcode';

import { ModalsService } from '@core/modals/modals.service';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';

/** The backend gives no code for the payment yet. */
const PLACEHOLDER = 'Prueba';

/** Shown to the customer, who pays in advance. */
@Component({
  selector: 'kv-payment-qr',
  imports: [IonButton, IonContent, IonFooter, TitleHeaderComponent],
  template: `
    <kv-title-header titleHeader="Pago del cliente" [showBackButton]="true" (backOnPress)="close()" />
    <ion-content>
      <main class="kv-page">
        <section class="kv-card kv-center">
          <p class="body">Muéstrale este código al cliente para que lo escanee.</p>
          <img [src]="code" alt="Código QR" width="240" height="240" />
        </section>
      </main>
    </ion-content>
    <ion-footer class="kv-action-bar">
      <ion-button expand="block" (click)="close()">LISTO</ion-button>
    </ion-footer>
  `,
})
export class PaymentQrPage implements OnInit {
  protected code = '';

  private readonly modalsService = inject(ModalsService);

  async ngOnInit(): Promise<void> {
    this.code = await toDataURL(PLACEHOLDER, { errorCorrectionLevel: 'M', margin: 3, width: 480 });
  }

  protected close(): Promise<void> {
    return this.modalsService.closeModal('qr-digital-cash');
  }
}
