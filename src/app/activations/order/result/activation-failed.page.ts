/*
 * Shows that an activation or its wallet account failed, reports the failure to analytics and
 * offers another try. On init it loads the configuration, reports, and only then fills the rows,
 * as both the report and the rows need the configured currency. The order's facts are read from
 * JourneyFactsService and not changed here. ActivationResultsService opens this screen without the
 * reset on dismissal that it gives the final screens, so `retry` itself decides whether the order
 * is dropped or kept.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationModalId, AppTab } from '@core/constants/constants';
import { dayjs } from '@core/format/dates';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationsService } from '@journey/activations.service';
import { dateText, documentTypeName, identificationText, maskedText } from '@journey/summary-texts';
import { TicketRow } from '@kit/result/result.component';
import { priceText } from '@kit/result/amounts';
import { shownRows } from '@kit/result/summary-rows';
import { SplashService } from '@session/entry/splash.service';
import { JourneyFactsService } from '../journey-facts.service';
import { ActivationErrorConfig, ActivationErrorConfigService } from './activation-error-config.service';
import { OrderFailedComponent } from './order-failed.component';
import { ResultExitsService } from '@journey/result-exits.service';

/** Nothing was activated. The order waits beneath, untouched, for another try. */
@Component({
  selector: 'kv-failed',
  imports: [OrderFailedComponent],
  template: `
    <kv-order-failed
      heading="No se pudo activar la línea"
      [document]="config"
      [errorTitle]="errorTittle"
      [errorMessage]="errorMessage"
      [rows]="rows"
      [retry]="retry"
    />
  `,
})
export class ActivationFailedPage implements OnInit {
  /** In place of the configured title. */
  @Input() errorTittle?: string;
  /** In place of the configured message. */
  @Input() errorMessage?: string;
  /** The failure as it came, for analytics. */
  @Input() errorJSON?: unknown;
  /** The line is active; its wallet account failed. */
  @Input() kuvoMoneyTransaction = false;

  /**
   * The arrow puts off the use of `failedService`, a field that is initialised further down, until
   * the load runs. The loaded value stays here for the template and for `retry`.
   */
  protected readonly config = new Loading(() => this.failedService.getConfig());
  protected rows: TicketRow[] = [];

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly failedService = inject(ActivationErrorConfigService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly modalsService = inject(ModalsService);
  private readonly resultExitsService = inject(ResultExitsService);
  private readonly splashService = inject(SplashService);

  async ngOnInit(): Promise<void> {
    // Awaited before the report because the currency comes from the configuration. The report is
    // still sent when there is none, with the currency undefined.
    const config = await this.config.load();
    void this.analyticsService.pageOrScreen('Activación exitosa');
    // Later spreads win: for a wallet failure 'kuvomoney' replaces any `product_variant` among the
    // product properties. Otherwise `false` is spread, which adds nothing.
    this.journeyFactsService.report('Failed', {
      ...this.journeyFactsService.productProperties(),
      ...(this.kuvoMoneyTransaction && { product_variant: 'kuvomoney' }),
      national_id: this.journeyFactsService.order.customer.identification,
      currency: config?.displayCurrency,
      error_id: '',
      error_type: 'http',
      raw_response: this.rawResponse,
      iccid: this.journeyFactsService.sim,
      error_message: this.errorMessage,
      manual_input: this.activationsService.manualInputOCR,
    });
    // The rows describe the line's order, so they stay empty for a wallet failure, and also when
    // the configuration is missing or does not show the transaction detail.
    if (config?.forms.transactionDetail?.show && !this.kuvoMoneyTransaction) this.rows = this.configuredRows(config);
  }

  /**
   * An arrow property, since the template passes it on as a value and it must keep its `this`.
   * Before the configuration has loaded, `action_url` is undefined and a tap just closes this
   * screen.
   */
  protected readonly retry = async () => {
    const isToReports = this.config.value?.actions.retry?.action_url === AppTab.reports;
    // Whoever has no such tab would end on another one, without the order.
    if (isToReports && (await this.splashService.mayOpen(AppTab.reports).catch(() => false))) {
      // Leaving for the reports gives the order up, and nothing else resets it when this screen
      // goes. The branch below must not reset, as the next try uses the same order.
      this.activationsService.reset();
      await this.resultExitsService.goToReports();
    } else {
      // Reached when the retry action points elsewhere, and also when `mayOpen` answers false or
      // fails: a failed check counts as no permission.
      await this.modalsService.closeModal(ActivationModalId.failed);
    }
  };

  private get rawResponse(): unknown {
    // The cast is unchecked, hence the optional chaining at each level. With `{ error: { response:
    // 'x' } }` the answer is 'x'.
    const answer = (this.errorJSON as { error?: { response?: unknown } } | undefined)?.error?.response;
    // Without a nested response the whole failure goes out as text: `{ status: 500 }` becomes
    // '{"status":500}'. An undefined failure stays undefined.
    return answer ?? (this.errorJSON && JSON.stringify(this.errorJSON));
  }

  /**
   * Pairs each configured form object with its value from the order. The date is the moment the
   * rows are built, not one kept in the order, whereas the postpaid payment date does come from
   * the order. Plan and welcome pack may be absent, so they are read with optional chaining.
   */
  private configuredRows({ forms, dataObjects, displayCurrency }: ActivationErrorConfig): TicketRow[] {
    const facts = this.journeyFactsService;
    const { customer, order } = facts;
    return shownRows([
      { object: forms.transactionType, value: facts.transactionType },
      { object: forms.newLine, value: maskedText(forms.newLine, facts.newLine) },
      { object: forms.phoneNumberPortability, value: maskedText(forms.phoneNumberPortability, facts.portedNumber) },
      { object: forms.sim, value: facts.sim },
      {
        object: forms.customerIdentificationType,
        value: documentTypeName(dataObjects, customer.nationality, customer.identification_type),
      },
      {
        object: forms.customerIdentification,
        value: identificationText(forms.customerIdentification, customer.identification),
      },
      { object: forms.productName, value: facts.welcomePack?.name },
      { object: forms.purchaseTotal, value: priceText(displayCurrency, facts.welcomePack?.price) },
      { object: forms.planPospaid, value: facts.plan?.name?.value },
      { object: forms.pospaidPrice, value: priceText(displayCurrency, facts.plan?.price?.formattedValue) },
      { object: forms.date, value: dateText(forms.date, dayjs().format()) },
      { object: forms.dateValidatePostpaidPayment, value: order.order.date },
    ]);
  }
}
