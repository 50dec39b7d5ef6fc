import { Directive, Input, inject } from '@angular/core';
import { Router } from '@angular/router';

import { AppTab } from '@core/constants/constants';
import { SharedService } from '@core/feedback/shared.service';
import { ModalsService } from '@core/modals/modals.service';
import { ScreenTaps } from '@core/modals/screen-taps';
import { ActivationPortabilityService } from './activation-portability.service';
import { JourneyMemory } from './journey-memory';
import { StepComponent } from './step-registry';

/** What the flow engine asks of every step: take the registry row, go on and go back by it. */
@Directive()
export abstract class StepScreen {
  @Input() currentComponent?: StepComponent;

  protected readonly activationPortabilityService = inject(ActivationPortabilityService);
  protected readonly modalsService = inject(ModalsService);
  /** For whatever is sent with a tap. */
  protected readonly taps = new ScreenTaps();

  protected readonly router = inject(Router);
  protected readonly journeyMemory = inject(JourneyMemory);
  private readonly feedback = inject(SharedService);
  private hasStartedOver = false;
  /** Whose customer, line or device this step named last. */
  private subject?: unknown;

  /**
   * From the moment in which it begins to close: an answer that comes then is about a customer who may have gone. It
   * opens nothing and is written into no order.
   */
  protected get left(): boolean {
    return this.taps.left;
  }

  /**
   * Before each try of a step that writes into the journey's record: the record is again as this step found it, so
   * that nothing of a former try, nor of the steps that came after it, stays beside what is written now. `subject`
   * is whom or what the step names, such as a document's number. A correction from the summary leaves the later steps
   * out, and so keeps what they wrote; with another subject they come anew.
   */
  protected startOver(subject?: unknown): void {
    const isOther = this.subject !== undefined && subject !== this.subject;
    this.subject = subject;
    this.hasStartedOver = true;
    const engine = this.activationPortabilityService;
    if (engine.edit && isOther) engine.endCorrection(this.currentComponent);
    this.journeyMemory.startOver(this, engine.edit);
  }

  /**
   * For a step that names the customer. False when photos or files of somebody else were taken up to here: the first
   * step that has some opens anew.
   */
  protected async nameCustomer(number: string | undefined): Promise<boolean> {
    const taken = this.journeyMemory.nameCustomer(number, this.currentComponent?.modal_name ?? '');
    if (!taken) return true;
    const message = 'Es otro cliente: toma otra vez las fotos y los archivos.';
    await this.feedback.presentToast({ message, type: 'warning', showIcon: true });
    const flow = this.activationPortabilityService.currentComponentsInFlow;
    const place = flow.findIndex(({ modal_name }) => modal_name === taken);
    // Before it stands another step, or the flow's entry.
    await this.backTo(flow[place - 1].modal_name);
    await this.activationPortabilityService.reopen(flow[place]);
    return false;
  }

  /**
   * Opens the next step over this one, which stays as it is. `write` stores in the record what the step has learnt.
   * One that writes before, to ask the backend, calls `startOver` first: without it, its second answer would be lost.
   */
  protected async next(write?: () => void): Promise<void> {
    if (this.left) return;
    // A try that failed before may have started over and written something else.
    if (write || !this.hasStartedOver) this.startOver();
    this.hasStartedOver = false;
    write?.();
    this.journeyMemory.pass(this, this.activationPortabilityService.edit);
    await this.activationPortabilityService.handleComponentsInFlow(this.currentComponent);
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

  /** Back over several steps, to the one whose screen has the id. The journey goes on from there anew. */
  protected async backTo(id: string): Promise<void> {
    const ids = this.activationPortabilityService.currentComponentsInFlow.map(({ modal_name }) => modal_name);
    const own = ids.indexOf(this.currentComponent?.modal_name ?? '');
    const target = ids.indexOf(id);
    const between = target < 0 ? [] : ids.slice(target + 1, own);
    for (const step of between) await this.modalsService.closeModal(step);
    await this.back();
  }
}
