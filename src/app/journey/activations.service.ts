import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

import { ActivationOrder, ActivationOrderResult, WelcomePackSummary, emptyOrder } from './activation-order';

/** The one owner of the order that a journey's steps fill. */
@Injectable({ providedIn: 'root' })
export class ActivationsService {
  /** A new order begins: whoever keeps a part of the last one, such as an accepted coupon, forgets it. */
  readonly reset$ = new Subject<void>();

  dataConfirmActivation: ActivationOrder = emptyOrder();
  /** The ICC of the SIM being activated. */
  sim?: string;
  welcomePack?: WelcomePackSummary;
  email?: string;
  /** The customer's data were typed, not read from the document. Written by the identity step. */
  manualInputOCR = false;
  /** The backend did not know the customer, and the journey went on with a new one. Written by the identity step. */
  notfounUser = false;
  /** The order whose contract the customer is signing on the outside page. */
  responseSuccessActivation?: ActivationOrderResult;

  reset(): void {
    this.dataConfirmActivation = emptyOrder();
    this.sim = undefined;
    this.welcomePack = undefined;
    this.email = undefined;
    this.reset$.next();
  }

  resetWelcomepack(): void {
    this.welcomePack = undefined;
  }
}
