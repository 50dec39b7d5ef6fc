/*
 * Shows the screen for a wallet account order that failed, with an error message and a table of
 * what was ordered. On init it loads its configuration through `config`, which the template
 * receives as well, then reports the failure to analytics and last builds the rows from the facts
 * of the journey. Because of that order the template first renders with an empty `rows`, which is
 * replaced as a whole once the document is there.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationModalId } from '@core/constants/constants';
import { dayjs } from '@core/format/dates';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationsService } from '@journey/activations.service';
import { dateText, documentTypeName, identificationText, maskedText, phoneText } from '@journey/summary-texts';
import { priceText } from '@kit/result/amounts';
import { TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { OrderFailedComponent } from '../order/result/order-failed.component';
import { JourneyFactsService } from '../order/journey-facts.service';
import { KuvoMoneyAccountFailedService, WalletFailedConfig } from './kuvo-money-account-failed.service';

/** No account was opened. The order waits beneath, untouched, for another try. */
@Component({
  selector: 'kv-failed',
  imports: [OrderFailedComponent],
  template: `
    <kv-order-failed
      heading="No se pudo abrir la cuenta"
      [document]="config"
      [errorMessage]="errorMessage"
      [rows]="rows"
      [retry]="retry"
    />
  `,
})
export class KuvoMoneyAccountFailedPage implements OnInit {
  /** In place of the configured message. */
  @Input() errorMessage?: string;

  /**
   * Nothing is sent from here. It closes this modal by the id under which
   * KuvoMoneyAccountResultsService opens it, so the two must change together.
   */
  protected readonly retry = () => this.modalsService.closeModal(ActivationModalId.failedMFS);
  /**
   * The arrow function matters: `failedService` is initialised further down, so reading it while
   * this field is being set would give undefined.
   */
  protected readonly config = new Loading(() => this.failedService.getConfig());
  protected rows: TicketRow[] = [];

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly failedService = inject(KuvoMoneyAccountFailedService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly modalsService = inject(ModalsService);

  async ngOnInit(): Promise<void> {
    // The currency and the rows come from this document, so both wait for it. The result can be
    // undefined: the failure is then still reported, without a currency, and `rows` stays empty.
    const config = await this.config.load();
    // It shares its name with the screen of a success.
    void this.analyticsService.pageOrScreen('Activación exitosa');
    // The shared product properties are spread first, so a member named below them wins over one
    // of the same name.
    this.journeyFactsService.report('Failed', {
      ...this.journeyFactsService.productProperties(),
      currency: config?.displayCurrency,
      error_id: '',
      error_type: 'http',
      iccid: this.journeyFactsService.sim,
      error_message: this.errorMessage,
      manual_input: this.activationsService.manualInputOCR,
      // The events keep their member, but no document's number leaves for outside analytics.
      national_id: '',
      msisdn: this.journeyFactsService.customerPhone,
    });
    // The table depends on the document: without a `transactionDetail` whose `show` is set, no row
    // is built at all.
    if (config?.forms.transactionDetail?.show) this.rows = this.configuredRows(config);
  }

  /**
   * Pairs each form object of the document with its value, in the order in which the rows are
   * handed to shownRows. The welcome pack may be absent, which leaves its name and price undefined
   * instead of throwing. The date is the moment at which the rows are built, not one that the
   * backend gave.
   */
  private configuredRows({ forms, dataObjects, displayCurrency }: WalletFailedConfig): TicketRow[] {
    const facts = this.journeyFactsService;
    const { nationality, identification_type, identification } = facts.customer;
    return shownRows([
      { object: forms.transactionType, value: facts.transactionType },
      { object: forms.newLine, value: maskedText(forms.newLine, facts.newLine) },
      { object: forms.sim, value: facts.sim },
      {
        object: forms.customerIdentificationType,
        value: documentTypeName(dataObjects, nationality, identification_type),
      },
      { object: forms.customerIdentification, value: identificationText(forms.customerIdentification, identification) },
      { object: forms.phone, value: phoneText(forms.phone, facts.customerPhone) },
      { object: forms.productName, value: facts.welcomePack?.name },
      { object: forms.purchaseTotal, value: priceText(displayCurrency, facts.welcomePack?.price) },
      { object: forms.date, value: dateText(forms.date, dayjs().format()) },
    ]);
  }
}
