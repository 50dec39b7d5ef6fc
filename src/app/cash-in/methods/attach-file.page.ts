/*
 * Shows a title bar over an empty content area and closes its modal on the back button.
 */
import { Component, Input, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { ModalsService } from '@core/modals/modals.service';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { CashinPackage } from '../orders/cashin-records';

@Component({
  selector: 'kv-cash-in-attach-file',
  imports: [IonContent, TitleHeaderComponent],
  template: `
    <kv-title-header titleHeader="Comprobante" [showBackButton]="true" (backOnPress)="close()" />
    <ion-content />
  `,
})
export class CashInAttachFilePage {
  @Input() packageCashin?: CashinPackage;

  private readonly modalsService = inject(ModalsService);

  protected close(): void {
    // The id has to be the one under which the modal was opened. Nothing here depends on the
    // closing, so the promise isn't awaited.
    void this.modalsService.closeModal('Cash-In-Attach-File-Page');
  }
}
