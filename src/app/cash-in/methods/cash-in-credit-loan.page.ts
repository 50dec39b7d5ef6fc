/*
 * Offers the amounts a store can borrow and leads a chosen one to the confirmation. Opening loads
 * the catalogue, the store's limits and the device id together, then checks at once whether a loan
 * is possible and reports the list. A choice passes the same check, creates an order, reads the
 * profile and opens the confirmation with both. When a loan isn't possible, a lasting notice is
 * shown inside the page instead; it is removed when the screen goes.
 */
import { Component, ElementRef, OnDestroy, OnInit, inject, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { PaymentMethodType } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { WaitingService } from '@core/feedback/waiting.service';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ScreenTaps } from '@core/modals/screen-taps';
import { UserProfile } from '@core/ports/user-profile';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { ToastService } from '@kit/toast/toast.service';
import { AuthService } from '@session/auth/auth.service';
import { BalanceComponent } from '@session/balance/balance.component';
import { BiometricService } from '@session/lock/biometric.service';
import { AmountChoiceComponent, ChosenAmount } from '../orders/amount-choice.component';
import { CashInExitService } from '../orders/cash-in-exit.service';
import { CashinBankTransferService } from '../orders/cashin-bank-transfer.service';
import { CashinKuvoMoneyService } from '../orders/cashin-kuvo-money.service';
import {
  CashinAmountEntry,
  CashinBalanceLimits,
  CashinLabelOverrides,
  CashinOrder,
  frontendOf,
} from '../orders/cashin-records';
import { CashinService } from '../orders/cashin.service';
import { openConfirmation } from '../orders/open-confirmation';

/**
 * Spread into the list and the click event, so both describe the product alike.
 */
const loan = { product_category: 'loan', payment_method: 'loan' };

/** How much the store borrows from the operator. */
@Component({
  selector: 'kv-cash-in-credit-loan',
  imports: [AmountChoiceComponent, BalanceComponent, IonContent, LoadFailedComponent, SkeletonComponent],
  template: `
    <kv-balance [background]="false" [showBackButton]="true" [showNotifications]="false" (backOnPress)="close()" />
    <ion-content>
      <main class="kv-page" #page>
        @switch (config.state) {
          @case ('loading') {
            <kv-skeleton height="200px" />
          }
          @case ('failed') {
            <kv-load-failed (kvRetry)="open()" />
          }
          @default {
            <h1 class="title-2">{{ config.value!.forms['title_card']?.label }}</h1>
            <kv-amount-choice
              [isLoan]="true"
              [config]="config.value!"
              [entries]="amountsCatalog"
              [amountMax]="amountMax"
              [selected]="selectCardIndex"
              (kvChoose)="payRecharge($event)"
              (kvProblem)="reportProblem($event)"
            />
          }
        }
      </main>
    </ion-content>
  `,
})
export class CashInCreditLoanPage implements OnInit, OnDestroy {
  protected readonly config = new Loading(() => this.load());
  protected amountsCatalog: CashinAmountEntry[] = [];
  /**
   * Not a number until loading finds a limit; every comparison with NaN is false, so it must not
   * be taken for zero.
   */
  protected amountMax = NaN;
  /**
   * The position of the chosen card. It is undefined before a choice and also after a typed
   * amount, which has no card.
   */
  protected selectCardIndex?: number;

  /**
   * Stays undefined until the limits are loaded, which canRequestLoan treats as a refusal.
   */
  private validateLoan?: CashinBalanceLimits;
  private deviceId = '';
  /**
   * Empty while no notice has been made; otherwise the one to dismiss before the next, or on
   * leaving.
   */
  private toastId = '';

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly biometricService = inject(BiometricService);
  private readonly cashInExitService = inject(CashInExitService);
  private readonly cashinBankTransferService = inject(CashinBankTransferService);
  private readonly cashinKuvoMoneyService = inject(CashinKuvoMoneyService);
  private readonly cashinService = inject(CashinService);
  private readonly modalsService = inject(ModalsService);
  private readonly toastService = inject(ToastService);
  private readonly utilsService = inject(UtilsService);
  private readonly waitingService = inject(WaitingService);
  /**
   * Sits on the main element outside the switch, so it exists in the loading, failed and ready
   * states alike. As a required query it throws when read before the view is created.
   */
  private readonly page = viewChild.required<ElementRef<HTMLElement>>('page');
  private readonly taps = new ScreenTaps();
  private closed = false;

