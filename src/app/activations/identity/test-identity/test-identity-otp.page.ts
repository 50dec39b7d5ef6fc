/*
 * Lets the customer choose one of their registered numbers, sends a code there and checks what
 * they type in. Loading the document builds the choices, and a flag switches the same page between
 * the list and the code entry. Sending, resending and checking all run through one guard, and
 * going back is refused while it is busy. The page ends by closing its own modal with a text role
 * that tells the opener the outcome.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { ModalController } from '@ionic/angular/modal-controller';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { WrappedValue } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { formatHiding } from '@core/format/masks';
import { fillBold } from '@core/format/template';
import { Loading } from '@core/loading';
import { onBack } from '@core/modals/on-back';
import { OneAtATime } from '@core/one-at-a-time';
import { StepFrameComponent } from '@journey/step-frame.component';
import { FormOnlyComponent, FormState } from '@kit/form/form-only.component';
import { RadiosFormComponent } from '@kit/widgets/radios-form.component';
import { IdentityTestUserData, RegisteredNumbers } from './test-identity-flows.service';
import { TestIdentityOtpService } from './test-identity-otp.service';

interface NumberOption {
  key: string;
  /** As shown. */
  value?: string;
  /**
   * The full number for requests and reports; the option for having no device carries none.
   */
  phoneNumber?: string;
}

const SCREEN = 'Prueba de Identidad - Número';
const NO_DEVICE = 'no-device';

/** The customer picks a number of theirs and reads out the code that comes there. */
@Component({
  selector: 'kv-test-identity-otp',
  imports: [FormOnlyComponent, FormsModule, IonButton, IonCheckbox, RadiosFormComponent, StepFrameComponent],
  templateUrl: './test-identity-otp.page.html',
  styleUrl: './test-identity-otp.page.scss',
})
export class TestIdentityOtpPage implements OnInit {
  @Input() initialData?: RegisteredNumbers;
  @Input() validationsNumber?: WrappedValue;
  @Input() journey = '';
  @Input() testIdentityOtpUserData?: IdentityTestUserData;

  protected readonly config = new Loading(() => this.load());
  protected readonly sending = new OneAtATime();
  /**
   * The rows follow these options in the same order, and a row's value is the index of its option
   * here.
   */
  protected options: NumberOption[] = [];
  protected rows: { name?: string; value: string }[] = [];
  protected chosen?: NumberOption;
  /** The code has been sent. */
  protected isCodeView = false;
  protected form?: FormState;
  protected terms = false;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly modalController = inject(ModalController);
  private readonly testIdentityOtpService = inject(TestIdentityOtpService);
  private readonly utilsService = inject(UtilsService);
  private readonly waitingService = inject(WaitingService);

  constructor() {
    onBack(() => void this.back());
  }

  ngOnInit(): void {
    void this.analyticsService.pageOrScreen(SCREEN);
    // No number has been chosen at this point, so the event carries an empty one.
    this.report('OTP Validation Requested', { msisdn: '' });
    void this.config.load();
  }

  /** The bold number within a text that may hold markup; the binding takes out what could do harm. */
  protected get replaceSubtitle(): string {
    // Uses the value as shown, so the text repeats the masked number rather than the full one.
    return fillBold(this.config.value?.forms.subtitle_card_2?.label, '{{phone_number}}', this.chosen?.value);
  }

  protected get canConfirm(): boolean {
    // The terms must be accepted just where the document shows them; if it does not, a valid form
    // is enough.
    return !!this.form?.valid && (this.terms || !this.config.value?.forms.terms_conditions?.show);
  }

  protected choose(index: unknown): void {
    // The radio list hands back a row's value, such as "1", which picks options[1]. A value that
    // matches no index leaves nothing chosen, and onClickSubmit then does nothing.
    this.chosen = this.options[Number(index)];
  }

  protected async onClickSubmit(): Promise<void> {
    const { chosen } = this;
    if (!chosen) return;
    // Having no device ends the check right away with the role "false"; no code is sent.
    if (chosen.key === NO_DEVICE) {
      this.report('OTP Validation Skipped', { reason: 'user_option' });
      return this.close('false');
    }
    await this.sending.run(async () => {
      this.report('OTP Validation Submitted', { msisdn: chosen.phoneNumber });
      // The view changes after the code was sent. When sending fails, the customer stays at the
      // list and can choose again.
      if (await this.send()) this.isCodeView = true;
    });
  }

  protected async resendOtp(): Promise<void> {
    await this.sending.run(async () => {
      // Unlike a first submit, a resend is reported after it has succeeded.
      if (await this.send()) this.report('OTP Resend Requested');
    });
  }

  protected async validOtp(): Promise<void> {
    // Repeats the condition of the view, so a submit that comes by another way cannot pass an
    // invalid form or unaccepted terms.
    if (!this.canConfirm) return;
    await this.sending.run(async () => {
      const { documentId, documentType } = this.testIdentityOtpUserData ?? {};
      const code = String(this.form?.value['verification_code'] ?? '');
      const msisdn = this.chosen?.phoneNumber;
      this.report('OTP Validation Attempted', { msisdn });
      try {
        // Success means that the call did not throw; its result is not looked at. A failure keeps
        // the page open for another try.
        await this.waitingService.forAnswer(() =>
          this.testIdentityOtpService.testIdentityValidateOtp(documentId, documentType, code),
        );
      } catch {
        this.report('OTP Validation Failed', { msisdn });
        return;
      }
      this.report('OTP Validation Succeeded', { msisdn });
      await this.close('true');
    });
  }

  protected async back(): Promise<void> {
    if (this.sending.running) return;
    if (!this.isCodeView) return this.close('true');
    void this.analyticsService.pageOrScreen(SCREEN);
    this.isCodeView = false;
    // Forgets the former state, so a code typed earlier cannot make canConfirm true when the code
    // view opens again.
    this.form = undefined;
  }

  private async load() {
    const config = await this.testIdentityOtpService.getConfig();
    const mask = this.utilsService.findCharacteristics(config.forms.phone_numbers, 'mask');
    const numbers = this.initialData?.value ?? [];
    // The option for no device comes last: with two numbers they get the indices 0 and 1, and it
    // gets 2. Without any numbers it is the one choice left.
    this.options = [
      ...numbers.map(({ key, value }) => ({ key, value: formatHiding(value, mask), phoneNumber: value })),
      { key: NO_DEVICE, value: config.forms.not_identified?.label },
    ];
    this.rows = this.options.map(({ value: name }, index) => ({ name, value: String(index) }));
    return config;
  }

  /** Whether the code is on its way; if not, the call has said why. */
  private async send(): Promise<boolean> {
    // The chosen number is added to the customer's document data; it stands last and would win
    // over a field of the same name.
    const body = { ...this.testIdentityOtpUserData, phoneNumber: this.chosen?.phoneNumber };
    try {
      await this.waitingService.forAnswer(() => this.testIdentityOtpService.testIdentitySendOtp(body));
      return true;
    } catch {
      return false;
    }
  }

  private async close(role: 'true' | 'false'): Promise<void> {
    // The id names the modal to close, so another one lying on top is not dismissed by mistake.
    await this.modalController.dismiss(undefined, role, 'test_identity_otp');
  }

  private report(event: string, properties: EventProperties = {}): void {
    const validation_process = 'Prueba de Identidad';
    // The order matters: an event may override the journey but not validation_process, which is
    // spread in last.
    void this.analyticsService.track(event, { journey: this.journey, ...properties, validation_process });
  }
}
