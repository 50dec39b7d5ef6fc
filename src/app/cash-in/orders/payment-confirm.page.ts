/*
 * Renders a bare `ion-content` and accepts the data of a payment as optional inputs, which
 * `openConfirmation` fills by name from the keys it spreads into `componentProps`.
 */
import { Component, Input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { CashinConfirmData, CashinLabelOverrides, CashinPackage, CashinPaymentData } from './cashin-records';

@Component({
  selector: 'kv-cash-in-payment-confirm',
  imports: [IonContent],
  template: '<ion-content />',
})
export class CashInPaymentConfirmPage {
  @Input() titlePage?: string;
  @Input() formObjects?: CashinLabelOverrides;
  @Input() packageCashin?: CashinPackage;
  @Input() confirmData?: CashinConfirmData;
  @Input() paymentData?: CashinPaymentData;
}
