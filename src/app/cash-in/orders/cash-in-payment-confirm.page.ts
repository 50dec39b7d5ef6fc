/*
 * Shows the summary of an order, sends its payment and opens the screen that tells how it ended.
 * Loading fetches the configuration together with the wallet check, then sets the masked phone
 * number, the rows and the analytics event in that order. Confirming runs the payment behind a
 * guard and records whether the order may be paid before the next screen opens. The payment method
 * steers the terms, the editable contact rows and the shape of the event, and labels from the
 * caller can replace some of the configured ones.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ConfigAction } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { PaymentMethodType } from '@core/constants/constants';
import { BrowserService } from '@core/device/browser.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { formatDate, nowIn } from '@core/format/dates';
import { formatMask } from '@core/format/masks';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ScreenTaps } from '@core/modals/screen-taps';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { TicketRow } from '@kit/result/result.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { amountOf, inCurrency, priceIn } from '@kit/result/amounts';
import { settled } from '@kit/result/settled';
import { given, shown } from '@kit/result/summary-rows';
import { CashInExitService } from './cash-in-exit.service';
import { CashinBankTransferService } from './cashin-bank-transfer.service';
import { CashinKuvoMoneyService } from './cashin-kuvo-money.service';
import { CashinConfirmData, CashinLabelOverrides, CashinPackage, CashinPaymentData } from './cashin-records';
import { CashinService } from './cashin.service';
import { CONFIRMATION_ID } from './open-confirmation';
// With the confirmation, so that no receipt is missing for want of its code.
import { CashInPaymentFailedPage } from './cash-in-payment-failed.page';
import { CashInPaymentSuccessPage } from './cash-in-payment-success.page';
import { Payment, PaymentService } from './payment.service';

/**
 * Only the contact rows set edit. It is optional so that the ordinary rows of shown and given fit
 * the same list.
 */
interface ConfirmationRow extends TicketRow {
  /** Leads to the contact sheet. */
  edit?: ConfigAction;
}

/** The last look at an order, and the one place where it is paid. */
@Component({
  selector: 'kv-cash-in-payment-confirm',
  imports: [
    IconComponent,
    IonButton,
    IonContent,
    IonFooter,
    LoadFailedComponent,
    SkeletonComponent,
    TitleHeaderComponent,
  ],
  templateUrl: './cash-in-payment-confirm.page.html',
  styleUrl: './cash-in-payment-confirm.page.scss',
})
export class CashInPaymentConfirmPage implements OnInit {
  @Input() titlePage?: string;
  @Input() formObjects?: CashinLabelOverrides;
  @Input() packageCashin?: CashinPackage;
  @Input() confirmData?: CashinConfirmData;
  @Input() paymentData?: CashinPaymentData;

  protected readonly config = new Loading(() => settled(this.cashinService.getTransactionDetailCashinConfig()));
  protected readonly sending = new ScreenTaps();
  protected rows: ConfirmationRow[] = [];
  /**
   * The masked number, not the raw one. It is shown in the rows and also replaces the number in
   * the confirmData given to the result screen.
   */
  protected phoneNumber = '';
  /** This order is paid, or may be: it is never submitted again. */
  protected settled = false;

