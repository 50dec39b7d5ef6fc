/*
 * Shows the receipt of a card payment that went through, or a notice that there is no payment when
 * the page has no response. Loading fetches the configuration, builds the rows from the success
 * record and then reports the completed order once the profile is known. The retry in the template
 * runs the same load again from the start. The rows use what the payment answered, while most
 * amounts in the event come from the confirmData that travelled with it.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { ResultComponent, TicketRow } from '@kit/result/result.component';
import { amountOf, inCurrency, priceIn } from '@kit/result/amounts';
import { given } from '@kit/result/summary-rows';
import { AuthService } from '@session/auth/auth.service';
import { CashInExitService } from '../cash-in-exit.service';
import { CashinConfirmData, CashinPaymentData, OrderValue } from '../cashin-records';
import { CashinService } from '../cashin.service';
import { CashinResponse, NO_PAYMENT } from '../result-screen';

/** The receipt of the earlier card payments. */
@Component({
  selector: 'kv-cash-in-pay-resume',
  imports: [LoadFailedComponent, ResultComponent],
  template: `
    @let forms = config.value?.forms;
    @let title = forms?.['confirm_message'];
    @let description = forms?.['confirm_message_description'];
    @let transactions = config.value?.actions?.['view_transactions'];
    <kv-result
      [outcome]="response ? 'done' : 'unknown'"
      [document]="config"
      [picture]="response ? title?.icon : undefined"
      [heading]="response ? title : NO_PAYMENT"
      [message]="response ? description : undefined"
      [ownWords]="{ heading: 'Compra exitosa' }"
      [rows]="rows"
      [buttons]="[{ action: config.value?.actions?.['sales'], label: 'VOLVER A INICIO', run: goToHome }]"
      [home]="goToHome"
    >
      @if (config.state === 'failed') {
        <kv-load-failed message="No pudimos cargar tu comprobante." (kvRetry)="load()" />
      }
      @if (transactions?.show) {
        <p class="kv-center">{{ transactions?.label }}</p>
      }
    </kv-result>
  `,
})
export class CashInPayResumePage implements OnInit {
  @Input() paymentData?: CashinPaymentData;
  @Input() confirmData?: CashinConfirmData;
  /**
   * Decides the whole screen: with it the outcome is done and the configured title is shown,
   * without it the outcome is unknown and the heading is NO_PAYMENT.
   */
  @Input() response?: CashinResponse;

  protected readonly config = new Loading(() => this.cashinService.getTransactionSuccessCashinConfig());
  /**
   * Copied to a member because a template can read only what its class holds.
   */
  protected readonly NO_PAYMENT = NO_PAYMENT;
  protected rows: TicketRow[] = [];

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly cashInExitService = inject(CashInExitService);
  private readonly cashinService = inject(CashinService);
  private readonly utilsService = inject(UtilsService);
  private readonly leaving = new OneAtATime();

  ngOnInit(): void {
    void this.load();
  }

  /**
   * Also called by the retry in the template. A failed attempt returns before report, so trying
   * again does not count the same order twice.
   */
  protected async load(): Promise<void> {
    const config = await this.config.load();
    // Opened by its address there is nothing to show or to report.
    if (!config || !this.response) return;
    // The rows do not depend on the profile, so they are shown before it is requested.
    this.rows = this.buildRows(config);
    // The profile serves only the event. If it can't be read, the receipt stays complete and the
    // event is left out.
    const profile = await this.authService.getProfile().catch(() => undefined);
    if (profile) this.report(config, this.utilsService.formatPhoneNumberWithIndicative(profile.phone_number));
  }

  /**
   * Bound as an arrow property, since the template passes it on both as the button's run and as
   * home.
   */
  protected readonly goToHome = (): Promise<void | undefined> =>
    this.leaving.run(async () => {
      const flag = this.config.value?.actions.sales?.label;
      void this.analyticsService.track('Link Clicked', { flag, journey: 'cash-in', link_url: '' });
      // Awaited inside run, so the guard covers the whole exit and not just the press.
      await this.cashInExitService.leave();
    });

  private buildRows({ forms, formatting }: MappedModule): TicketRow[] {
    // Without a success record every value below is undefined, and only the details and date
    // entries are still put in the list.
    const r = this.response?.success ?? {};
    const money = priceIn(formatting);
    // A row needs the consent of both sides: show in the configuration and show in the payment's
    // own value. The default for text applies whenever undefined is passed, so the formatted value
    // is then used.
    const row = (name: string, value: OrderValue | undefined, text = value?.formattedValue) =>
      given(forms[name]?.show && value?.show, { label: forms[name]?.label, value: text });
    // Same two conditions as row, with the text passed through the price format. A discount with
    // show false gives no row, whatever its amount.
    const figure = (name: string, value: OrderValue | undefined) => row(name, value, money(value?.formattedValue));
    // The order here is the order on the receipt. Some configuration names differ from the
    // record's, such as taxes for tax and number_reference for reference_number, so they can't be
    // matched by name. The payment method shows its raw value, with an empty text when there is
    // none, because String alone would print the word undefined. Only the credited balance is
    // marked as money.
    return [
      { label: forms.details?.label, value: forms.details_description?.label },
      { label: forms.date?.label, value: r.date?.formattedValue },
      ...row('number_phone', r.phone_number),
      ...row('payment_method', r.payment_method, String(r.payment_method?.value ?? '')),
      ...row('card_number', r.card_number),
      ...row('number_order', r.number_order),
      ...row('number_reference', r.reference_number),
      ...row('autorization', r.authorization),
      ...figure('amount', r.amount_collect),
      ...figure('discount', r.discount),
      ...figure('taxes', r.tax),
      ...figure('balance_credited', r.amount_to_be_credited).map((one) => ({ ...one, isMoney: true })),
    ];
  }

  private report({ formatting }: MappedModule, msisdn: unknown): void {
    // Holds the order as the user confirmed it, while r below holds the payment's answer, from
    // which the event takes the order number and the payment method.
    const c = this.response?.confirmData ?? {};
    const r = this.response?.success ?? {};
    const currency = formatting.display_currency?.value;
    const money = inCurrency(currency);
    void this.analyticsService.track('Order Completed', {
      journey: 'cash-in',
      revenue: '',
      product_name: money(c.amount),
      product_label: '',
      product_id: '',
      payment_method: r.payment_method?.value,
      promotion_name: '',
      product_category: 'cash-in',
      product_variant: 'cash-in',
      currency,
      product_price: Number(c.amount),
      national_id: '',
      national_id_type: '',
      ekyc_check: '',
      msisdn,
      poa_msisdn: '',
      verification_method: 'otp',
      plan_type: '',
      order_id: r.number_order?.formattedValue,
      discount: amountOf(c.discount),
      core_balance: money(c.balanceCredited),
      card_issuer: c.cardType,
      ...(c.email && { email: c.email }),
    });
  }
}
