/*
 * Shows the receipt of a finished payment, or the acknowledgement of a deposit still to be
 * checked. `load` fetches configuration, wallet flag and profile together, works out whether the
 * office is open, and then, only if there is a `response`, builds the rows and sends 'Order
 * Completed'. Without a response the page says that there was no payment and stays without rows.
 * Deposit rows come from `confirmData`; payment rows combine it with the response. Going home
 * reports the tap, leaves and then deletes the wallet's stored record.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { PaymentMethodType } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { formatDate, nowIn } from '@core/format/dates';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { UserProfile } from '@core/ports/user-profile';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { ResultComponent, TicketRow } from '@kit/result/result.component';
import { AuthService } from '@session/auth/auth.service';
import { BalanceService } from '@session/balance/balance.service';
import { CashInExitService } from './cash-in-exit.service';
import { CashinBankTransferService } from './cashin-bank-transfer.service';
import { CashinKuvoMoneyService } from './cashin-kuvo-money.service';
import { CashinConfirmData, CashinLabelOverrides, CashinPackage, CashinPaymentData } from './cashin-records';
import { CashinService } from './cashin.service';
import { isOfficeOpen } from './office-hours';
import {
  CashinResponse,
  NO_PAYMENT,
  amountOf,
  given,
  inCurrency,
  sellerId,
  shown,
  toTransformNumber,
} from './result-screen';

/** The receipt of a payment, or of a deposit that the operator still has to check. */
@Component({
  selector: 'kv-cash-in-payment-success',
  imports: [LoadFailedComponent, ResultComponent],
  template: `
    <kv-result
      [outcome]="isDeposit || !response ? 'unknown' : 'done'"
      [loading]="config.state === 'loading'"
      [picture]="picture"
      [heading]="heading"
      [message]="message"
      [rows]="rows"
      [buttons]="buttons"
      [home]="goToHome"
    >
      @if (config.state === 'failed') {
        <kv-load-failed message="No pudimos cargar tu comprobante." (kvRetry)="load()" />
      }
    </kv-result>
  `,
})
export class CashInPaymentSuccessPage implements OnInit {
  @Input() paymentData?: CashinPaymentData;
  @Input() confirmData?: CashinConfirmData;
  @Input() formObjects?: CashinLabelOverrides;
  @Input() response?: CashinResponse;
  @Input() packageCashin?: CashinPackage;

  protected readonly config = new Loading(() => this.cashinService.getTransactionSuccessCashinConfig());
  protected rows: TicketRow[] = [];
  /**
   * Whether the office was open when the page loaded. It is not worked out again, so a page left
   * open past closing time keeps its first notice.
   */
  protected available = false;

  private profile?: UserProfile;
  /**
   * Decides which rows and figures a payment shows and reports. It stays false until `load` has
   * checked that this very payment used the wallet.
   */
  private validateKuvoMoneyFlow = false;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly balanceService = inject(BalanceService);
  private readonly cashInExitService = inject(CashInExitService);
  private readonly cashinBankTransferService = inject(CashinBankTransferService);
  private readonly cashinKuvoMoneyService = inject(CashinKuvoMoneyService);
  private readonly cashinService = inject(CashinService);
  private readonly utilsService = inject(UtilsService);
  /**
   * Keeps a second tap on home from leaving and deleting twice.
   */
  private readonly leaving = new OneAtATime();

  ngOnInit(): void {
    // Only a response can mean that money moved. The renewal sits here and not in `load`, so a
    // retry after a failed configuration does not repeat it.
    if (this.response) void this.balanceService.renewBalance();
    void this.load();
  }