  /**
   * Written by load and read by report, where it chooses between the wallet's stored amounts and
   * those of this order.
   */
  private validateKuvoMoneyFlow = false;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly browserService = inject(BrowserService);
  private readonly cashInExitService = inject(CashInExitService);
  private readonly cashinBankTransferService = inject(CashinBankTransferService);
  private readonly cashinKuvoMoneyService = inject(CashinKuvoMoneyService);
  private readonly cashinService = inject(CashinService);
  private readonly modalsService = inject(ModalsService);
  private readonly paymentService = inject(PaymentService);
  private readonly utilsService = inject(UtilsService);
  private readonly waitingService = inject(WaitingService);

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    // Both requests run side by side. A failed wallet check counts as no wallet flow, so it can't
    // keep the confirmation from opening.
    const [config, isWalletFlow] = await Promise.all([
      this.config.load(),
      this.cashinKuvoMoneyService.validateKuvoMoneyFlow().catch(() => false),
    ]);
    if (!config) return;
    // A wallet payment that was left halfway says nothing about this one.
    this.validateKuvoMoneyFlow = isWalletFlow && this.method === PaymentMethodType.KuvoMoney;
    const mask = config.formatting.msisdn_mask?.value;
    // Has to come before buildRows, which reads this.phoneNumber instead of taking it as an
    // argument.
    this.phoneNumber = formatMask(this.confirmData?.phoneNumber, mask);
    this.rows = this.buildRows(config, mask);
    // Not awaited, so the summary doesn't wait for the event, which may first read the stored
    // wallet payment.
    void this.report(config);
  }

  protected get title(): string | undefined {
    const title = this.config.value?.forms.title;
    // The configuration has the last word on whether there is a title. With show false even a
    // given titlePage is ignored; with show true, titlePage wins over the configured label.
    return title?.show ? (this.titlePage ?? title.label) : undefined;
  }

  /** The sentence before the link to the terms. */
  protected get terms(): string | undefined {
    const sentence = this.config.value?.forms.text_terms_conditions;
    if (!sentence?.show) return undefined;
    // A card payment uses the configured sentence and a loan the one its caller supplied. Other
    // methods have no sentence, even when the configuration shows it.
    if (this.method === PaymentMethodType.CreditCard) return sentence.label;
    return this.method === PaymentMethodType.Loan ? this.formObjects?.tyc : undefined;
  }

  protected async confirmPay(): Promise<void> {
    const { paymentData } = this;
    // Stops a second payment after the user comes back from the result screen, when the guard of
    // sending has already been released.
    if (!paymentData || this.settled) return;
    await this.sending.run(async () => {
      const payment = await this.waitingService.during(() => this.paymentService.pay(paymentData));
      // Set before the result screen opens. Both done and unknown make it true, because in either
      // case the money may have moved; only failed leaves the order open for another try.
      this.settled = payment.outcome !== 'failed';
      // Awaited inside run, so further taps stay guarded until the result screen has been opened.
      await this.modalPresent(payment);
    });
  }

  protected async goTYC(): Promise<void> {
    const link = this.config.value?.forms.button_terms_conditions;
    // A loan brings its own address for the terms, while the other methods take it from the
    // parameters of the configured button.
    const url =
      this.method === PaymentMethodType.Loan ? this.formObjects?.url : this.utilsService.findParameters(link, 'url');
    void this.analyticsService.track('Link Clicked', {
      flag: 'Términos y condiciones',
      journey: 'cash-in',
      link_url: url,
    });
    // The tap is tracked even when there is no address, but the browser opens only with one.
    if (url) await this.browserService.open({ url, windowName: '_self' });
  }

  protected onClickBackButton(): void {
    void this.cashInExitService.close(CONFIRMATION_ID);
  }

  protected async onEditContactInfo(): Promise<void> {
    this.cashinBankTransferService.bankDepositCashInSegment('Link Clicked', { flag: 'Update client contact' });
    // Closed before the contact sheet opens. The rows here are built only by load, so a
    // confirmation left underneath would go on showing the old contact.
    await this.modalsService.closeModal(CONFIRMATION_ID);
    await this.cashinBankTransferService.buildModalContact();
  }

  private get method(): string | undefined {
    // Undefined without paymentData, so the comparisons with a method fail and report uses its
    // fallback names.
    return this.paymentData?.paymentMethod;
  }

  private async modalPresent(payment: Payment): Promise<void> {
    const { formObjects, packageCashin, paymentData } = this;
    // A copy, so the caller's confirmData keeps its unmasked number.
    const confirmData = { ...this.confirmData, phoneNumber: this.phoneNumber };
    // Separates the outcome, which picks the screen, from the rest of the payment, which is merged
    // into response for that screen to read.
    const { outcome, ...ending } = payment;
    const done = outcome === 'done';
    // The outcomes failed and unknown share one screen and one id, told apart by unanswered. For a
    // finished payment that property is not passed at all.
    await this.modalsService.open({
      id: done ? 'Cash-In-Pay-Resume-Page' : 'Cash-In-Payment-Failed-Page',
      load: async () => (done ? CashInPaymentSuccessPage : CashInPaymentFailedPage),
      backdropDismiss: false,
      componentProps: {
        response: { paymentData, confirmData, ...ending },
        formObjects,
        paymentData,
        confirmData,
        packageCashin,
        ...(!done && { unanswered: outcome === 'unknown' }),
      },
    });
  }

  private buildRows({ forms, actions, formatting }: MappedModule, mask: string | undefined): ConfirmationRow[] {
    const c = this.confirmData ?? {};
    const labels = this.formObjects ?? {};
    const money = priceIn(formatting);
    // The raw value is what shown tests, and the formatted one is what it displays. The label
    // argument replaces the configured label unless it is undefined: without labels.amountField
    // the amount row keeps the label of forms.amount.
    const amount = (name: string, value: unknown, label = forms[name]?.label) =>
      shown(forms[name], value, { label, value: money(value) });
    // Hands on false instead of the text when the part is zero, so a deposit doesn't list parts
    // that got nothing.
    const part = (name: string, text: string | null | undefined) => amount(name, this.isAboveZero(text) && text);
    // Needs both the configured action and a value, and keeps the action on the row so that it can
    // lead to the contact sheet.
    const contact = (edit: ConfigAction | undefined, value: string | undefined): ConfirmationRow[] =>
      edit?.show && value ? [{ label: edit.label, value, edit }] : [];
    const isDeposit = this.method === PaymentMethodType.bankDeposit;
    // Listed in the order of the screen. The date row appears only if the order has a date, but
    // its text is the current time in the configured zone. The expiry row brings its own label
    // from the order. The contact phone is offered for editing only on a bank deposit, and the
    // total to pay also depends on title_card being shown.
    return [
      ...shown(forms.date, c.date && this.formattedPaymentDate(formatting)),
      ...shown(forms.number_phone, this.phoneNumber),
      ...shown(forms.payment_method, c.cardType),
      ...shown(forms.number_wallet, c.numberWallet),
      ...shown(forms.card_number, c.formattedCardNumber),
      ...given(c.expiration_date?.label && c.expiration_date.formattedValue, {
        label: c.expiration_date?.label,
        value: c.expiration_date?.formattedValue,
      }),
      ...amount('amount', c.amount, labels.amountField).map((row) => ({ ...row, isMoney: true })),
      ...part('volt_ena_credit', c.voltEnoCredit),
      ...part('kuvo_money_wallet_balance', c.kuvoMoneyWallet),
      ...part('payment_to_credit', c.payCredit),
      ...shown(forms.contact_method, c.transferType),
      ...amount('recharge_value', c.rechargeValue?.formattedValue),
      ...amount('extra_balance', c.extraBalance?.formattedValue),
      ...amount('discount', c.discount?.formattedValue, labels.discountField),
      ...amount('balance_credited', c.balanceCredited, labels.balanceCreditedField),
      ...contact(actions.edit_phone, isDeposit ? formatMask(c.phoneContact, mask) : undefined),
      ...contact(actions.edit_email, c.emailContact),
      ...amount('total_deposited', c.totalDeposited?.formattedValue),
      ...amount('total_to_pay', forms.title_card?.show && c.totalToPay?.formattedValue).map((row) => ({
        ...row,
        isMoney: true,
      })),
    ];
  }

  private formattedPaymentDate({ time_zone, date }: MappedModule['formatting']): string {
    return formatDate(nowIn(time_zone?.value), date?.value);
  }

  /** The parts of a deposit come as texts with separators. Whichever those are, a zero has no other digit. */
  private isAboveZero(text: string | null | undefined): boolean {
    // Both '0,00' and '0.00' give false, while '0,50' gives true because of its 5. Null and
    // undefined are tested as an empty text and give false.
    return /[1-9]/.test(text ?? '');
  }

  private async report({ formatting }: MappedModule): Promise<void> {
    const currency = formatting.display_currency?.value;
    const money = inCurrency(currency);
    const c = this.confirmData ?? {};
    // The price of the chosen package, which can differ from the amount in confirmData; the event
    // sends them in separate fields.
    const price = this.packageCashin?.package?.amount;
    const common = {
      product_label: 'others',
      journey: 'cash-in',
      destination_msisdn: c.phoneNumber,
      currency,
    };
    // Tests the record directly and not through the method getter, because TypeScript can't narrow
    // paymentData by a getter's result and infoClient is read just below.
    if (this.paymentData?.paymentMethod === PaymentMethodType.bankDeposit) {
      const email = this.paymentData.infoClient.contactEmail;
      this.cashinBankTransferService.bankDepositCashInSegment('Order Details Loaded', {
        ...common,
        revenue: amountOf(price),
        product_price: amountOf(price),
        product_name: money(c.amount),
        core_balance: money(c.amount),
        product_id: c.amount,
        product_category: 'cash-in',
        product_variant: 'bank_transfer',
        ...(email && { email }),
      });
      // A deposit has its own event call, so it must not go on to the general one and be reported
      // twice.
      return;
    }
    const isWallet = this.validateKuvoMoneyFlow;
    // Read for every method other than a deposit, but its amount is used only in the wallet flow.
    const stored = (await this.cashinKuvoMoneyService.getPaymentData())?.package?.amount;
    // The wallet flow pairs its stored price with the extra balance; the other methods pair the
    // package price with the discount. All three choices must follow the same flag, or the event
    // would mix two orders.
    const extra = isWallet ? c.extraBalance : c.discount;
    const paid = isWallet ? stored : price;
    const product = isWallet ? stored?.value : c.amount;
    // Revenue is the price plus the extra: if amountOf gives 20000 and 5000, the event carries
    // 25000 as revenue and 20000 as product_price. The email key is added only when there is an
    // address.
    void this.analyticsService.track('Order Details Loaded', {
      ...common,
      revenue: amountOf(paid) + amountOf(extra),
      product_name: money(product),
      product_id: product,
      product_category: this.method ?? 'cash-in',
      payment_method: this.method ?? (isWallet ? 'kuvo_money' : 'credit_card'),
      product_variant: c.cardType,
      product_price: amountOf(paid),
      discount: amountOf(extra),
      card_issuer: c.cardType,
      ...(c.email && { email: c.email }),
      core_balance: money(isWallet ? stored?.value : c.balanceCredited),
    });
  }
}
