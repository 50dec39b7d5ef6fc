import { Directive, Input, inject } from '@angular/core';
import { Router } from '@angular/router';

import { AppTab } from '@core/constants/constants';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationPortabilityService } from './activation-portability.service';
import { StepComponent } from './step-registry';

/** What the flow engine asks of every step: take the registry row, go on and go back by it. */
@Directive()
export abstract class StepScreen {
  @Input() currentComponent?: StepComponent;

  protected readonly activationPortabilityService = inject(ActivationPortabilityService);
  protected readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);

  /** Opens the next step over this one, which stays as it is. Store what was collected first. */
  protected next(): Promise<void> {
    return this.activationPortabilityService.handleComponentsInFlow(this.currentComponent);
  }

  /** Goes on from a step that has nothing to ask: the way back from the next one leads past it. */
  protected async skip(): Promise<void> {
    await this.next();
    if (this.currentComponent) await this.modalsService.closeModal(this.currentComponent.modal_name);
  }

  protected async back(): Promise<void> {
    if (this.currentComponent) await this.modalsService.closeModal(this.currentComponent.modal_name);
    // It was opened by its address.
    else await this.router.navigateByUrl(`/tabs/${AppTab.activations}`);
  }
}
