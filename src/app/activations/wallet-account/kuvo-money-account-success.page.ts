/*
 * Shows the screen for a wallet account that was opened, and leaves the drawing to
 * `kv-wallet-opened`. On init it loads the document, reports the success and then builds the rows
 * from two sources: the facts of the journey and the backend's answer in `data`. The exits are
 * handed down as functions, and `showKuvoMoney` decides whether the way home is among them.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { dayjs } from '@core/format/dates';
import { Loading } from '@core/loading';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { ResultExitsService } from '@journey/result-exits.service';
import { dateText, documentTypeName, identificationText, maskedText, phoneText } from '@journey/summary-texts';
import { priceText } from '@kit/result/amounts';
import { TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { JourneyFactsService } from '../order/journey-facts.service';
import { WalletAccountResult } from './kuvo-money-account-confirmation.service';
import { KuvoMoneyAccountSuccessService, WalletSuccessConfig } from './kuvo-money-account-success.service';
import { WalletOpenedComponent } from './wallet-opened.component';

/** The customer has a wallet account. */
@Component({
  selector: 'kv-success',
  imports: [WalletOpenedComponent],
  template: `
    <kv-wallet-opened
      ownHeading="Cuenta lista"
      [document]="config"
      [heading]="config.value?.forms?.confirm"
      [message]="config.value?.forms?.confirmMessage"
      [phone]="facts.customerPhone"
      [rows]="rows"
      [home]="goToHome"
      [reports]="goToReports"
      [offersHome]="!showKuvoMoney"
    />
  `,
})
export class KuvoMoneyAccountSuccessPage implements OnInit {
  /**
   * May be missing: the rows for the e-mail, the transaction and the order then get an undefined
   * value.
   */
  @Input() data?: WalletAccountResult;
  /** The opt-in of the confirmation was ticked: the transactions are the way on then. */
  @Input() showKuvoMoney = false;

  /**
   * Runs `getConfig` only when the load is asked for, by which time `successService`, declared
   * below, has been set.
   */
  protected readonly config = new Loading(() => this.successService.getConfig());
  protected readonly facts = inject(JourneyFactsService);
  /**
   * Empty until the document has arrived, and for good when none does. WalletOpenedComponent has
   * words of its own for that case, made from `ownHeading` and `phone`.
   */
  protected rows: TicketRow[] = [];

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly resultExitsService = inject(ResultExitsService);
  private readonly successService = inject(KuvoMoneyAccountSuccessService);

  async ngOnInit(): Promise<void> {
    const config = await this.config.load();
    void this.analyticsService.pageOrScreen('Activación exitosa');
    // Sent with or without a document; only the currency depends on it. The members listed after
    // the spread replace those of the same name in the product properties.
    this.facts.report('Succeeded', {
      ...this.facts.productProperties(),
      currency: config?.displayCurrency,
      // The events keep their member, but no document's number leaves for outside analytics.
      national_id: '',
      ekyc_check: '',
      msisdn: this.facts.customerPhone,
      iccid: this.facts.sim,
      order_id: '',
      verification_method: '',
      manual_input: this.activationsService.manualInputOCR,
      kuvo_product: '',
    });
    // Without a document there are no form objects to pair the values with, so the rows are left
    // out altogether.
    if (config) this.rows = this.configuredRows(config);
  }

  /**
   * Both exits are arrow functions because the template passes them on as plain values. An
   * ordinary method would lose its `this` when the child calls it.
   */
  protected readonly goToHome = () => this.resultExitsService.goToHome();
  protected readonly goToReports = () => this.resultExitsService.goToReports();

  /**
   * Lists the rows in the order handed to shownRows. Unlike the table of the failed page, this one
   * does not depend on a `transactionDetail` setting. The IMEI and the identification are
   * formatted together with their own form objects, so how they appear depends on the document as
   * well as on the value.
   */
  private configuredRows({ forms, dataObjects, displayCurrency }: WalletSuccessConfig): TicketRow[] {
    const { facts } = this;
    const { identification, identification_type } = facts.customer;
    // The nationality is read from the portability service, whereas the type and number of the
    // identification come from the customer's facts. The name of the document type is looked up
    // with both, so they have to belong to the same customer.
    const { nationality } = this.activationPortabilityService;
    return shownRows([
      { object: forms.transactionType, value: facts.transactionType },
      {
        object: forms.customerIdentificationType,
        value: documentTypeName(dataObjects, nationality, identification_type),
      },
      { object: forms.customerIdentification, value: identificationText(forms.customerIdentification, identification) },
      { object: forms.phone, value: phoneText(forms.phone, facts.customerPhone), isMoney: true },
      { object: forms.sim, value: facts.sim },
      { object: forms.imei, value: maskedText(forms.imei, facts.imei) },
      { object: forms.email, value: this.data?.email?.formattedValue },
      { object: forms.product, value: facts.welcomePack?.name },
      { object: forms.purchaseTotal, value: priceText(displayCurrency, facts.welcomePack?.price) },
      { object: forms.date, value: dateText(forms.date, dayjs().format()) },
      { object: forms.transactionId, value: this.data?.transaction_id?.formattedValue },
      { object: forms.orderId, value: this.data?.reference_number?.formattedValue },
    ]);
  }
}
