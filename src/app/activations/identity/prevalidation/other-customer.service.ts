import { Injectable, inject } from '@angular/core';

import { ActivationOrder, parametersOf } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { FlowStarterService } from '@journey/flow-starter.service';
import { ConfirmRequestPinData, ConfirmRequestPinService } from '../../portability/confirm-request-pin.service';
import { PostpaidOfferService } from '../../resources/postpaid-offer/postpaid-offer.service';

/**
 * The retailer may go back to the prevalidation and type another customer. What the steps after it have written is
 * then the first one's, and a step that doesn't come again would leave it in the order.
 */
@Injectable({ providedIn: 'root' })
export class OtherCustomerService {
  private readonly activationsService = inject(ActivationsService);
  private readonly confirmRequestPinService = inject(ConfirmRequestPinService);
  private readonly postpaidOfferService = inject(PostpaidOfferService);
  /** As the steps before the prevalidation have left it. */
  private before?: { activation: ActivationOrder['activation']; pin?: ConfirmRequestPinData };

  constructor() {
    inject(FlowStarterService).flowStarts$.subscribe(() => (this.before = undefined));
  }

  /** When the prevalidation opens, also for the second time. */
  remember(): void {
    const { activation } = this.activationsService.dataConfirmActivation;
    const { dataPostConfirmRequestPin: pin } = this.confirmRequestPinService;
    this.before ??= structuredClone({ activation, pin });
  }

  forget(): void {
    const order = this.activationsService.dataConfirmActivation;
    const { activation, pin } = structuredClone(this.before!);
    // An earlier step may have been corrected meanwhile, such as the number that gets the code.
    for (const parameter of activation[0]?.resources[0]?.parameters ?? []) {
      parameter.value = parametersOf(order).find(({ name }) => name === parameter.name)?.value ?? parameter.value;
    }
    Object.assign(order, { activation, customer: {} });
    this.activationsService.sim = undefined;
    this.activationsService.email = undefined;
    this.activationsService.resetWelcomepack();
    this.confirmRequestPinService.dataPostConfirmRequestPin = pin;
    this.postpaidOfferService.clear();
  }
}
