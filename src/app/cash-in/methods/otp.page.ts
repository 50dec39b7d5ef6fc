/*
 * Shows a header with a fixed title above an empty content area; its back button closes the screen
 * through `ModalsService`.
 */
import { Component, Input, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { ModalsService } from '@core/modals/modals.service';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { CashinPackage } from '../orders/cashin-records';

@Component({
  selector: 'kv-cash-in-otp',
  imports: [IonContent, TitleHeaderComponent],
  template: `
    <kv-title-header titleHeader="Kuvo Money" [showBackButton]="true" (backOnPress)="close()" />
    <ion-content />
  `,
})
export class CashInOtpPage {
  @Input() packageCashin?: CashinPackage;

  private readonly modalsService = inject(ModalsService);

  protected close(): void {
    // The id has to be the one the screen was opened with. Nothing here waits for the closing to
    // end.
    void this.modalsService.closeModal('Cash-In-Otp-Page');
  }
}
