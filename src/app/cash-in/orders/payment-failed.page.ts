/*
 * Shows the outcome of a payment that did not succeed, as a ticket with a heading, a message, rows
 * and a way home. `ngOnInit` first turns the response's error into texts, then `load` fetches the
 * screen's configuration, the wallet flag and the seller's profile together, builds the rows from
 * them and sends 'Order Failed'. Deposits, cards and the wallet share this path but differ in rows
 * and in reported figures. With `unanswered` set, fixed texts replace those of the error and the
 * balance is renewed. Going home reports the tap, leaves, and then deletes the wallet's record.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { PaymentMethodType } from '@core/constants/constants';
import { formatDate, nowIn } from '@core/format/dates';
import { resultOf } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { UserProfile } from '@core/ports/user-profile';
import { ResultComponent, TicketRow } from '@kit/result/result.component';
import { AuthService } from '@session/auth/auth.service';
import { BalanceService } from '@session/balance/balance.service';
import { CashInExitService } from './cash-in-exit.service';
import { CashinBankTransferService } from './cashin-bank-transfer.service';
import { CashinKuvoMoneyService } from './cashin-kuvo-money.service';
import { CashinConfirmData, CashinLabelOverrides, CashinPackage, CashinPaymentData } from './cashin-records';
import { CashinService } from './cashin.service';
import {
  CashinFailureMessage,
  CashinResponse,
  amountOf,
  failureMessage,
  given,
  inCurrency,
  sellerId,
  shown,
  toTransformNumber,
} from './result-screen';
import { unansweredTexts } from './submit-order';

/** A payment that was refused, or one that nobody answered. */
@Component({
  selector: 'kv-cash-in-payment-failed',
  imports: [ResultComponent],
  template: `
    <kv-result
      [outcome]="unanswered ? 'unknown' : 'failed'"
      [loading]="config.state === 'loading'"
      [picture]="picture"
      [heading]="heading"
      [message]="message"
      [rows]="rows"
      [buttons]="buttons"
      [home]="goToHome"
    />
  `,
})
export class CashInPaymentFailedPage implements OnInit {
  @Input() paymentData?: CashinPaymentData;
  @Input() confirmData?: CashinConfirmData;
  @Input() response?: CashinResponse;
  @Input() formObjects?: CashinLabelOverrides;
  @Input() packageCashin?: CashinPackage;
  /** The money may have moved. */
  @Input() unanswered = false;

  /**
   * Its `state` drives the template and the fixed heading, and its `value` stays optional in the
   * getters because they already run while it loads.
   */
  protected readonly config = new Loading(() => this.cashinService.getTransactionFailedCashinConfig());
  protected errorMsj: CashinFailureMessage = {};
  protected rows: TicketRow[] = [];

  private profile?: UserProfile;
  /**
   * Holds false until `load` has compared the wallet flag with this payment's method; rows do not
   * depend on it, only the reports do.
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
   * Guards `goToHome`, so that a second tap does not leave and delete a second time.
   */
  private readonly leaving = new OneAtATime();

  ngOnInit(): void {
    // Comes before `load`, since the heading and `reportFailure` both take their texts from it.
    this.errorMsj = failureMessage(this.response?.error);
    // A refusal leaves the balance as it was, but without an answer the shown balance may be out
    // of date. The page does not wait for the renewal.
    if (this.unanswered) void this.balanceService.renewBalance();
    void this.load();
  }

  private async load(): Promise<void> {
    // The three run side by side, so the wait is that of the slowest. A profile that cannot be
    // read becomes undefined and costs the ticket only what depends on it.
    const [config, isWalletFlow, profile] = await Promise.all([
      this.config.load(),
      this.cashinKuvoMoneyService.validateKuvoMoneyFlow(),
      this.authService.getProfile().catch(() => undefined),
    ]);
    // Without configuration there are no labels for rows and nothing is reported; the heading then
    // falls back to its fixed sentence.
    if (!config) return;
    // Must be set before the rows are built and the report is sent: `sellerId` and `msisdn` read
    // it.
    this.profile = profile;
    // A wallet payment that was left halfway says nothing about this one.
    this.validateKuvoMoneyFlow = isWalletFlow && this.paymentData?.paymentMethod === PaymentMethodType.KuvoMoney;
    // The rows are in place before the report starts, so a slow report does not hold back the
    // ticket.
    this.rows = this.buildRows(config);
    void this.reportFailure(config);
  }

  protected get picture(): string | undefined {
    // The configured picture belongs to a failure, so it is held back while the outcome is
    // unknown, even if the configuration says to show it.
    const icon = this.config.value?.forms.failed_message?.icon;
    return icon?.show && !this.unanswered ? icon.url : undefined;
  }

