/*
 * Shows the result of an order whose outcome is open, either because the backend is still at work
 * or because no answer came. The flag isUnanswered decides between the two: it replaces the
 * configured heading and message, hides the picture and turns the order of the buttons round. On
 * init the page loads its document, reports the outcome and then turns the order's answer and the
 * facts of the journey into rows. Without a document the rows stay empty, while the buttons keep
 * their fixed labels.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { sortByOrder } from '@core/config/ordering';
import { Loading } from '@core/loading';
import { ActivationOrderResult } from '@journey/activation-order';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { maskedText } from '@journey/summary-texts';
import { ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { priceText } from '@kit/result/amounts';
import { SummaryRow, shownRows } from '@kit/result/summary-rows';
import { JourneyFactsService } from '../journey-facts.service';
import { ProcessingConfig, ProcessingService } from './processing.service';
import { ResultExitsService } from '@journey/result-exits.service';
import { ResultTexts } from './result-texts';

/** The order was taken and isn't done yet, or nobody can tell. It never changes by itself: the reports know more. */
@Component({
  selector: 'kv-processing',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="unknown"
      [document]="config"
      [picture]="picture"
      [heading]="isUnanswered ? unanswered.heading : config.value?.forms?.confirmMessage"
      [message]="isUnanswered ? unanswered.message : contractMessage"
      [ownWords]="{ heading: 'Activación en proceso', message: unanswered.message }"
      [rows]="rows"
      [buttons]="buttons"
      [home]="goToHome"
    />
  `,
})
export class ProcessingPage implements OnInit {
  /**
   * May be missing; the texts read from it are optional all the way down.
   */
  @Input() data?: ActivationOrderResult;
  /** No answer came: the line may be activated or not. */
  @Input() isUnanswered = false;

  /**
   * The service field is set further down, which is early enough because the function runs only on
   * load().
   */
  protected readonly config = new Loading(() => this.processingService.getConfig());
  /**
   * The message also serves as the page's own words when an answer came but the document is
   * missing; the heading is used only for the unanswered case.
   */
  protected readonly unanswered = {
    heading: 'No sabemos si la línea quedó activada',
    message: 'Revisa tus transacciones antes de intentarlo de nuevo.',
  };
  protected rows: TicketRow[] = [];

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly processingService = inject(ProcessingService);
  private readonly resultExitsService = inject(ResultExitsService);

  /**
   * The page view is sent before the wait, as it needs nothing from the document. The tracked
   * event waits because its properties take the currency from there, but it is sent without a
   * document too, then with no currency.
   */
  async ngOnInit(): Promise<void> {
    void this.analyticsService.pageOrScreen('Activación In Progress');
    const config = await this.config.load();
    void this.analyticsService.track(
      `${this.analyticsService.tittleTransaction} In Progress`,
      this.journeyFactsService.resultProperties(this.data, config?.displayCurrency),
    );
    if (config) this.rows = this.configuredRows(config);
  }

  /**
   * An arrow function, since it is handed to the template and to the buttons as a value.
   */
  protected readonly goToHome = () => this.resultExitsService.goToHome();

  /**
   * The configured picture would speak of a confirmed order, so it is left out when no answer
   * came, even if the document shows it.
   */
  protected get picture(): string | undefined {
    const confirm = this.config.value?.forms.confirm;
    return confirm?.show && !this.isUnanswered ? confirm.icon?.url : undefined;
  }

  /**
   * Undefined when the document doesn't show the message. With the label "Contrato" and a masked
   * number "**12" it gives "Contrato **12"; if the number isn't to be shown, the trim takes off
   * the blank left behind and "Contrato" remains.
   */
  protected get contractMessage(): string | undefined {
    const { contractMessage, contractNumberInfo } = this.config.value?.forms ?? {};
    if (!contractMessage?.show) return undefined;
    const account = this.data?.order?.attributes?.billing_account?.formattedValue;
    const number = contractNumberInfo?.show ? maskedText(contractNumberInfo, account) : '';
    return `${contractMessage.label ?? ''} ${number}`.trim();
  }

  /**
   * Without an answer the reports come first, because only there can the retailer learn whether
   * the line was activated before trying again. Otherwise the way home leads. Unlike the labels,
   * the presence of the two buttons doesn't depend on the document.
   */
  protected get buttons(): ResultButton[] {
    const { goToHome, report } = this.config.value?.actions ?? {};
    const home = { label: goToHome?.label || 'VOLVER A INICIO', run: this.goToHome };
    const reports = {
      label: report?.label || 'VER MIS TRANSACCIONES',
      toReports: true,
      run: () => this.resultExitsService.goToReports(),
    };
    return this.isUnanswered ? [reports, home] : [home, reports];
  }

  /**
   * Pairs each form object with its value, whether or not there is one; shownRows gets the whole
   * list and makes the ticket rows from it. The promotion brings its form object along from the
   * journey's facts instead of from the document's forms. The purchase total has a blank after the
   * currency, the other prices don't.
   */
  private configuredRows({ forms, dataObjects, displayCurrency }: ProcessingConfig): TicketRow[] {
    const facts = this.journeyFactsService;
    const texts = new ResultTexts(this.data, dataObjects, this.activationPortabilityService.nationality);
    // In the order of those that name none.
    const rows: SummaryRow[] = [
      { object: forms.phone, value: texts.phone(forms.phone) },
      { object: forms.sim, value: facts.sim },
      { object: forms.product, value: facts.welcomePack?.name },
      { object: forms.date, value: texts.date },
      { object: forms.purchaseTotal, value: priceText(`${displayCurrency ?? ''} `, facts.welcomePack?.price) },
      { object: forms.customerIdentification, value: texts.identification(forms.customerIdentification) },
      { object: forms.email, value: texts.customer('email') },
      { object: forms.pospaidPrice, value: priceText(displayCurrency, facts.plan?.price?.formattedValue) },
      { object: facts.planPromotion?.object, value: priceText(displayCurrency, facts.planPromotion?.price) },
      { object: forms.transactionId, value: texts.transactionId },
      { object: forms.transactionType, value: facts.transactionType },
      { object: forms.phoneNumberPortability, value: maskedText(forms.phoneNumberPortability, facts.portedNumber) },
      { object: forms.customerIdentificationType, value: texts.documentType() },
      { object: forms.orderId, value: texts.orderId },
      { object: forms.names, value: texts.customer('first_name', 'second_name') },
      { object: forms.surnames, value: texts.customer('surname', 'second_surname') },
      { object: forms.billingAccount, value: texts.billingAccount(forms.billingAccount) },
      { object: forms.activationFeeAmount, value: facts.activationFee },
    ];
    // The parameters are copied from the form object to the row itself, where sortByOrder can find
    // them; the row would otherwise hold them one level too deep. A row without a form object gets
    // undefined there.
    return shownRows(sortByOrder(rows.map((row) => ({ ...row, parameters: row.object?.parameters }))));
  }
}
