/*
 * Takes a typed phone number, has a code requested for it and carries the number on into the
 * activation. submitForm puts the number into otpService, where the code screen finds it, then
 * waits for the answer and only on success writes the parameter and opens the next step. A failed
 * request leaves the customer here.
 */
import { Component, inject } from '@angular/core';

import { writeParametersBesideOffer } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { StepFrameComponent } from '@journey/step-frame.component';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { OtpStep } from './otp-step';
import { OtpRequestConfig } from './otp.service';

/** Asks for the customer's number and has a code sent there. */
@Component({
  selector: 'kv-request-otp',
  imports: [FormComponent, StepFrameComponent],
  template: `
    <kv-step-frame [document]="config" (kvBack)="back()">
      @if (config.value) {
        <kv-form [config]="config.value" [isLoading]="sending.running" (submitFormEvent)="submitForm($event)" />
      }
    </kv-step-frame>
  `,
})
export class RequestOtpPage extends OtpStep<OtpRequestConfig> {
  protected readonly screenName = 'Validar línea prepago - Número';

  private readonly activationsService = inject(ActivationsService);

  protected async submitForm({ dataForm, fields }: FormSubmitEvent): Promise<void> {
    await this.sending.run(async () => {
      const phone = String(dataForm['msisdn'] ?? '');
      this.startOver(phone);
      this.otpService.phoneOtp = phone;
      this.otpService.phoneOtpPrefix = this.config.value?.formatting.phoneNumberPrefix;
      this.report('OTP Validation Submited');
      // The service's msisdn stands after the spread, so it replaces the one from the form. Number
      // and prefix are stored first for that reading.
      const customer = { ...dataForm, msisdn: this.otpService.msisdn };
      try {
        await this.waitingService.forAnswer(() => this.otpService.postOtpRequest({ customer }));
      } catch {
        // The call has shown its message.
        return;
      }
      // The screen may have been left during the wait; then the activation data must stay
      // untouched and no step may open.
      if (this.left) return;
      // The parameter is named after the form's msisdn field; without such a field, or with an
      // empty name, it is called pin.
      const field = fields.find(({ backend_property }) => backend_property === 'msisdn');
      writeParametersBesideOffer(this.activationsService.dataConfirmActivation, [
        { name: field?.backend_property_name || 'pin', value: phone },
      ]);
      this.analyticsService.msisdnClient = phone;
      await this.next();
    });
  }

  protected async load(): Promise<OtpRequestConfig> {
    const config = await this.otpService.getRequesOtpConfig();
    void this.analyticsService.track('OTP Validation Requested', this.properties());
    this.nameJourney();
    return config;
  }
}
