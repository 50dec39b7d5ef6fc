/*
 * Shows the end of a card payment that was refused, or that got no clear answer when unanswered is
 * set. On opening, the words of the refusal are taken from the response, then the configuration is
 * fetched and the ticket rows are built from both. The analytics event goes out last, because it
 * also needs the phone number from the profile. Figures in the rows and in the event come from the
 * confirmData inside response, and both ways home share one guarded exit.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { formatDate } from '@core/format/dates';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { ResultExitsService } from '@journey/result-exits.service';
import { ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { amountOf, inCurrency, priceIn } from '@kit/result/amounts';
import { AuthService } from '@session/auth/auth.service';
import { CashInExitService } from '../cash-in-exit.service';
import { CashinConfirmData, CashinPaymentData } from '../cashin-records';
import { CashinService } from '../cashin.service';
import { CashinFailureMessage, CashinResponse, failureMessage, unansweredTexts } from '../result-screen';

/** A refused payment of the earlier card payments. */
@Component({
  selector: 'kv-cash-in-pay-fail',
  imports: [ResultComponent],
  template: `
    @let failed = config.value?.forms?.['failed_message'];
    <kv-result
      [outcome]="unanswered ? 'unknown' : 'failed'"
      [document]="config"
      [picture]="unanswered ? undefined : failed?.icon"
      [heading]="unanswered ? unansweredTexts.heading : errorMsj.message || failed?.label"
      [message]="unanswered ? unansweredTexts.message : errorMsj.description"
      [ownWords]="{ heading: 'No pudimos completar tu pago' }"
      [rows]="rows"
      [buttons]="buttons"
      [home]="goToHome"
    />
  `,
})
export class CashInPayFailPage implements OnInit {
  @Input() paymentData?: CashinPaymentData;
  @Input() confirmData?: CashinConfirmData;
  @Input() response?: CashinResponse;
  /** The money may have moved. */
  @Input() unanswered = false;

  protected readonly config = new Loading(() => this.cashinService.getTransactionFailedCashinConfig());
  protected readonly unansweredTexts = unansweredTexts();
  /**
   * Stays empty when the response explains nothing, and the heading then falls back to the label
   * of failed_message.
   */
  protected errorMsj: CashinFailureMessage = {};
  protected rows: TicketRow[] = [];

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly cashInExitService = inject(CashInExitService);
  private readonly cashinService = inject(CashinService);
  private readonly utilsService = inject(UtilsService);
  private readonly resultExitsService = inject(ResultExitsService);
  private readonly leaving = new OneAtATime();

  ngOnInit(): void {
    // Must be set before load, because report reads it for the error message and the failure
    // reason.
    this.errorMsj = failureMessage(this.response?.result);
    void this.load();
  }

  private async load(): Promise<void> {
    const config = await this.config.load();
    // Without a configuration the ticket stays empty and nothing is reported, but the heading can
    // still come from errorMsj.
    if (!config) return;
    // Filled before the profile is requested, so a slow session call does not hold back the
    // ticket.
    this.rows = this.buildRows(config);
    // A failed profile request becomes undefined: the event is skipped and the screen stays as it
    // is.
    const profile = await this.authService.getProfile().catch(() => undefined);
    if (profile) this.report(config, this.utilsService.formatPhoneNumberWithIndicative(profile.phone_number));
  }

  /**
   * Computed on each read, so the home button carries the fixed words until the configuration
   * arrives and its own label afterwards. An empty label also falls back, because of the ||
   * operator.
   */
  protected get buttons(): ResultButton[] {
    const home = { label: this.config.value?.actions.sales?.label || 'VOLVER A INICIO', run: this.goToHome };
    const transactions = {
      label: 'VER MIS TRANSACCIONES',
      toReports: true,
      run: () => this.resultExitsService.goToReports(),
    };
    // With unanswered set, the list of transactions comes first, since the user can look there
    // whether the payment went through. A plain refusal offers only the way home.
    return this.unanswered ? [transactions, home] : [home];
  }

  /**
   * An arrow property keeps its this when the template and the button list hand it over as a bare
   * function.
   */
  protected readonly goToHome = (): Promise<void | undefined> =>
    this.leaving.run(async () => {
      const flag = this.config.value?.actions.sales?.label;
      // Not awaited, so leaving does not wait for the analytics call.
      void this.analyticsService.track('Link Clicked', { flag, journey: 'cash-in', link_url: '' });
      await this.cashInExitService.leave();
    });

  private buildRows({ forms, formatting }: MappedModule): TicketRow[] {
    // Without a response each value is undefined. A phone row that the configuration shows then
    // appears with a non-breaking space instead of vanishing.
    const c = this.response?.confirmData ?? {};
    const money = priceIn(formatting);
    // These rows show without a value too, which the ticket would leave out.
    const row = (name: string, value: string | undefined): TicketRow[] =>
      forms[name]?.show ? [{ label: forms[name].label, value: value || '\u00a0' }] : [];
    return [
      { label: forms.details?.label, value: forms.details_description?.label },
      {
        label: forms.date?.label,
        value: formatDate(undefined, this.utilsService.findCharacteristics(forms.date, 'format')),
      },
      ...row('number_phone', c.phoneNumber),
      ...row('payment_method', c.cardType),
      ...row('card_number', c.formattedCardNumber),
      ...row('amount', money(c.amount)),
      ...row('discount', money(c.discount?.formattedValue)),
      ...row('balance_credited', money(c.balanceCredited)),
    ];
  }

  private report({ forms, formatting }: MappedModule, msisdn: unknown): void {
    const c = this.response?.confirmData ?? {};
    const result = this.response?.result;
    // Stands in for both the error message and the failure reason when errorMsj has no text for
    // them.
    const fallback = forms.failed_message?.label;
    const currency = formatting.display_currency?.value;
    const money = inCurrency(currency);
    void this.analyticsService.track('Order Failed', {
      journey: 'cash-in',
      revenue: '',
      product_name: money(c.amount),
      product_id: '',
      product_category: 'cash-in',
      promotion_name: money(c.amount),
      currency,
      product_price: Number(c.amount),
      order_id: '',
      error_message: this.errorMsj.description || fallback,
      error_type: result?.result_message?.value,
      msisdn,
      error_id: result?.code,
      product_variant: 'cash-in',
      failure_reason: this.errorMsj.message || fallback,
      order_type: '',
      product_label: 'cash-in',
      discount: amountOf(c.discount),
      core_balance: money(c.balanceCredited),
      card_issuer: c.cardType,
      ...(c.email && { email: c.email }),
    });
  }
}