  ngOnInit(): void {
    void this.open();
  }

  ngOnDestroy(): void {
    // Tells open, which may still be waiting for the load, not to touch a screen that is gone.
    this.closed = true;
    // The notice has no duration of its own and wouldn't disappear with time.
    this.toastService.dismiss(this.toastId);
  }

  protected async open(): Promise<void> {
    // Gives nothing when loading fails. The template then offers a retry, which calls this method
    // again and so repeats the check and the report too.
    const config = await this.config.load();
    if (!config || this.closed) return;
    // Called for its notice: the retailer learns at once, not after choosing an amount. The result
    // matters only in payRecharge.
    this.canRequestLoan();
    this.reportList(config);
  }

  protected async payRecharge({ entry, index }: ChosenAmount): Promise<void> {
    // Checked outside the run, so a refused tap ends here without an order and shows the notice
    // again.
    if (!this.canRequestLoan()) return;
    await this.taps.run(async () => {
      // Set before the order is requested, so the choice is marked while the retailer waits.
      this.selectCardIndex = index;
      try {
        const profile = await this.waitingService.during(async () => {
          // One after the other: the profile is asked for only when the order exists, and the
          // confirmation needs both. The waiting state covers all three steps, up to the opening
          // of the confirmation.
          const order = await this.cashinService.getCreateOrder(Number(entry.amount.value), PaymentMethodType.Loan);
          const profile = await this.cashinService.answered(this.authService.getProfile());
          await this.createModalFlow(entry, order, profile);
          return profile;
        });
        // Reported only when the confirmation has opened; a failed order sends no click. A missing
        // index means that the amount was typed.
        this.reportClick(entry, index === undefined, profile);
      } catch (error) {
        // The failed call has said so.
        console.warn(error);
      }
    });
  }

  protected reportProblem(message: string): void {
    const properties = { event_type: message, message, journey: 'cash-in', product_category: 'loan' };
    void this.analyticsService.track('Message Displayed', properties);
  }

  protected close(): Promise<void> {
    return this.cashInExitService.close('Cash-In-Credit-LoanPage');
  }

  private async load(): Promise<MappedModule> {
    const wallet = this.cashinKuvoMoneyService;
    // All four start together and one failure fails the load. The result of the fourth isn't used,
    // but it has to be finished before the payment data is written below.
    const [config, limits, deviceId] = await Promise.all([
      this.cashinService.getCatalogLoanConfig(),
      this.cashinService.getValidateBalance(PaymentMethodType.Loan),
      this.biometricService.getDeviceId(),
      wallet.deletePaymentData(),
    ]);
    // Comes after the deletion, which could otherwise wipe the method just set.
    wallet.paymentData = { ...wallet.paymentData, paymentMethod: PaymentMethodType.Loan };
    this.validateLoan = limits;
    this.deviceId = deviceId;
    const configured = this.utilsService.findCharacteristics(config.forms.topup_textbox, 'amount_max');
    // The store's own limit goes before the configured one: 500 against 300 gives 500. If it is
    // missing, zero or no number, the configured 300 counts; without that too the result is NaN.
    this.amountMax = Number(limits?.max_funds_to_add?.value) || Number(configured);
    // Only active entries are offered; one without a status is left out. No configured list gives
    // no cards, not an error.
    this.amountsCatalog = (frontendOf<CashinAmountEntry[]>(config) ?? []).filter(
      ({ status }) => status?.value === 'active',
    );
    return config;
  }

  /** Says so when it can't be. */
  private canRequestLoan(): boolean {
    // Only a literal true allows it: missing limits, or a flag of another kind, refuse the loan.
    const can = this.validateLoan?.max_funds_to_add?.show === true;
    if (!can) void this.toastPresent();
    return can;
  }

