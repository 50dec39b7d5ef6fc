/*
 * Shows the receipt of a finished payment, or the acknowledgement of a deposit, and reports the
 * order as completed. Building the rows also settles whether the office is open, and a deposit's
 * message depends on that. Receipt rows draw on two records: the answer's success data and the
 * confirmation data; the events add the stored amount for wallet payments. Without a response the
 * screen has the NO_PAYMENT heading, no message and no rows, and no completed order is reported.
 */
import { Component } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';
import { formatDate, nowIn } from '@core/format/dates';
import { Loading } from '@core/loading';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { ResultComponent, TicketRow } from '@kit/result/result.component';
import { amountOf, inCurrency, priceIn } from '@kit/result/amounts';
import { settled } from '@kit/result/settled';
import { given, shown } from '@kit/result/summary-rows';
import { isOfficeOpen } from './office-hours';
import { PaymentResult } from './payment-result';
import { NO_PAYMENT } from './result-screen';

/** The receipt of a payment, or of a deposit that the operator still has to check. */
@Component({
  selector: 'kv-cash-in-payment-success',
  imports: [LoadFailedComponent, ResultComponent],
  template: `
    <kv-result
      [outcome]="isDeposit || !response ? 'unknown' : 'done'"
      [document]="config"
      [picture]="response ? confirmMessage?.icon : undefined"
      [heading]="response ? confirmMessage : NO_PAYMENT"
      [message]="message"
      [ownWords]="{ heading: isDeposit ? 'Recibimos tu comprobante' : 'Compra exitosa' }"
      [rows]="rows"
      [buttons]="[{ action: config.value?.actions?.['sales'], label: 'VOLVER A INICIO', run: goToHome }]"
      [home]="goToHome"
    >
      @if (config.state === 'failed') {
        <kv-load-failed message="No pudimos cargar tu comprobante." (kvRetry)="load()" />
      }
    </kv-result>
  `,
})
export class CashInPaymentSuccessPage extends PaymentResult {
  protected readonly config = new Loading(() => settled(this.cashinService.getTransactionSuccessCashinConfig()));
  /**
   * A template reaches only members of its class, so the imported constant is repeated here.
   */
  protected readonly NO_PAYMENT = NO_PAYMENT;
  /**
   * Written by buildRows. Until that has run, a deposit shows the weekend notice.
   */
  protected available = false;

  /**
   * The office hours matter to deposits alone; any other payment gets the configured description.
   */
  protected get message(): FormObject | undefined {
    if (!this.response) return undefined;
    const forms = this.config.value?.forms;
    const notice = this.available ? forms?.schedule_weekday_message : forms?.schedule_weekend_message;
    return this.isDeposit ? notice : forms?.confirm_message_description;
  }

  /**
   * The template takes both the heading and the picture from this one entry, so they change
   * together between deposit and payment.
   */
  protected get confirmMessage() {
    const forms = this.config.value?.forms;
    return this.isDeposit ? forms?.confirm_message_transfer_deposit : forms?.confirm_message;
  }

  /**
   * Sets `available` before any return, so the notice is settled whichever rows follow. It holds
   * for the moment of building and does not follow the clock while the screen stays open.
   */
  protected buildRows(config: MappedModule): TicketRow[] {
    const { forms, formatting } = config;
    const timeZone = formatting.time_zone?.value;
    this.available = isOfficeOpen(forms.schedule_weekend_message, timeZone);
    if (!this.response) return [];
    if (!this.isDeposit) return [this.headItem(config), ...this.paymentRows(config)];
    // A deposit is dated with the present time in the configured zone, whereas paymentRows uses
    // the date in the answer. The label also serves as the condition for the row.
    const date = { label: forms.date?.label, value: formatDate(nowIn(timeZone), formatting.date?.value) };
    return [this.headItem(config), ...given(date.label, date), ...this.depositRows(config)];
  }

  /**
   * Wallet payments and the others describe the same amounts under different names, so several
   * values of the answer occur twice below, each time behind a condition.
   */
  private paymentRows({ forms, formatting }: MappedModule): TicketRow[] {
    const c = this.confirmData ?? {};
    const r = this.response?.success ?? {};
    const labels = this.formObjects ?? {};
    const money = priceIn(formatting);
    const isWallet = this.validateKuvoMoneyFlow;
    // Without a second argument the value is looked up in the answer under the form's own name:
    // text('card_number') reads r.card_number. The others pass a value because the two names
    // differ, as with number_phone and r.phone_number. An undefined argument also triggers the
    // lookup by name. A value whose show is off is not handed on.
    const text = (name: string, value = r[name as keyof typeof r]) =>
      shown(forms[name], value?.show && value.formattedValue);
    /** Rows that a wallet payment tells in its own words. */
    const figure = (name: string, value: (typeof r)['tax'], label = forms[name]?.label) =>
      !isWallet && value?.show ? shown(forms[name], money(value.formattedValue), { label }) : [];
    // The condition and the amount are separate: the presence of c.rechargeValue decides whether
    // the recharge row appears, but the number in it is r.amount_collect.
    const wallet = (name: string, condition: unknown, value: (typeof r)['tax']) =>
      condition ? shown(forms[name], money(value?.formattedValue)) : [];
    // The order here is the order on the receipt. The credited amount is balance_credited for
    // ordinary payments and total_deposited for wallet ones; the isWallet tests keep it from
    // appearing twice. Mapping over an empty list leaves it empty, so adding isMoney does not
    // bring back a hidden row.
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

  /**
   * Without a response there is no order to report, so it ends before any event is sent.
   */
  protected async reportOutcome({ formatting }: MappedModule): Promise<void> {
    if (!this.response) return;
    const currency = formatting.display_currency?.value;
    const money = inCurrency(currency);
    const c = this.confirmData ?? {};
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
    if (this.isDeposit) {
      const product = money(c.amount);
      const email = this.cashinBankTransferService.contactInfoUser?.email;
      // Later keys win: depositFigures can replace common properties, and the keys written after
      // it replace both. The formatted amount serves as name, id, promotion and balance of the
      // product.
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
    // Only the wallet branches below use this; other payments take their figures from the answer
    // and the confirmation.
    const stored = await this.getStoredAmount();
    const r = this.response?.success ?? {};
    const product = money(isWallet ? stored?.value : c.amount);
    // For an ordinary payment of 900 that credits 1000 with a discount of 100, product_price is
    // 900, revenue 1000 and discount 100. For a wallet payment the price is the recharge value, or
    // the stored amount when that is missing, and the revenue is the stored amount.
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

  /**
   * Unlike reportOutcome, this also sends its event when there is no response; the empty objects
   * below keep the reads from failing.
   */
  protected async reportHome(): Promise<void> {
    if (this.isDeposit) {
      this.reportDepositHome();
      return;
    }
    const isWallet = this.validateKuvoMoneyFlow;
    const stored = await this.getStoredAmount();
    const c = this.confirmData ?? {};
    const r = this.response?.success ?? {};
    // With no method in the confirmation, the flow names it here, while the completed order takes
    // it from the answer; the two events can therefore differ in payment_method.
    await this.analyticsService.track('Link Clicked', {
      journey: 'cash-in',
      flag: 'Volver al inicio',
      product_category: c.paymentMethod ?? 'cash-in',
      payment_method: c.paymentMethod ?? (isWallet ? 'kuvo_money' : 'credit_card'),
      discount: amountOf(isWallet ? c.extraBalance : r.discount),
      product_price: amountOf(isWallet ? c.rechargeValue : r.amount_collect),
      revenue: amountOf(isWallet ? stored : r.amount_to_be_credited),
    });
  }
}
