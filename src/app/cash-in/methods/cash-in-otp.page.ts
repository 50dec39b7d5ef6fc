/*
 * Asks for the code of a wallet payment and passes it on, with the payment data, to a
 * confirmation. Loading fetches the texts and the profile, then sets the rules of the code field
 * before it hands back the config that the template waits for. From there each change of the field
 * decides whether the button is enabled, and a tap gathers the stored payment, the input package
 * and the held code into one order. The profile kept by the loading serves both the confirmation
 * and the analytics.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { PaymentMethodType } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { Loading } from '@core/loading';
import { UserProfile } from '@core/ports/user-profile';
import { StepFrameComponent } from '@journey/step-frame.component';
import { AuthService } from '@session/auth/auth.service';
import { CashinKuvoMoneyService, KuvoMoneyPaymentData } from '../orders/cashin-kuvo-money.service';
import { CashinPackage } from '../orders/cashin-records';
import { CashinService } from '../orders/cashin.service';
import { openConfirmation } from '../orders/open-confirmation';
import { CodeInputComponent } from './code-input.component';
import { MethodScreen } from './method-screen';

/** The overlay of the wallet's return has gone by then. */
const SETTLE_MS = 500;

/** The code that the mobile wallet sent. The order carries it; nothing else does. */
@Component({
  selector: 'kv-cash-in-otp',
  imports: [CodeInputComponent, IonButton, StepFrameComponent],
  template: `
    <kv-step-frame [document]="config" [heading]="title" (kvBack)="onBackButton()">
      @if (config.value; as module) {
        <section class="kv-card kv-fade-in">
          <p class="body">
            {{ module.forms['description']?.label }} <strong>{{ module.forms['description_strong']?.label }}</strong>
          </p>
          <kv-code-input
            [length]="otpConfig.length"
            [allowNumbersOnly]="otpConfig.allowNumbersOnly"
            [isPasswordInput]="otpConfig.isPasswordInput"
            [placeholder]="otpConfig.placeholder"
            (kvChange)="onOtpChange($event)"
          />
        </section>
      }
      <ion-button actions expand="block" [disabled]="otpDisable || taps.running" (click)="onSubmitOtp()">
        {{ config.value?.actions?.['send_otp_code_to_auth']?.label }}
      </ion-button>
    </kv-step-frame>
  `,
  styles: `
    section {
      display: flex;
      flex-direction: column;
      gap: var(--kv-space-5);
      padding-block: var(--kv-space-5);
      text-align: center;
    }
  `,
})
export class CashInOtpPage extends MethodScreen implements OnInit {
  /** After a new start of the app it holds no more than what the wallet sent back. */
  @Input() packageCashin?: KuvoMoneyPaymentData;

  protected readonly id = 'Cash-In-Otp-Page';
  protected readonly config = new Loading(() => this.load());
  /**
   * Changed in place by load(). The length of 6 stays when the config gives no usable one, while
   * isPasswordInput and placeholder are overwritten on every load.
   */
  protected readonly otpConfig = { length: 6, allowNumbersOnly: true, isPasswordInput: false, placeholder: '' };
  protected title?: string;
  protected otpDisable = true;

  private otp = '';
  private profile?: UserProfile;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly cashinKuvoMoneyService = inject(CashinKuvoMoneyService);
  private readonly cashinService = inject(CashinService);
  private readonly utilsService = inject(UtilsService);

  ngOnInit(): void {
    void this.config.load();
  }

  protected onOtpChange(code: string): void {
    // With a length of 6, '12345' disables the button and '123456' enables it. A code that is cut
    // short again leaves the earlier one in otp, which does no harm as long as the button stays
    // disabled.
    this.otpDisable = code.length !== this.otpConfig.length;
    if (!this.otpDisable) this.otp = code;
  }

  protected async onSubmitOtp(): Promise<void> {
    await this.taps.run(async () => {
      // Not awaited, so the confirmation doesn't wait for analytics.
      void this.report('OTP Submitted');
      const stored = await this.cashinKuvoMoneyService.getPaymentData();
      // The input counts only if it carries a package, because after a restart it may hold just
      // the wallet's answer. The stored data then takes its place.
      const packageCashin = this.packageCashin?.package ? this.packageCashin : stored;
      // Two sources meet here: the package and totalToPay come from whichever one was chosen
      // above, but the order id, the recharge value, the wallet number and the balances are read
      // from the stored data in either case.
      await openConfirmation(this.modalsService, {
        titlePage: 'Kuvo Money',
        packageCashin: packageCashin as CashinPackage | undefined,
        paymentData: {
          paymentMethod: PaymentMethodType.KuvoMoney,
          otpCode: this.otp,
          purchaseOrderId: stored?.orderId,
        },
        confirmData: {
          phoneNumber: this.profile?.phone_number?.replace(environment.indicative, ''),
          cardType: 'Kuvo Money',
          date: new Date(),
          rechargeValue: stored?.package?.amount,
          numberWallet: stored?.username,
          extraBalance: stored?.extraBalance,
          totalDeposited: stored?.totalDeposited,
          totalToPay: packageCashin?.package?.amount,
        },
      });
    });
  }

  private async load(): Promise<MappedModule> {
    // Both requests run at once. If either fails, load() rejects before the profile, the title or
    // the code's rules are touched.
    const [config, profile] = await Promise.all([
      this.cashinService.getOtpKuvoMoneyConfig(),
      this.authService.getProfile(),
    ]);
    // Kept for later: report() sends its phone number, and onSubmitOtp() shows it without the
    // indicative.
    this.profile = profile;
    this.title = config.forms.title?.label;
    void this.report('OTP Requested');
    const parameter = (key: string) => this.utilsService.findParameters(config.forms.otp, key);
    // A missing parameter gives NaN and an empty one gives 0; both are falsy, so the present
    // length stays. '8' would give eight boxes. onOtpChange() compares with this same value, so
    // the boxes and the button agree.
    this.otpConfig.length = Number(parameter('length')) || this.otpConfig.length;
    this.otpConfig.isPasswordInput = !!parameter('is_password_input');
    this.otpConfig.placeholder = parameter('placeholder') ?? '';
    // Holding back the config also holds back the code field, which takes the focus as soon as it
    // is first rendered. Without the pause it would do so earlier.
    await new Promise((resolve) => setTimeout(resolve, SETTLE_MS));
    return config;
  }

  private async report(event: string): Promise<void> {
    // Read anew for each event, so that it reports the payment as it is stored at that moment.
    const stored = await this.cashinKuvoMoneyService.getPaymentData();
    const price = stored?.package?.amount.value;
    await this.analyticsService.track(event, {
      journey: 'cash-in',
      product_category: 'cash-in',
      payment_method: 'kuvo_money',
      discount: Number(stored?.extraBalance?.value),
      product_price: Number(price),
      msisdn: this.utilsService.formatPhoneNumberWithIndicative(this.profile?.phone_number),
      core_balance: price,
    });
  }
}
