import { Component, OnDestroy, OnInit, inject } from '@angular/core';

import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationsService } from '@journey/activations.service';
import { ResultButton, ResultComponent } from '@kit/result/result.component';
import { ResultExitsService } from '@journey/result-exits.service';
import { OtpService } from './otp.service';

/** The line isn't the customer's, or not of the kind that the journey is for. Every way out ends the activation. */
@Component({
  selector: 'kv-otp-failed',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="failed"
      [loading]="config.state === 'loading'"
      [picture]="picture"
      [heading]="heading"
      [message]="message"
      [buttons]="buttons"
      [home]="home"
    />
  `,
})
export class OtpFailedPage implements OnInit, OnDestroy {
  protected readonly config = new Loading(() => this.otpService.getConfigFalid());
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
    this.end();
    await this.resultExitsService.goToHome();
  }

  protected get picture(): string | null | undefined {
    const icon = this.config.value?.forms.error?.icon;
    return icon?.show ? icon.url : undefined;
  }

  protected get heading(): string | undefined {
    const title = this.config.value?.forms.error;
    if (this.config.failed) return 'No se puede seguir con esta línea';
    return title?.show_label ? title.label : undefined;
  }

  protected get message(): string | undefined {
    const text = this.config.value?.forms.errorMessage;
    return text?.show_label ? text.label : undefined;
  }

  protected get buttons(): ResultButton[] {
    const sales = this.config.value?.actions.goToHome;
    return sales?.show ? [{ label: sales.label, run: this.home }] : [];
  }

  /** Once: the screen may still be closing when the next journey has begun. */
  private end(): void {
    if (this.ended) return;
    this.ended = true;
    this.activationsService.reset();
    void this.modalsService.closeAll();
  }
}
