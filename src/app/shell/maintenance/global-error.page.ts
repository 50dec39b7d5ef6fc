import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { MaintenanceModeComponent } from './maintenance-mode.component';

/** The start failed; the retry starts over. */
@Component({
  selector: 'kv-global-error',
  imports: [IonContent, MaintenanceModeComponent],
  template: '<ion-content><kv-maintenance-mode type="app" (kvRetry)="retry()" /></ion-content>',
})
export class GlobalErrorPage {
  private readonly router = inject(Router);

  protected retry(): void {
    void this.router.navigate([''], { replaceUrl: true });
  }
}
