/*
 * Shows a cash-in payment that was refused or went unanswered, and reports it to analytics. On
 * start the answer's result is reduced to a message and a description, which both the screen's
 * texts and the 'Order Failed' event read. The configuration supplies labels, formats and fallback
 * wording. Deposits, wallet payments and the rest share the first ticket rows and the common event
 * properties, then part: a deposit returns early with its own rows and events, and a wallet
 * payment takes most of its reported figures from the stored amount.
 */
import { Component, Input } from '@angular/core';

import { MappedModule } from '@core/config/mapper-config.service';
import { formatDate, nowIn } from '@core/format/dates';
import { Loading } from '@core/loading';
import { ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { amountOf, inCurrency, priceIn } from '@kit/result/amounts';
import { settled } from '@kit/result/settled';
import { shown } from '@kit/result/summary-rows';
import { CashinConfirmData, OrderValue } from './cashin-records';
import { PaymentResult } from './payment-result';
import { CashinFailureMessage, failureMessage, unansweredTexts } from './result-screen';

/** A payment that was refused, or one that nobody answered. */
@Component({
  selector: 'kv-cash-in-payment-failed',
  imports: [ResultComponent],
  template: `
    <kv-result
      [outcome]="unanswered ? 'unknown' : 'failed'"
      [document]="config"
      [picture]="unanswered ? undefined : config.value?.forms?.['failed_message']?.icon"
      [heading]="texts.heading"
      [message]="texts.message"
      [ownWords]="{ heading: 'No pudimos completar tu pago' }"
      [rows]="rows"
      [buttons]="buttons"
      [home]="goToHome"
    />
  `,
})
export class CashInPaymentFailedPage extends PaymentResult {
  /** The money may have moved. */
  @Input() unanswered = false;

  protected readonly config = new Loading(() => settled(this.cashinService.getTransactionFailedCashinConfig()));
  /**
   * Starts as an empty object, so that message and description can be read before ngOnInit has
   * filled them.
   */
  protected errorMsj: CashinFailureMessage = {};

  /**
   * The message is worked out before the base class starts, because texts and reportOutcome read
   * it. It is taken from the response once, so a response that is set later would not change it.
   */
  override ngOnInit(): void {
    this.errorMsj = failureMessage(this.response?.result);
    super.ngOnInit();
  }

  /**
   * An unanswered payment takes precedence over any refusal text. Otherwise an empty message gives
   * way to the configured label, which appears once the configuration has loaded; the description
   * has no such fallback and may be undefined.
   */
  protected get texts() {
    if (this.unanswered) return unansweredTexts(this.paymentData?.paymentMethod);
    const { message, description } = this.errorMsj;
    return { heading: message || this.config.value?.forms.failed_message?.label, message: description };
  }

  /**
   * The way home comes last in both cases. goToHome and goToTransactions are handed over as plain
   * values, so they must keep their own `this`.
   */
  protected get buttons(): ResultButton[] {
    const home = { label: this.config.value?.actions.sales?.label || 'VOLVER A INICIO', run: this.goToHome };
    return this.unanswered
      ? [{ label: 'VER MIS TRANSACCIONES', toReports: true, run: this.goToTransactions }, home]
      : [home];
  }

  /**
   * The empty object lets rows and events read its fields when no response or confirmation came;
   * they are then undefined.
   */
  private get confirmed(): CashinConfirmData {
    return this.response?.confirmData ?? {};
  }

  /**
   * The array's order is the order of the rows. A deposit keeps only the head item and the date
   * from here and takes the rest from depositRows.
   */
  protected buildRows(config: MappedModule): TicketRow[] {
    const { forms, formatting } = config;
    const c = this.confirmed;
    const labels = this.formObjects ?? {};
    const money = priceIn(formatting);
    const pattern = this.utilsService.findCharacteristics(forms.date, 'format');
    // An undefined, empty or zero value gives no row at all, while the text '0' counts as a value.
    // The label is the flow's own if there is one, otherwise the configured one.
    const figure = (name: string, value: unknown, own?: string) =>
      value ? shown(forms[name], money(value), { label: own ?? forms[name]?.label }) : [];
    // Here a blank follows the currency.
    const spaced = priceIn({
      ...formatting,
      display_currency: { key: '', value: `${formatting.display_currency?.value ?? ''} ` },
    });
    // Tests that the object is there, not that its text is filled. Its prices use the currency
    // with the added blank, so a configured 'X' is passed on as 'X '.
    const wallet = (name: string, value: CashinConfirmData['rechargeValue']) =>
      value ? shown(forms[name], spaced(value.formattedValue)) : [];
    // The date is the moment at which the rows are built, in the configured time zone, and not one
    // taken from the response.
    const first = [
      this.headItem(config),
      ...shown(forms.date, formatDate(nowIn(formatting.time_zone?.value), pattern)),
    ];
    if (this.isDeposit) return [...first, ...this.depositRows(config)];
    return [
      ...first,
      ...shown(forms.number_phone, c.phoneNumber),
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

  protected async reportOutcome({ forms, formatting }: MappedModule): Promise<void> {
    const c = this.confirmed;
    const result = this.response?.result;
    const fallback = forms.failed_message?.label;
    const currency = formatting.display_currency?.value;
    const money = inCurrency(currency);
    // The three error texts fall back to the configured failure label, but error_id does not:
    // without a result, error_type is that label and error_id is undefined.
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
    if (this.isDeposit) {
      const product = money(c.amount);
      const email = this.cashinBankTransferService.contactInfoUser?.email;
      // The service merges these into what earlier events of the deposit gave, and sets
      // product_price itself from the chosen package. The email key is left out when there is
      // none, since an undefined one would overwrite an email gathered before.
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
    const stored = isWallet ? await this.getStoredAmount() : undefined;
    const product = money(isWallet ? stored?.value : c.amount);
    // A wallet payment prefers the recharge value and then the stored one: with no recharge value
    // and 500 stored, both product_id and product_price are 500. Other payments send c.amount as
    // the id but take the price from figure(), because a text such as '1,000.00' would turn into
    // NaN in Number().
    const productId = isWallet ? (c.rechargeValue?.value ?? stored?.value) : c.amount;
    await this.analyticsService.track('Order Failed', {
      ...common,
      payment_method: this.paymentMethod,
      revenue: this.figure(stored),
      product_name: product,
      product_id: productId,
      promotion_name: product,
      product_price: isWallet ? Number(productId) : this.figure(),
      order_id: c.numberWallet,
      card_issuer: c.cardType,
      ...(c.email && { email: c.email }),
      discount: amountOf(isWallet ? c.extraBalance : c.discount),
      core_balance: money(isWallet ? stored?.value : c.balanceCredited),
    });
  }

  protected async reportHome(): Promise<void> {
    if (this.isDeposit) {
      this.reportDepositHome();
      return;
    }
    const c = this.confirmed;
    const isWallet = this.validateKuvoMoneyFlow;
    // Stays undefined outside the wallet flow, which makes figure below use the chosen package's
    // amount.
    const stored = isWallet ? await this.getStoredAmount() : undefined;
    await this.analyticsService.track('Link Clicked', {
      journey: 'cash-in',
      flag: 'Volver al inicio',
      product_category: c.paymentMethod ?? 'cash-in',
      payment_method: this.paymentMethod,
      link_url: '/tabs/sales',
      discount: amountOf(isWallet ? c.extraBalance : c.discount),
      product_price: this.figure(stored),
    });
  }

  /** Of a wallet payment, or of what was chosen: the amount on the screen may be a text with separators. */
  private figure(stored?: OrderValue): number {
    return amountOf(stored ?? this.packageCashin?.package?.amount);
  }

  /**
   * The method named in the confirmation wins; the flow decides only when it is missing, and
   * 'credit_card' is what remains.
   */
  private get paymentMethod(): string {
    return this.confirmed.paymentMethod ?? (this.validateKuvoMoneyFlow ? 'kuvo_money' : 'credit_card');
  }
}