  /**
   * Also run by the retry button of the template, so it must be able to start over: it replaces
   * the fields it sets instead of adding to them.
   */
  protected async load(): Promise<void> {
    const [config, isWalletFlow, profile] = await Promise.all([
      this.config.load(),
      this.cashinKuvoMoneyService.validateKuvoMoneyFlow(),
      // A receipt without the store's code is still a receipt.
      this.authService.getProfile().catch(() => undefined),
    ]);
    // Leaves the rows empty. The template then offers the retry, while the heading still tells the
    // buyer, in fixed words, that the payment or the slip arrived.
    if (!config) return;
    // Set before the rows and the report, because the store's code and `msisdn` are taken from it.
    this.profile = profile;
    // A wallet payment that was left halfway says nothing about this one.
    this.validateKuvoMoneyFlow = isWalletFlow && this.paymentData?.paymentMethod === PaymentMethodType.KuvoMoney;
    // The schedule for weekdays and weekends alike is read from the characteristics of the weekend
    // message. With the usual hours, a Tuesday at 16:59 is open (16 < 17) and at 17:00 closed.
    this.available = isOfficeOpen(config.forms.schedule_weekend_message, config.formatting.time_zone?.value);
    // Without a response there is no sale to list or to count, so neither rows nor 'Order
    // Completed' follow.
    if (this.response) {
      this.rows = [this.headItem(config), ...(this.isDeposit ? this.depositRows(config) : this.paymentRows(config))];
      // Not awaited: the receipt is already complete, and the report may still have to read the
      // wallet's record.
      void this.sendSegmentTrackOrderCompleted(config);
    }
  }

  protected get isDeposit(): boolean {
    // With no payment data this is false, and the page behaves as for a card or wallet payment.
    return this.paymentData?.paymentMethod === PaymentMethodType.bankDeposit;
  }

  protected get picture(): string | undefined {
    // The picture comes from the same form as the heading, so a deposit has its own. It needs a
    // response: a missing payment must not carry the picture of a successful one.
    const icon = this.confirmMessage?.icon;
    return this.response && icon?.show ? icon.url : undefined;
  }

  protected get heading(): string | undefined {
    // Checked first, so that neither the configured nor the fixed success text can appear without
    // a response.
    if (!this.response) return NO_PAYMENT;
    // The payment is known to have gone through even if its texts did not load. For a deposit the
    // words claim only that the slip was received, since it has yet to be checked.
    if (this.config.state === 'failed') return this.isDeposit ? 'Recibimos tu comprobante' : 'Compra exitosa';
    return this.confirmMessage?.show ? this.confirmMessage.label : undefined;
  }

  protected get message(): string | undefined {
    if (!this.response) return undefined;
    const forms = this.config.value?.forms;
    // The choice follows `available`, not the day of the week: on a Tuesday at 17:00 the office is
    // closed, so the weekend message appears.
    const notice = this.available ? forms?.schedule_weekday_message : forms?.schedule_weekend_message;
    const message = this.isDeposit ? notice : forms?.confirm_message_description;
    // A message switched off in the configuration gives undefined, even if it has a label.
    return message?.show ? message.label : undefined;
  }

  protected get buttons() {
    const sales = this.config.value?.actions.sales;
    // Only `show` decides about the button; the template's `home` input gets the same function
    // either way.
    return sales?.show ? [{ label: sales.label, run: this.goToHome }] : [];
  }

  /**
   * Being an arrow property, it can be passed around as a value and still find `this`.
   */
  protected readonly goToHome = (): Promise<void | undefined> =>
    this.leaving.run(async () => {
      // Begins to read the wallet's record, which is removed below.
      void this.sendSegmentTrackLinkClicked();
      // Awaited before the deletion, so the record outlives a departure that fails.
      await this.cashInExitService.leave();
      await this.cashinKuvoMoneyService.deletePaymentData();
    });

  private get confirmMessage() {
    const forms = this.config.value?.forms;
    // One choice for heading and picture, so the two cannot come from different forms.
    return this.isDeposit ? forms?.confirm_message_transfer_deposit : forms?.confirm_message;
  }

  private headItem({ forms }: MappedModule): TicketRow {
    // The description handed over in `formObjects` wins over the configured one.
    return {
      label: forms.details?.label,
      value: this.formObjects?.detailResume ?? forms.details_description?.label,
    };
  }