  protected get heading(): string | undefined {
    // The order matters: an unanswered payment must not be called failed. Otherwise the error's
    // own message wins, then the configured label, then the fixed sentence, which exists only once
    // loading has failed. While loading, an error without a message leaves the heading undefined.
    // `||` also passes over empty texts.
    if (this.unanswered) return unansweredTexts.heading;
    const usual = this.config.state === 'failed' ? 'No pudimos completar tu pago' : undefined;
    return this.errorMsj.message || this.config.value?.forms.failed_message?.label || usual;
  }

  protected get message(): string | undefined {
    return this.unanswered ? unansweredTexts.message : this.errorMsj.description;
  }

  protected get buttons() {
    // A configuration without this label gives no button, but the template still hands `goToHome`
    // to the result as `home`.
    const label = this.config.value?.actions.sales?.label;
    return label ? [{ label, run: this.goToHome }] : [];
  }

  /**
   * An arrow property keeps `this` when the function is handed to the result component and to the
   * button as a plain value.
   */
  protected readonly goToHome = (): Promise<void | undefined> =>
    this.leaving.run(async () => {
      // Begins to read the wallet's record, which is removed below.
      void this.reportHome();
      // The record is deleted only after leaving has succeeded; if `leave` rejects, the line below
      // is not reached and the record stays.
      await this.cashInExitService.leave();
      await this.cashinKuvoMoneyService.deletePaymentData();
    });

  private get isDeposit(): boolean {
    // Missing payment data counts as no deposit, so rows and reports then take the card and wallet
    // branch.
    return this.paymentData?.paymentMethod === PaymentMethodType.bankDeposit;
  }

  private get confirmed(): CashinConfirmData {
    // Rows and reports take their figures from the data carried inside `response`. The empty
    // object stands in when there is none, so that they can read its fields without checking.
    return this.response?.confirmData ?? {};
  }

  private buildRows({ forms, formatting }: MappedModule): TicketRow[] {
    const c = this.confirmed;
    const labels = this.formObjects ?? {};
    // The empty text keeps the word "undefined" out of the wallet rows, which put the currency
    // into a template string.
    const currency = formatting.display_currency?.value ?? '';
    const money = inCurrency(currency);
    const characteristic = (form: string, key: string) => this.utilsService.findCharacteristics(forms[form], key);
    // The date on the ticket is the moment the rows are built, in the configured time zone, not a
    // time taken from the response.
    const dataTime = formatDate(nowIn(formatting.time_zone?.value), characteristic('date', 'format'));
    const label = characteristic('deposit_transfer_props_flow', 'amount_field');
    // Parses the text first and makes a row only for a positive number: a missing text, one that
    // gives no number, or a zero yields an empty list, so an unused part of a deposit leaves no
    // line.
    const part = (name: string, text: string | null | undefined) =>
      (toTransformNumber(text) ?? 0) > 0 ? shown(forms[name], money(text)) : [];
    // Zero and empty values give no row. `own` is the label that came with `formObjects` and goes
    // before the configured one.
    const figure = (name: string, value: unknown, own?: string) =>
      value ? shown(forms[name], money(value), { label: own ?? forms[name]?.label }) : [];
    // Wallet figures arrive already formatted, so the currency is only put in front instead of
    // running them through `money`.
    const wallet = (name: string, value: CashinConfirmData['rechargeValue']) =>
      value ? shown(forms[name], `${currency} ${value.formattedValue ?? ''}`) : [];
    const first = [
      { label: forms.details?.label, value: labels.detailResume ?? forms.details_description?.label },
      ...shown(forms.date, dataTime),
      ...shown(forms.number_phone, c.phoneNumber),
    ];
    // A deposit is split into up to three parts, each with its own row, and names the store and
    // the bank instead of a card.
    if (this.isDeposit) {
      return [
        ...first,
        ...shown(forms.id_store, sellerId(this.profile)),
        ...shown(forms.bank_name, c.infoBank?.bankName),
        ...given(c.amount && label, { label, value: money(c.amount) }),
        ...part('volt_ena_credit', c.voltEnoCredit),
        ...part('kuvo_money_wallet_balance', c.kuvoMoneyWallet),
        ...part('payment_to_credit', c.payCredit),
      ];
    }
    // Card and wallet payments share this list. The wallet rows appear because their figures are
    // present in the confirmed data, not because of `validateKuvoMoneyFlow`.
    return [
      ...first,
      ...shown(forms.payment_method, c.cardType),
      ...shown(forms.card_number, c.formattedCardNumber),
      ...figure('amount', c.amount, labels.amountField),
      ...(c.discount ? figure('discount', c.discount.formattedValue, labels.discountField) : []),
      ...figure('balance_credited', c.balanceCredited, labels.balanceCreditedField),
      ...shown(forms.number_wallet, c.numberWallet),
      ...wallet('recharge_value', c.rechargeValue),
      ...wallet('extra_balance', c.extraBalance),
      ...wallet('total_deposited', c.totalDeposited),
      ...wallet('total_to_pay', c.totalToPay),
    ];
  }

