/*
 * Shows the failed result of the line check, with the heading and message from the configuration
 * where their show_label is set. Loading starts in ngOnInit and the template reads config.value,
 * which may still be undefined. Both the button and leaving the screen run through end, which
 * resets the activation and closes the modals a single time.
 */
import { Component, OnDestroy, OnInit, inject } from '@angular/core';

import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationsService } from '@journey/activations.service';
import { ResultComponent } from '@kit/result/result.component';
import { ResultExitsService } from '@journey/result-exits.service';
import { OtpService } from './otp.service';

/** The line isn't the customer's, or not of the kind that the journey is for. Every way out ends the activation. */
@Component({
  selector: 'kv-otp-failed',
  imports: [ResultComponent],
  template: `
    @let forms = config.value?.forms;
    <kv-result
      outcome="failed"
      [document]="config"
      [picture]="forms?.error?.icon"
      [heading]="forms?.error?.show_label ? forms?.error?.label : undefined"
      [message]="forms?.errorMessage?.show_label ? forms?.errorMessage?.label : undefined"
      [ownWords]="{ heading: 'No se puede seguir con esta línea' }"
      [buttons]="[{ action: config.value?.actions?.goToHome, label: 'VOLVER A INICIO', run: home }]"
      [home]="home"
    />
  `,
})
export class OtpFailedPage implements OnInit, OnDestroy {
  /**
   * The arrow function puts off reading otpService, which is assigned only after this field.
   */
  protected readonly config = new Loading(() => this.otpService.getConfigFalid());
  /**
   * Handed to the result component as a value, so it has to keep its own this.
   */
  protected readonly home = () => this.goToHome();

  private readonly activationsService = inject(ActivationsService);
  private readonly modalsService = inject(ModalsService);
  private readonly otpService = inject(OtpService);
  private readonly resultExitsService = inject(ResultExitsService);
  private ended = false;

  ngOnInit(): void {
    void this.config.load();
  }

  ngOnDestroy(): void {
    this.end();
  }

  async goToHome(): Promise<void> {
    // Ends before navigating, so the later ngOnDestroy finds the work done and can't reset a
    // journey begun meanwhile.
    this.end();
    await this.resultExitsService.goToHome();
  }

  /** Once: the screen may still be closing when the next journey has begun. */
  private end(): void {
    if (this.ended) return;
    this.ended = true;
    this.activationsService.reset();
    void this.modalsService.closeAll();
  }
}
