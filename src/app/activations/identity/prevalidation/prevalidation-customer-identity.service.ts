import { Injectable, inject } from '@angular/core';

import { FlowStarterService } from '@journey/flow-starter.service';

/** What the customer was asked and what the backend said of them, for the steps that follow. */
export interface PrevalidationRecord {
  /** The form as it was sent. */
  dataForm: { phone_number?: string; [field: string]: unknown };
  dataPost: Record<string, unknown>;
  responsePost: Record<string, unknown>;
}

const emptyRecord = (): PrevalidationRecord => ({ dataForm: {}, dataPost: {}, responsePost: {} });

@Injectable({ providedIn: 'root' })
export class PrevalidationCustomerIdentityService {
  dataPrevalidationCustomerIdentity = emptyRecord();

  constructor() {
    inject(FlowStarterService).newCustomer$.subscribe(() => (this.dataPrevalidationCustomerIdentity = emptyRecord()));
  }
}
