import { Injectable, inject } from '@angular/core';

import { KeyValue } from '@core/config/configuration-document';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { ActivationOrderResult } from '@journey/activation-order';
import { FlowStarterService } from '@journey/flow-starter.service';

/** A reported order that is sent again. */
export interface RetryPortabilityItem {
  directRetry: boolean;
  orderData: {
    flowName: string;
    /** Each step has the order as key paths, see `OrderManagerService`. */
    flowTrack: { steps: { stepName?: string; information?: KeyValue[]; [member: string]: unknown }[] };
    [member: string]: unknown;
  };
  customerMsisdn?: string;
}

@Injectable({ providedIn: 'root' })
export class PortabilityService {
  /** Nothing unless the running journey repeats a reported order. */
  itemRetryPortability?: RetryPortabilityItem;

  private readonly httpService = inject(HttpService);

  constructor() {
    inject(FlowStarterService).newCustomer$.subscribe(() => this.resetPortabilityRetry());
  }

  resetPortabilityRetry(): void {
    this.itemRetryPortability = undefined;
  }

  postOrder(item: RetryPortabilityItem) {
    return this.httpService.post<{ status?: string; data?: ActivationOrderResult }>(
      environment.endpoints.activations.portability.portabilityRetry,
      item,
      { showToast: false },
    );
  }
}
