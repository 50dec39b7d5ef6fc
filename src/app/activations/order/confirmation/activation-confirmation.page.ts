/*
 * Shows the retailer a summary of the activation and sends the order. Loading the document fills
 * the rows and the total from the facts of the journey, and they are filled once more when the
 * postpaid offer has settled. Confirming takes one of two ways: a new order is completed and
 * posted, or a portability order that was reported earlier is corrected and posted again. Both
 * hand their post as a callback to the outcome service. Until the document is there, the getters
 * have to cope with an undefined config.
 */
import { Component, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { ActivationModalId } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { ActivationsService } from '@journey/activations.service';
import { OrderManagerService } from '@journey/order-manager.service';
import { StepScreen } from '@journey/step-screen';
import { SummaryStepComponent } from '@journey/summary-step.component';
import { TicketRow } from '@kit/result/result.component';
import { priceText } from '@kit/result/amounts';
import { shownRows } from '@kit/result/summary-rows';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import { PortabilityService } from '../../portability/portability.service';
import { CouponsService } from '../../resources/coupons/coupons.service';
import { PostpaidOfferService } from '../../resources/postpaid-offer/postpaid-offer.service';
import { JourneyFactsService } from '../journey-facts.service';
import { ActivationResultsService } from '../result/activation-results.service';
import { ActivationDetailConfig, ActivationDetailService, asksForTick } from './activation-detail.service';
import { confirmationRows } from './confirmation-rows';
import { OrderOutcomeService } from './order-outcome.service';
import { OrderExtrasComponent } from './order-extras.component';

/** The last step of an activation: the retailer checks everything with the customer and sends the order. */
@Component({
  selector: 'kv-confirmation',
  imports: [OrderExtrasComponent, SummaryStepComponent],
  templateUrl: './activation-confirmation.page.html',
})
export class ActivationConfirmationPage extends StepScreen implements OnInit {
  protected readonly config = new Loading(() => this.load());
  protected readonly welcomePack = inject(ActivationsService).welcomePack;
  protected rows: TicketRow[] = [];
  /** What the customer pays now, or else each month; a promotion's price counts. */
  protected total?: TicketRow;
  /**
   * An arrow function in a field, so that this remains the page when the function is handed on as
   * a value.
   */
  protected readonly confirm = () => this.sendOrder();
  /** The customer also wants a wallet account. */
  protected kuvoMoney = false;

  private readonly activationResultsService = inject(ActivationResultsService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly couponsService = inject(CouponsService);
  private readonly detailService = inject(ActivationDetailService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly orderOutcomeService = inject(OrderOutcomeService);
  private readonly orderManagerService = inject(OrderManagerService);
  private readonly portabilityService = inject(PortabilityService);
  private readonly postpaidOfferService = inject(PostpaidOfferService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);

  ngOnInit(): void {
    // Nobody waits for the status, and a failure is swallowed so that it neither disturbs the page
    // nor ends as an unhandled rejection.
    void this.validatePinStatusService.getStatus().catch(() => undefined);
    void this.analyticsService.pageOrScreen('Confirmar transacción');
    void this.config.load();
  }

  protected get hasPlan(): boolean {
    return !!this.journeyFactsService.plan?.name;
  }

  /**
   * False while the document is loading, because asksForTick takes undefined as a document without
   * ticks.
   */
  protected get mustTick(): boolean {
    return asksForTick(this.config.value?.forms);
  }

  /** What the retailer ticks before the order can go. */
  protected get tick(): FormObject | undefined {
    // A journey with a plan confirms the contract, any other the activation. This chooses only
    // which tick is shown; mustTick looks at both.
    const forms = this.config.value?.forms;
    return this.hasPlan ? forms?.chkConfirmContract : forms?.chkConfirmActivation;
  }

  /**
   * A document that asks for a signature replaces the button's action. Before the load both are
   * undefined.
   */
  protected get button() {
    const { actions, signContract } = this.config.value ?? {};
    return signContract ? actions?.confirmSignContract : actions?.confirm;
  }

  /** The customer wants another pack. */
  protected async edit(): Promise<void> {
    this.journeyFactsService.report('Details Edit Clicked', {
      edit_field: 'product',
      ...this.reportedProduct(this.config.value),
    });
    // Comes after the report, which still describes the pack that the customer is about to give
    // up.
    await this.backTo(ActivationModalId.welcomePack);
  }

  /**
   * The config is passed on as an argument throughout, because this.config has no value from this
   * load until the promise returned here has resolved.
   */
  private async load(): Promise<ActivationDetailConfig> {
    const config = await this.detailService.getConfig();
    this.fillRows(config);
    // The plan's activation fee may still be on its way.
    void this.postpaidOfferService.scored.then(() => this.fillRows(config));
    this.journeyFactsService.report('Details Loaded', this.reportedProduct(config));
    const coupon = this.couponsService.getCurrentCouponsResponse();
    if (coupon) void this.couponsService.tracksSegmentCoupons('Exchange Coupon Confirmed', coupon);
    return config;
  }

  /**
   * Runs twice per load, so it builds both fields anew from the facts instead of adding to them. A
   * second run therefore brings the fee without doubling a row.
   */
  private fillRows(config: ActivationDetailConfig): void {
    const rows = confirmationRows(config, this.journeyFactsService, this.activationsService.email);
    // The pack's price comes first; without it the last money row is the total. With a plan at
    // C$450.00 and a promotion at C$300.00 the promotion comes last, so the total is C$300.00 and
    // the C$450.00 stays among the rows.
    this.total = this.packTotal(config) ?? rows.filter(({ isMoney }) => isMoney).at(-1);
    // Compares objects, not texts, so just the row that became the total is taken out. A pack's
    // total was never among the rows and removes nothing.
    this.rows = rows.filter((row) => row !== this.total);
  }

  /**
   * Borrows the row rules of shownRows for a single entry. When the entry is left out, index 0 is
   * undefined and fillRows turns to the money rows.
   */
  private packTotal({ forms, displayCurrency }: ActivationDetailConfig): TicketRow | undefined {
    const value = priceText(displayCurrency, this.welcomePack?.price);
    return shownRows([{ object: forms.productTotal, value, isMoney: true }])[0];
  }

  private sendOrder(): Promise<void> {
    // The document decides about the retry, not the state of the journey. A missing entry means a
    // new order.
    const isRetry = this.config.value?.forms.retryPortability?.show;
    return isRetry ? this.retryProtabilityOrder() : this.generateOrder();
  }

  private async generateOrder(): Promise<void> {
    const config = this.config.value;
    if (!config) return;
    const { headerXFunction, endPoint } = this.activationPortabilityService;
    // Goes out before the post, so an order that the backend then refuses has been reported as an
    // attempt as well.
    this.journeyFactsService.report('Attempted', {
      ...this.journeyFactsService.productProperties(),
      msisdn: '',
      iccid: this.journeyFactsService.sim,
      order_id: '',
      verification_method: 'dpi',
      currency: config.displayCurrency,
    });
    // Built once and outside the callback, so the order that is posted and the order that the
    // outcome service receives are the same object.
    const order = this.detailService.completeOrder(config, this.kuvoMoney);
    await this.orderOutcomeService.send(() => this.detailService.postOrder(order, headerXFunction, endPoint), {
      order,
      signContract: config.signContract,
      showKuvoMoney: this.kuvoMoney,
    });
  }

  /** A reported order goes again, with what the retailer has corrected in each of its steps. */
  private async retryProtabilityOrder(): Promise<void> {
    void this.analyticsService.track('Portin Request', this.analyticsService.currentPropertiesActivation());
    const item = this.portabilityService.itemRetryPortability;
    // Without a remembered order there is nothing to send again, so the failed result is shown
    // straight away.
    if (!item) return this.activationResultsService.showFailed({});
    const information = this.orderManagerService.informationPortabilityOrderMapper(this.journeyFactsService.order);
    const { flowTrack } = item.orderData;
    // Each step receives the same corrected information. The steps, the track and the order data
    // are copied level by level, so the remembered item keeps its old content and another retry
    // starts from it again.
    const steps = flowTrack.steps.map((step) => ({ ...step, information }));
    const orderData = { ...item.orderData, flowTrack: { ...flowTrack, steps } };
    await this.orderOutcomeService.send(() => this.portabilityService.postOrder({ ...item, orderData }));
  }

  /**
   * The config is optional because edit passes the current value, which may be undefined; only the
   * currency is then missing.
   */
  private reportedProduct(config: ActivationDetailConfig | undefined) {
    return {
      ...this.journeyFactsService.productProperties(),
      national_id: this.journeyFactsService.order.customer.identification,
      currency: config?.displayCurrency,
    };
  }
}
