import { Injectable, inject } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { FlowStarterService } from '@journey/flow-starter.service';

export interface PostpaidOffer {
  id?: WrappedValue;
  name?: WrappedValue;
  price?: WrappedValue<string | number>;
  currency?: WrappedValue;
}

@Injectable({ providedIn: 'root' })
export class PostpaidOfferService {
  /** The plan that the customer takes. */
  offerSelect?: PostpaidOffer;
  /** As the backend writes it; empty while it is being asked. */
  activationFeeAmount?: string;

  constructor() {
    inject(FlowStarterService).newCustomer$.subscribe(() => this.clear());
  }

  clear(): void {
    this.offerSelect = undefined;
    this.activationFeeAmount = undefined;
  }
}
