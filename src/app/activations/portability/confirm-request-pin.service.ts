import { Injectable, inject } from '@angular/core';

import { FlowStarterService } from '@journey/flow-starter.service';

/** Sent whole, in the order in which its members were written. */
export interface ConfirmRequestPinData {
  customer_id_number?: string;
  customer_id_type?: string;
  nationality?: string;
  /** The number to bring. */
  customer_msisdn?: string;
  operator_id?: string;
  operator_name?: string;
  [field: string]: string | undefined;
}

@Injectable({ providedIn: 'root' })
export class ConfirmRequestPinService {
  dataPostConfirmRequestPin?: ConfirmRequestPinData;

  constructor() {
    inject(FlowStarterService).newCustomer$.subscribe(() => (this.dataPostConfirmRequestPin = undefined));
  }
}
