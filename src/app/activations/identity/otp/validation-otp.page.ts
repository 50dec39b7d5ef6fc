/*
 * Checks the code that was sent to the number held in otpService and opens the next step once the
 * backend accepts it. Each submit pairs number and code, and the last accepted pair is remembered
 * so that it isn't sent twice. A failure is reported and explained here, and asking for another
 * code leads back to the number.
 */
import { Component } from '@angular/core';

import { inTime } from '@core/http/no-answer';
import { resultOf } from '@core/http/response-envelope';
import { StepFrameComponent } from '@journey/step-frame.component';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { OtpStep } from './otp-step';
import { OtpValidationConfig } from './otp.service';

/** Takes the code that the customer reads out. */
@Component({
  selector: 'kv-validation-otp',
  imports: [FormComponent, StepFrameComponent],
  template: `
    <kv-step-frame [document]="config" (kvBack)="back()">
      @if (config.value) {
        <kv-form
          [config]="config.value"
          [isLoading]="sending.running"
          [line]="otpService.phoneOtp"
          (submitFormEvent)="submitForm($event)"
          (clickOpenRequestPinEvent)="onClickOpenRequestPin()"
        />
      }
    </kv-step-frame>
  `,
})
export class ValidationOtpPage extends OtpStep<OtpValidationConfig> {
  protected readonly screenName = 'Validar línea prepago - OTP';

  /** A code is good once. Another line, customer or journey gets another screen, and so proves itself anew. */
  private proved?: { msisdn: string; customer_otpcode: string };

  protected async submitForm({ dataForm }: FormSubmitEvent): Promise<void> {
    await this.sending.run(async () => {
      const given = { msisdn: this.otpService.msisdn, customer_otpcode: String(dataForm['customer_otpcode'] ?? '') };
      const { proved } = this;
      // Example: 1234 was accepted and the customer comes back. Submitting 1234 for the same
      // number goes straight on, while 1235 is sent to be checked.
      if (proved?.msisdn === given.msisdn && proved.customer_otpcode === given.customer_otpcode) return this.next();
      this.report('OTP Validation Attempted');
      try {
        await this.waitingService.during(() => inTime(this.otpService.getOtpValidation(given)));
      } catch (failure) {
        // The report goes out even if the screen has been left, but the message below is only for
        // someone still on it. A failure without a readable result reports an undefined message.
        this.report('OTP Validation Failed', { error_message: resultOf(failure)?.result_message?.formattedValue });
        if (!this.left) await this.explain();
        return;
      }
      // Set after the call has succeeded, so a refused code is sent again when it is typed again.
      this.proved = given;
      await this.next();
    });
  }

  /** The number may have been wrong: the new code is asked for where it was typed. */
  protected async onClickOpenRequestPin(): Promise<void> {
    this.report('OTP Resend Requested', { otp_channel: '' });
    await this.back();
  }

  protected async load(): Promise<OtpValidationConfig> {
    const config = await this.otpService.getValidationOtpConfig();
    this.nameJourney();
    return config;
  }

  private explain(): Promise<void> {
    return this.sharedService.presentFailure(this.config.value?.formatting.errorMessageCode, 6000);
  }
}
