/*
 * Shows the summary of a wallet account order, takes the wallet opt-in and sends the order on
 * confirmation. Opening the screen loads the configuration document, and the same load fills the
 * summary groups and the total, so the template has its rows when the document arrives. Confirming
 * completes the order through KuvoMoneyAccountConfirmationService, sends it through
 * StoreOrdersService and hands the outcome to KuvoMoneyAccountResultsService. The steps are
 * reported to analytics along the way through JourneyFactsService.
 */
import { Component, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { ActivationModalId } from '@core/constants/constants';
import { isAccepted } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { ActivationsService } from '@journey/activations.service';
import { StepScreen } from '@journey/step-screen';
import { SummaryStepComponent } from '@journey/summary-step.component';
import { priceText } from '@kit/result/amounts';
import { TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import { asksForTick } from '../order/confirmation/activation-detail.service';
import { OrderExtrasComponent } from '../order/confirmation/order-extras.component';
import { JourneyFactsService } from '../order/journey-facts.service';
import { CouponsService } from '../resources/coupons/coupons.service';
import {
  KuvoMoneyAccountConfirmationService,
  WalletConfirmationConfig,
} from './kuvo-money-account-confirmation.service';
import { KuvoMoneyAccountResultsService } from './kuvo-money-account-results.service';
import { SummaryGroup, walletSummary } from './wallet-summary';

/** The last step of a wallet account: the retailer reads everything to the customer and sends the order. */
@Component({
  selector: 'kv-confirmation',
  imports: [OrderExtrasComponent, SummaryStepComponent],
  template: `
    <kv-summary-step
      [document]="config"
      [cardTitle]="config.value?.forms?.titleCard"
      [rows]="groups[0]?.rows ?? []"
      [total]="total"
      [tick]="tick"
      [mustTick]="mustTick"
      [button]="button"
      [taps]="taps"
      [confirm]="confirm"
      (kvBack)="back()"
    >
      @if (config.value; as config) {
        @for (group of groups.slice(1); track group.title) {
          <section>
            <h2 class="subtitle-1-bold">{{ group.title }}</h2>
            <dl class="kv-ticket">
              @for (row of group.rows; track $index) {
                <div>
                  <dt>{{ row.label }}</dt>
                  <dd>{{ row.value }}</dd>
                </div>
              }
            </dl>
          </section>
        }
        <kv-order-extras [forms]="config.forms" [pack]="welcomePack" [(wantsWallet)]="kuvoMoney" (kvEdit)="edit()" />
      }
    </kv-summary-step>
  `,
  styles: `
    h2 {
      margin: 0 0 var(--kv-space-2);
    }
  `,
})
export class KuvoMoneyAccountConfirmationPage extends StepScreen implements OnInit {
  /**
   * The arrow puts off load() until ngOnInit asks for it, when the services injected further down
   * are in place.
   */
  protected readonly config = new Loading(() => this.load());
  /**
   * Injected on the spot because fields are set up in order and activationsService is still
   * undefined at this point. The pack is read once, when the screen is created.
   */
  protected readonly welcomePack = inject(ActivationsService).welcomePack;
  protected readonly confirm = () => this.generateOrder();
  /**
   * The first group fills the card's own rows; the template gives each later one a section with
   * its title.
   */
  protected groups: SummaryGroup[] = [];
  protected total?: TicketRow;
  /** The wallet opt-in. */
  protected kuvoMoney = false;

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly confirmationService = inject(KuvoMoneyAccountConfirmationService);
  private readonly couponsService = inject(CouponsService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly resultsService = inject(KuvoMoneyAccountResultsService);
  private readonly storeOrdersService = inject(StoreOrdersService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);

  ngOnInit(): void {
    // The screen does not wait for the PIN status. A failed request is swallowed here, or it would
    // surface as an unhandled rejection.
    void this.validatePinStatusService.getStatus().catch(() => undefined);
    void this.analyticsService.pageOrScreen('Confirmar transacción');
    void this.config.load();
  }

  /** What the retailer ticks before the order can go. */
  protected get tick(): FormObject | undefined {
    // A plan asks for the contract's tick, other products for the activation's. Before the
    // document is there it is undefined either way.
    const forms = this.config.value?.forms;
    return this.journeyFactsService.plan ? forms?.chkConfirmContract : forms?.chkConfirmActivation;
  }

  protected get mustTick(): boolean {
    return asksForTick(this.config.value?.forms);
  }

  /** Both do the same: no contract is signed here. */
  protected get button() {
    // The empty object covers the time before the document has loaded, when there is no button to
    // give.
    const { actions, signContract } = this.config.value ?? {};
    return signContract ? actions?.confirmSignContract : actions?.confirm;
  }

  /** The customer wants another pack. */
  protected async edit(): Promise<void> {
    this.journeyFactsService.report('Details Edit Clicked', {
      edit_field: 'product',
      ...this.reportedProduct(this.config.value),
    });
    // Goes back to the pack step by its modal id, after the click has been reported.
    await this.backTo(ActivationModalId.welcomePack);
  }

  /**
   * Returns the document last, after groups and total are set, so whoever waits for it finds them
   * filled. If getConfig fails, nothing below runs: no rows, and no 'Details Loaded' event.
   */
  private async load(): Promise<WalletConfirmationConfig> {
    const config = await this.confirmationService.getConfig();
    this.groups = walletSummary(config, this.journeyFactsService, this.activationsService.email);
    const price = priceText(config.displayCurrency, this.welcomePack?.price);
    // Takes the first row of the list, or undefined when shownRows gives none back; the summary
    // then has no total.
    [this.total] = shownRows([{ object: config.forms.productTotal, value: price, isMoney: true }]);
    this.journeyFactsService.report('Details Loaded', this.reportedProduct(config));
    const coupon = this.couponsService.getCurrentCouponsResponse();
    // Reported without waiting, so the coupon event does not hold up the summary.
    if (coupon) void this.couponsService.tracksSegmentCoupons('Exchange Coupon Confirmed', coupon);
    return config;
  }

  /**
   * Reports the attempt, completes the order, sends it and shows the outcome, in that order. The
   * event therefore counts tries, whatever the answer.
   */
  private async generateOrder(): Promise<void> {
    const config = this.config.value;
    // Currency, forms and parameter names all come from the document, so without it nothing is
    // reported or sent.
    if (!config) return;
    this.journeyFactsService.report('Attempted', {
      ...this.journeyFactsService.productProperties(),
      msisdn: '',
      iccid: this.journeyFactsService.sim,
      order_id: '',
      verification_method: 'dpi',
      currency: config.displayCurrency,
    });
    // The opt-in is read at this moment, so the last state of the box counts. The same value goes
    // on to the result screen.
    const order = this.confirmationService.completeOrder(config, this.kuvoMoney);
    const { headerXFunction } = this.activationPortabilityService;
    // The request is passed as a function, which leaves it to StoreOrdersService to start it, and
    // isAccepted goes along to judge the answer.
    const sent = await this.storeOrdersService.send(
      () => this.confirmationService.postOrder(order, headerXFunction),
      isAccepted,
    );
    await this.resultsService.show(sent, this.kuvoMoney);
  }

  /**
   * Takes an absent document too, as edit() may pass one: the currency is then undefined. The
   * blank national_id must stay after the spread, or the value from productProperties would win.
   */
  private reportedProduct(config: WalletConfirmationConfig | undefined) {
    return {
      ...this.journeyFactsService.productProperties(),
      // The events keep their member, but no document's number leaves for outside analytics.
      national_id: '',
      currency: config?.displayCurrency,
    };
  }
}
