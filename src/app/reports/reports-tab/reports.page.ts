import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { BalanceComponent } from '@session/balance/balance.component';

@Component({
  selector: 'kv-reports',
  imports: [BalanceComponent, IonContent],
  template: `
    <kv-balance [background]="false" />
    <ion-content>
      <div class="kv-page">
        <h1 class="title-1">Reportes</h1>
      </div>
    </ion-content>
  `,
})
export class ReportsPage {}