  private depositRows({ forms, formatting }: MappedModule): TicketRow[] {
    // Uses what was declared before sending; the response serves only as the sign that the deposit
    // was received.
    const c = this.confirmData ?? {};
    const money = inCurrency(formatting.display_currency?.value);
    // The amount's label is a characteristic of the deposit form. Both it and an amount are passed
    // as the condition of that row below.
    const label = this.utilsService.findCharacteristics(forms.deposit_transfer_props_flow, 'amount_field');
    // Turns the text into a number only to test it, and formats the original text. Nothing, or a
    // parsed zero, gives an empty list and so no row.
    const part = (name: string, text: string | null | undefined) =>
      (toTransformNumber(text) ?? 0) > 0 ? shown(forms[name], money(text)) : [];
    return [
      ...given(forms.date?.label, {
        label: forms.date?.label,
        value: formatDate(nowIn(formatting.time_zone?.value), formatting.date?.value),
      }),
      ...shown(forms.number_phone, c.phoneNumber),
      ...shown(forms.id_store, sellerId(this.profile)),
      ...shown(forms.bank_name, c.infoBank?.bankName),
      ...given(c.amount && label, { label, value: money(c.amount), isMoney: true }),
      ...part('volt_ena_credit', c.voltEnoCredit),
      ...part('kuvo_money_wallet_balance', c.kuvoMoneyWallet),
      ...part('payment_to_credit', c.payCredit),
    ];
  }

  private paymentRows({ forms, formatting }: MappedModule): TicketRow[] {
    const c = this.confirmData ?? {};
    // The empty objects let the rows below read optional fields directly when the response or the
    // overrides are missing.
    const r = this.response?.success ?? {};
    const labels = this.formObjects ?? {};
    const money = inCurrency(formatting.display_currency?.value);
    const isWallet = this.validateKuvoMoneyFlow;
    // By default the value is looked up under the form's own name: `text('card_number')` reads
    // `r.card_number`. Where the names differ it is passed in, as with `number_phone` and
    // `r.phone_number`. A value passed as undefined also triggers the default lookup.
    const text = (name: string, value = r[name as keyof typeof r]) =>
      shown(forms[name], value?.show && value.formattedValue);
    /** Rows that a wallet payment tells in its own words. */
    const figure = (name: string, value: (typeof r)['tax'], label = forms[name]?.label) =>
      !isWallet && value?.show ? shown(forms[name], money(value.formattedValue), { label }) : [];
    // The condition and the figure have different sources: `c.rechargeValue` decides that the
    // recharge row exists, but the row shows `r.amount_collect`. Only the total deposited tests
    // for the wallet itself.
    const wallet = (name: string, condition: unknown, value: (typeof r)['tax']) =>
      condition ? shown(forms[name], money(value?.formattedValue)) : [];
    // The order here is the order on the ticket. `figure` is empty for a wallet payment and
    // `total_deposited` is empty for any other, so only one of the two rows marked here with
    // `isMoney` can appear. The wallet also skips `autorization`, whose number goes to
    // `kuvo_money_confirmation`.
    return [
      ...given(r.date?.formattedValue && forms.date?.label, {
        label: forms.date?.label,
        value: r.date?.formattedValue,
      }),
      ...text('number_phone', r.phone_number),
      ...shown(forms.payment_method, r.payment_method?.show && r.payment_method.value),
      ...text('card_number'),
      ...text('number_order'),
      ...text('number_reference', r.reference_number),
      ...(isWallet ? [] : text('autorization', r.authorization)),
      ...given(r.expiration_date?.show, {
        label: r.expiration_date?.label,
        value: r.expiration_date?.formattedValue,
      }),
      ...figure('amount', r.amount_collect, labels.amountField),
      ...figure('discount', r.discount, labels.discountField),
      ...figure('taxes', r.tax),
      ...figure('balance_credited', r.amount_to_be_credited, labels.balanceCreditedField).map((row) => ({
        ...row,
        isMoney: true,
      })),
      ...shown(forms.kuvo_money_confirmation, r.authorization?.formattedValue),
      ...wallet('recharge_value', c.rechargeValue, r.amount_collect),
      ...wallet('extra_balance', c.extraBalance, r.discount),
      ...wallet('total_deposited', isWallet && r.amount_to_be_credited?.formattedValue, r.amount_to_be_credited).map(
        (row) => ({ ...row, isMoney: true }),
      ),
      ...wallet('total_to_pay', c.totalToPay, r.amount_collect),
    ];
  }