  private async toastPresent(): Promise<void> {
    // A text that isn't configured becomes empty, since the notice needs a string.
    const text = (key: string) =>
      this.utilsService.findCharacteristics(this.config.value?.forms.toast_alert, key) ?? '';
    const inside = this.page().nativeElement;
    // Once, however often it's asked for.
    this.toastService.dismiss(this.toastId);
    // A duration of 0 keeps the notice until its button is pressed, it is replaced or the screen
    // goes. The handler may name toast before it is assigned, because it runs only on a later
    // press.
    const toast = await this.toastService.create({
      type: 'info',
      duration: 0,
      message: text('text'),
      inside,
      buttons: [{ text: text('text_btn'), handler: () => toast.dismiss() }],
    });
    // Stored before presenting, so that leaving the screen during the presentation can still
    // dismiss it.
    this.toastId = toast.id;
    await toast.present();
    // The retailer may have scrolled down to an amount; this brings the start of the page back
    // into view.
    inside.scrollIntoView({ behavior: 'smooth' });
  }

  private async createModalFlow(
    entry: CashinAmountEntry,
    order: CashinOrder,
    { phone_number = '' }: UserProfile,
  ): Promise<void> {
    // The confirmation shows formatted amounts, while the payment is tied to the loan by the
    // order's id. The device id is the one read while loading, so it isn't asked for again here.
    await openConfirmation(this.modalsService, {
      titlePage: 'Préstamo',
      formObjects: this.buildConfirmProps(),
      packageCashin: { package: entry },
      confirmData: {
        phoneNumber: this.cashinBankTransferService.removeIndicative(phone_number, environment.indicative),
        balanceCredited: order.amount_with_discount.formattedValue,
        amount: entry.amount.formattedValue,
        discount: order.discount,
        paymentMethod: PaymentMethodType.Loan,
        expiration_date: order.expiration_date,
      },
      paymentData: {
        purchaseOrderId: order.purchase_order_id.value,
        paymentMethod: PaymentMethodType.Loan,
        deviceId: this.deviceId,
      },
    });
  }

  private buildConfirmProps(): CashinLabelOverrides {
    const texts = this.config.value?.forms.form_objects_transaction;
    // A label that isn't configured stays undefined; only the button has a fixed text.
    const text = (key: string) => this.utilsService.findCharacteristics(texts, key);
    return {
      detailResume: text('detail_resume'),
      textBtn: 'Confirmar',
      amountField: text('amount_field'),
      discountField: text('discount_field'),
      balanceCreditedField: text('balance_credited_field'),
      url: text('tyc_url'),
      tyc: text('tyc_text'),
    };
  }

  private reportList(config: MappedModule): void {
    const currency = config.formatting.display_currency?.value ?? '';
    // Lists the whole configured catalogue, also entries that aren't active and so aren't offered.
    // With the currency '$' and the amount '50.00' the label is '$50.00', the product_id '50.00'
    // and the price the number 50.
    const products = (frontendOf<CashinAmountEntry[]>(config) ?? []).map(({ amount }) => {
      const label = currency + amount.formattedValue;
      return {
        product_id: amount.formattedValue,
        sku: label,
        product_label: label,
        name: label,
        category: 'cash-in',
        variant: 'cash-in',
        price: Number(amount.value),
      };
    });
    void this.analyticsService.track('Product List Viewed', {
      journey: 'cash-in',
      plan_type: 'hybrid',
      list_id: 'topsales',
      products,
      currency,
      ...loan,
    });
  }

  private reportClick({ amount }: CashinAmountEntry, isTyped: boolean, { phone_number }: UserProfile): void {
    // Read from the loaded configuration, with an empty text if it has no currency, so the product
    // name is then the bare amount.
    const currency = this.config.value?.formatting.display_currency?.value ?? '';
    // The phone number goes out twice: with its indicative as msisdn and as the profile has it in
    // destination_msisdn.
    void this.analyticsService.track('Product Clicked', {
      journey: 'cash-in',
      plan_type: 'hybrid',
      product_id: amount.formattedValue,
      ...loan,
      product_label: 'others',
      msisdn: this.utilsService.formatPhoneNumberWithIndicative(phone_number),
      product_name: currency + amount.formattedValue,
      product_variant: 'cash-in',
      manual_input: isTyped,
      menu_category: 'Top Sellers',
      currency,
      product_price: Number(amount.value),
      destination_msisdn: phone_number,
    });
  }
}
