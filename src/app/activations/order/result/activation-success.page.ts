import { Component, Input, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { ModalsService } from '@core/modals/modals.service';
import { ActivationOrderResult, activatedNumber } from '@journey/activation-order';

@Component({
  selector: 'kv-success',
  imports: [IonButton, IonContent, IonFooter],
  template: `
    <ion-content>
      <main class="kv-page">
        <div class="kv-result">
          <img src="assets/icons/confirmation.svg" alt="" />
          <h1 class="title-1">Línea activada</h1>
          <p class="kv-price">{{ number?.formattedValue ?? number?.value }}</p>
        </div>
      </main>
    </ion-content>
    <ion-footer class="kv-action-bar">
      <ion-button expand="block" (click)="goToHome()">Ir al inicio</ion-button>
    </ion-footer>
  `,
})
export class ActivationSuccessPage {
  @Input() data?: ActivationOrderResult;

  private readonly modalsService = inject(ModalsService);

  protected get number() {
    return activatedNumber(this.data);
  }

  protected goToHome(): Promise<void> {
    return this.modalsService.closeAll();
  }
}