  private async sendSegmentTrackOrderCompleted({ formatting }: MappedModule): Promise<void> {
    const currency = formatting.display_currency?.value;
    const money = inCurrency(currency);
    const c = this.confirmData ?? {};
    // The same formatted number serves as seller and contact, and it depends on the profile that
    // `load` stored just before.
    const msisdn = this.utilsService.formatPhoneNumberWithIndicative(this.profile?.phone_number);
    const common = {
      journey: 'cash-in',
      invoice_selected: false,
      product_label: 'others',
      currency,
      national_id: environment.country,
      national_id_type: environment.country,
      ekyc_check: false,
      msisdn,
      msisdn_contact: msisdn,
      plan_type: 'hybrid',
      verification_method: 'otp',
    };
    // A deposit reports the package's amount as revenue and price, and the declared amount,
    // formatted, as the product's name, id and core balance. It returns early because it has no
    // wallet record to read.
    if (this.isDeposit) {
      const product = money(c.amount);
      // The address is added only when it is not empty, so the event has no blank `email`
      // property.
      const email = this.cashinBankTransferService.contactInfoUser?.email;
      this.cashinBankTransferService.bankDepositCashInSegment('Order Completed', {
        ...common,
        ...this.depositFigures,
        promotion_name: product,
        product_id: product,
        payment_method: 'bank_transfer',
        product_category: 'cash-in',
        product_name: product,
        product_variant: 'bank_transfer',
        core_balance: product,
        ...(email && { email }),
      });
      return;
    }
    const isWallet = this.validateKuvoMoneyFlow;
    // The record may be missing or have no package, hence the optional steps; its amount is used
    // only if this is a wallet payment.
    const stored = (await this.cashinKuvoMoneyService.getPaymentData())?.package?.amount;
    const r = this.response?.success ?? {};
    // For a wallet payment the product is named after the stored amount. With 500 stored and 480
    // recharged, name and revenue come from the 500 and `product_price` from the 480; without a
    // recharge value the price comes from the 500 as well. A card payment takes its name from
    // `c.amount`, its revenue from the credited amount and its price from the collected one.
    const product = money(isWallet ? stored?.value : c.amount);
    await this.analyticsService.track('Order Completed', {
      ...common,
      revenue: amountOf(isWallet ? stored : r.amount_to_be_credited),
      discount: amountOf(isWallet ? c.extraBalance : r.discount),
      promotion_name: product,
      product_id: product,
      payment_method: c.paymentMethod ?? r.payment_method?.value,
      product_category: c.paymentMethod ?? 'cash-in',
      product_name: product,
      product_variant: r.payment_method?.value,
      product_price: amountOf(isWallet ? (c.rechargeValue ?? stored) : r.amount_collect),
      order_id: r.number_order?.formattedValue,
      core_balance: money(isWallet ? stored?.value : c.balanceCredited),
      card_issuer: c.cardType,
      ...(c.email && { email: c.email }),
    });
  }

  private async sendSegmentTrackLinkClicked(): Promise<void> {
    const common = { journey: 'cash-in', flag: 'Volver al inicio' };
    // Settled without touching the wallet's record, so the deletion that follows in `goToHome`
    // cannot affect it.
    if (this.isDeposit) {
      this.cashinBankTransferService.bankDepositCashInSegment('Link Clicked', {
        ...common,
        ...this.depositFigures,
        product_category: 'cash-in',
        payment_method: 'bank_transfer',
      });
      return;
    }
    const isWallet = this.validateKuvoMoneyFlow;
    // Must stay the first `await` here: everything up to this call runs at once, so the read
    // begins before `goToHome` moves on to leaving and deleting.
    const stored = (await this.cashinKuvoMoneyService.getPaymentData())?.package?.amount;
    const c = this.confirmData ?? {};
    const r = this.response?.success ?? {};
    // The method from `confirmData` wins over the wallet flag. The price has no stored amount to
    // fall back on, unlike in 'Order Completed'.
    await this.analyticsService.track('Link Clicked', {
      ...common,
      product_category: c.paymentMethod ?? 'cash-in',
      payment_method: c.paymentMethod ?? (isWallet ? 'kuvo_money' : 'credit_card'),
      discount: amountOf(isWallet ? c.extraBalance : r.discount),
      product_price: amountOf(isWallet ? c.rechargeValue : r.amount_collect),
      revenue: amountOf(isWallet ? stored : r.amount_to_be_credited),
    });
  }

  private get depositFigures(): EventProperties {
    // Shared by both deposit events, so that the completed order and the later tap on home carry
    // the same amounts.
    const price = amountOf(this.packageCashin?.package?.amount);
    return { revenue: price, discount: 0, product_price: price };
  }
}