  private async reportFailure({ forms, formatting }: MappedModule): Promise<void> {
    const c = this.confirmed;
    const result = resultOf(this.response?.error);
    // Stands in for the error's texts and type wherever those are empty, so the report still gives
    // a reason when the response has none.
    const fallback = forms.failed_message?.label;
    const currency = formatting.display_currency?.value;
    const money = inCurrency(currency);
    // The two error texts go to different properties: the description to `error_message`, the
    // heading's message to `failure_reason`.
    const common = {
      journey: 'cash-in',
      product_category: c.paymentMethod ?? 'cash-in',
      currency,
      error_message: this.errorMsj.description || fallback,
      error_type: result?.result_message?.value || fallback,
      msisdn: this.utilsService.formatPhoneNumberWithIndicative(this.profile?.phone_number),
      error_id: result?.code,
      failure_reason: this.errorMsj.message || fallback,
      product_variant: 'cash-in',
      product_label: 'cash-in',
      order_type: 'other',
    };
    // Deposits go out through the bank transfer service. Their revenue and price come from the
    // chosen package, while the product's name and id carry the formatted declared amount.
    if (this.isDeposit) {
      const product = money(c.amount);
      const email = this.cashinBankTransferService.contactInfoUser?.email;
      this.cashinBankTransferService.bankDepositCashInSegment('Order Failed', {
        ...common,
        ...this.depositFigures,
        payment_method: 'bank_transfer',
        product_name: product,
        product_id: product,
        promotion_name: product,
        ...(email && { email }),
        core_balance: product,
      });
      return;
    }
    const isWallet = this.validateKuvoMoneyFlow;
    // Only a wallet payment keeps its amount in the stored record; for the others the read is
    // skipped.
    const stored = isWallet ? await this.getStoredAmount() : undefined;
    const product = money(isWallet ? stored?.value : c.amount);
    // The price follows what was recharged, the revenue what was stored. With a stored value of
    // 500 and a recharge of 480, `revenue` is 500 and `product_name` is 500 as money, while
    // `product_id` and `product_price` are 480. Without a recharge value they are 500 too. For a
    // card they all come from `c.amount`.
    const productId = isWallet ? (c.rechargeValue?.value ?? stored?.value) : c.amount;
    await this.analyticsService.track('Order Failed', {
      ...common,
      payment_method: this.paymentMethod,
      revenue: Number(isWallet ? stored?.value : c.amount),
      product_name: product,
      product_id: productId,
      promotion_name: product,
      product_price: Number(productId),
      order_id: c.numberWallet,
      card_issuer: c.cardType,
      ...(c.email && { email: c.email }),
      discount: amountOf(isWallet ? c.extraBalance : c.discount),
      core_balance: money(isWallet ? stored?.value : c.balanceCredited),
    });
  }

  private async reportHome(): Promise<void> {
    const common = { journey: 'cash-in', flag: 'Volver al inicio' };
    // The deposit branch needs nothing from the wallet's record, so it ends before the read.
    if (this.isDeposit) {
      this.cashinBankTransferService.bankDepositCashInSegment('Link Clicked', {
        ...common,
        ...this.depositFigures,
        product_category: 'cash-in',
        payment_method: 'bank_transfer',
      });
      return;
    }
    const c = this.confirmed;
    const isWallet = this.validateKuvoMoneyFlow;
    // No `await` may come before this call: the read has to start while `goToHome` has not yet
    // gone on to leave and delete the record.
    const stored = await this.getStoredAmount();
    await this.analyticsService.track('Link Clicked', {
      ...common,
      product_category: c.paymentMethod ?? 'cash-in',
      payment_method: this.paymentMethod,
      link_url: '/tabs/sales',
      discount: amountOf(isWallet ? c.extraBalance : c.discount),
      product_price: Number(isWallet ? stored?.value : c.amount),
    });
  }

  private get paymentMethod(): string {
    // The method named in the confirmed data wins; the wallet flag decides only when that is
    // missing.
    return this.confirmed.paymentMethod ?? (this.validateKuvoMoneyFlow ? 'kuvo_money' : 'credit_card');
  }

  private get depositFigures() {
    // The package's amount serves as both revenue and price, with no discount, so both deposit
    // events report the same figures.
    const price = amountOf(this.packageCashin?.package?.amount);
    return { revenue: price, discount: 0, product_price: price };
  }

  private async getStoredAmount() {
    // Gives undefined when there is no record or it has no package, so callers read `value` with
    // `?.`.
    return (await this.cashinKuvoMoneyService.getPaymentData())?.package?.amount;
  }
}
