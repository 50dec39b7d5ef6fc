import { Injectable, inject } from '@angular/core';

import { FlowStarterService } from '@journey/flow-starter.service';

/** The code that proves whose line it is. */
@Injectable({ providedIn: 'root' })
export class OtpService {
  /** The customer's number to which the code went. */
  phoneOtp?: string;

  constructor() {
    inject(FlowStarterService).newCustomer$.subscribe(() => (this.phoneOtp = undefined));
  }
}
