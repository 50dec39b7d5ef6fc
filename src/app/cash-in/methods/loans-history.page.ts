import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { ModalsService } from '@core/modals/modals.service';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';

@Component({
  selector: 'kv-loans-history',
  imports: [IonContent, TitleHeaderComponent],
  template: `
    <kv-title-header titleHeader="Mis créditos" [showBackButton]="true" (backOnPress)="close()" />
    <ion-content />
  `,
})
export class LoansHistoryPage {
  private readonly modalsService = inject(ModalsService);

  protected close(): void {
    void this.modalsService.closeModal('Loans-History-Page');
  }
}
