import { Component, Input, inject } from '@angular/core';

import { ActivationModalId, RequestPinFlow } from '@core/constants/constants';
import { ModalsService } from '@core/modals/modals.service';
import { StepFrameComponent } from '@journey/step-frame.component';

@Component({
  selector: 'kv-request-pin',
  imports: [StepFrameComponent],
  template: '<kv-step-frame heading="" (kvBack)="back()" />',
})
export class RequestPinPage {
  @Input() requestPinFlow?: (typeof RequestPinFlow)[keyof typeof RequestPinFlow];

  private readonly modalsService = inject(ModalsService);

  protected back(): Promise<void> {
    return this.modalsService.closeModal(ActivationModalId.requestPin);
  }
}
