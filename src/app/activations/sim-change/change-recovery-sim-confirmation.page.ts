/*
 * Shows the collected facts of a SIM change for a last check and sends the order once confirmed.
 * Loading fetches the configuration, builds the rows from it and from the shared journey facts,
 * and reports that the details were shown. Confirming creates the order, reports the attempt,
 * posts through the store's order service and hands the outcome to the results service. The page
 * itself doesn't decide between success and failure.
 */
import { Component, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { isAccepted } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { StepScreen } from '@journey/step-screen';
import { SummaryStepComponent } from '@journey/summary-step.component';
import { documentTypeName, identificationText, maskedText, nationalityName } from '@journey/summary-texts';
import { TicketRow } from '@kit/result/result.component';
import { priceText } from '@kit/result/amounts';
import { shownRows } from '@kit/result/summary-rows';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import { JourneyFactsService } from '../order/journey-facts.service';
import { SimChangeConfirmationConfig, SimChangeConfirmationService } from './sim-change-confirmation.service';
import { SimChangeResultsService } from './sim-change-results.service';

/**
 * A SIM change sells no product, yet its events keep these members, with empty texts.
 */
const noProduct = { product_id: '', product_name: '', product_variant: '', product_price: '', currency: '' };

/** The last step of a SIM change: from here on the old card no longer works. */
@Component({
  selector: 'kv-confirmation',
  imports: [SummaryStepComponent],
  template: `
    @let forms = config.value?.forms;
    <kv-summary-step
      [document]="config"
      [cardTitle]="forms?.titleCard"
      [rows]="rows"
      [tick]="forms?.chkConfirm"
      [button]="config.value?.actions?.confirm"
      [taps]="taps"
      [confirm]="confirmClick"
      (kvBack)="back()"
    />
  `,
})
export class ChangeRecoverySimConfirmationPage extends StepScreen implements OnInit {
  /**
   * Also the gate for confirming: until its value is there, confirmClick does nothing.
   */
  protected readonly config = new Loading(() => this.load());
  protected rows: TicketRow[] = [];

  private readonly analyticsService = inject(AnalyticsService);
  private readonly confirmationService = inject(SimChangeConfirmationService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly simChangeResultsService = inject(SimChangeResultsService);
  private readonly storeOrdersService = inject(StoreOrdersService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);

  ngOnInit(): void {
    // Its failure is swallowed, so it can't keep the configuration from loading.
    void this.validatePinStatusService.getStatus().catch(() => undefined);
    void this.analyticsService.pageOrScreen('Confirmar transacción');
    void this.config.load();
  }

  /**
   * An arrow held in a field, because the template passes it on as a value and it must keep its
   * `this`.
   */
  protected readonly confirmClick = async () => {
    const { headerXFunction } = this.activationPortabilityService;
    const config = this.config.value;
    // The order is built from the configuration, so without one there is nothing to send.
    if (!config) return;
    // Built before the attempt is reported: if building throws, no attempt is counted and nothing
    // is sent.
    const order = this.confirmationService.createOrder(config);
    // Goes out before the answer is known, hence the empty order id.
    this.journeyFactsService.report('Attempted', {
      ...noProduct,
      msisdn: this.journeyFactsService.prevalidatedNumber,
      iccid: this.journeyFactsService.sim,
      verification_method: 'dpi',
      order_id: '',
    });
    // The post is handed over as a function, not as a running request, so the orders service
    // decides when it starts. isAccepted goes along as the test for the answer.
    const sent = await this.storeOrdersService.send(
      () => this.confirmationService.postSimsOrder(order, headerXFunction),
      isAccepted,
    );
    // Awaited, so the promise given to the button stays open until the result has been handled.
    await this.simChangeResultsService.show(sent);
  };

  /**
   * The rows are set before the configuration is returned, so they are ready once the template
   * sees its value. If the document can't be read, no rows are built and nothing is reported.
   */
  private async load(): Promise<SimChangeConfirmationConfig> {
    const config = await this.confirmationService.getConfig();
    this.rows = this.summary(config);
    this.journeyFactsService.report('Details Loaded', noProduct);
    return config;
  }

  /**
   * Pairs each configured text with its fact, in the order of display, and leaves it to shownRows
   * to make the rows. The nationality and document type are codes, turned into names with the help
   * of the configuration's data objects.
   */
  private summary({ forms, dataObjects, couponCurrency }: SimChangeConfirmationConfig): TicketRow[] {
    const facts = this.journeyFactsService;
    // The coupon is optional: without one, its id and amount are passed on as undefined.
    const { coupon, customer } = facts;
    const { nationality, identification_type } = customer;
    // Joins the parts that are there, so a missing second name leaves no stray blank: 'Ana' and
    // undefined give 'Ana'.
    const name = (...parts: (string | undefined)[]) => parts.filter(Boolean).join(' ');
    return shownRows([
      { object: forms.transactionType, value: facts.transactionType },
      { object: forms.phoneNumber, value: maskedText(forms.phoneNumber, facts.prevalidatedNumber) },
      { object: forms.customerNationality, value: nationalityName(dataObjects, nationality) },
      {
        object: forms.customerIdentificationType,
        value: documentTypeName(dataObjects, nationality, identification_type),
      },
      {
        object: forms.customerIdentification,
        value: identificationText(forms.customerIdentification, customer.identification),
      },
      { object: forms.customerName, value: name(customer.first_name, customer.second_name) },
      { object: forms.customerSurname, value: name(customer.surname, customer.second_surname) },
      { object: forms.customerDob, value: facts.customerDate(forms.customerDob, 'dob') },
      { object: forms.sim, value: facts.sim },
      { object: forms.imei, value: maskedText(forms.imei, facts.imei) },
      { object: forms.couponId, value: coupon?.id?.formattedValue },
      { object: forms.couponAmount, value: priceText(couponCurrency, coupon?.amount?.formattedValue) },
    ]);
  }
}
