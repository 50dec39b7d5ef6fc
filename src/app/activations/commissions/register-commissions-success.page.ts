/*
 * Shows how a registered sale was judged, on top of the step that sent it. That step passes in the
 * backend's answer and what was registered. Initialization loads the texts, turns the answer into
 * `outcome`, and builds the ticket from that, in this order. The getters for picture and heading
 * read `config` and `outcome` afresh, so they change by themselves once both are there. If the
 * texts don't arrive, the page falls back on its own words. Both buttons end by closing this modal
 * and then the step beneath it.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { ActivationModalId } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { CouponResponse } from '@journey/journey-record';
import { maskedText } from '@journey/summary-texts';
import { priceText } from '@kit/result/amounts';
import { OwnWords, ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { JourneyFactsService } from '../order/journey-facts.service';
import { ManualRegistrationResult } from './register-commissions-detail.service';
import { RegisterCommissionsSuccessService } from './register-commissions-success.service';
import { couponProperties } from './registration-events';
import { RegistrationOutcome, registrationOutcome } from './registration-outcome';

/** The registration was taken. The backend judges its reward and its coupon, each by itself. */
@Component({
  selector: 'kv-register-commissions-success',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="done"
      [document]="config"
      [picture]="picture"
      [heading]="heading"
      [ownWords]="ownWords"
      [rows]="rows"
      [buttons]="buttons"
      [home]="onClickGoToHome"
    />
  `,
})
export class RegisterCommissionsSuccessPage implements OnInit {
  /**
   * Undefined when the answer carried no data. The outcome is then empty, and the page says no
   * more than that the sale was registered.
   */
  @Input() data?: ManualRegistrationResult;
  /** What was registered. */
  @Input() validateKuvoReward = false;
  @Input() validateCoupons = false;

  protected readonly config = new Loading(() => this.successService.getRegisterCommissionsSuccessConfig());
  /**
   * Empty until the texts arrive, and also afterwards when a registered part has a status that the
   * document doesn't know.
   */
  protected outcome: RegistrationOutcome = {};
  protected rows: TicketRow[] = [];

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly modalsService = inject(ModalsService);
  private readonly successService = inject(RegisterCommissionsSuccessService);
  private readonly utilsService = inject(UtilsService);

  async ngOnInit(): Promise<void> {
    const config = await this.config.load();
    // Without texts there is neither a verdict nor a ticket, and the `Succeeded` event isn't
    // reported.
    if (!config) return;
    const { coupon } = this.journeyFactsService;
    // Asks `couponIn` and not `validateCoupons` alone. A coupon that this document hides would
    // otherwise need a known verdict too, and lacking one would empty the reward's outcome as
    // well.
    this.outcome = registrationOutcome(this.data, config.dataObject, {
      reward: this.validateKuvoReward,
      coupon: !!this.couponIn(config),
    });
    // Must follow `outcome`, from which the ticket takes the reward's text and the coupon's
    // refusal.
    this.rows = this.ticket(config);
    // `kuvo_product` has three states: undefined when no reward was registered, true for the
    // status `Success`, and false for any other or absent status.
    this.journeyFactsService.report('Succeeded', {
      imei: this.journeyFactsService.imei,
      kuvo_product: this.validateKuvoReward
        ? this.data?.kuvo_reward?.attributes?.status?.value === 'Success'
        : undefined,
      ...couponProperties(coupon),
    });
  }

  /** The screen from which the registration began lies beneath all steps. Those that nobody sees go first. */
  protected readonly onClickGoToHome = async () => {
    const steps = this.activationPortabilityService.currentComponentsInFlow.map(({ modal_name }) => modal_name);
    // Drops steps without a modal name, and holds back the detail step, which still lies visibly
    // beneath this result. It is closed last, by `onClickNewRegistration`.
    const unseen = steps.filter((id) => id && id !== ActivationModalId.registerCommissionsDetail);
    await Promise.all(unseen.map((id) => this.modalsService.closeModal(id)));
    await this.onClickNewRegistration();
  };

  /** One after another: each that closes shows the one beneath. */
  protected readonly onClickNewRegistration = async () => {
    // The awaits keep the order: the result goes first, then the detail step.
    await this.modalsService.closeModal(ActivationModalId.registerCommissionsSuccess);
    await this.modalsService.closeModal(ActivationModalId.registerCommissionsDetail);
  };

  /** A tick would say more than the backend did. */
  protected get picture(): string | false | undefined {
    // Undefined while there are no texts, false when the document hides the icon or the outcome
    // has none, and otherwise the outcome's icon. The `|| false` keeps a missing icon apart from
    // texts that haven't loaded.
    const forms = this.config.value?.forms;
    return forms && ((forms['icon']?.show && this.outcome.icon) || false);
  }

  protected get heading(): string | undefined {
    const { message } = this.outcome;
    // No message means no known verdict, so the page's own heading stands in, though not before
    // the texts have loaded. A message that the document hides gives no heading at all.
    if (!message) return this.config.value && this.ownWords.heading;
    return this.config.value?.forms['message']?.show ? message : undefined;
  }

  protected get ownWords(): OwnWords {
    const rows = [
      { label: 'IMEI', value: this.journeyFactsService.imei },
      { label: 'Transacción', value: this.data?.transaction_id?.formattedValue },
    ];
    return { heading: 'Venta registrada', rows };
  }

  protected get buttons(): ResultButton[] {
    // The fallback to an empty object lets the buttons exist before the texts do, or without them:
    // `action` is then undefined, while `label` and `run` remain.
    const { home, new_registration } = this.config.value?.actions ?? {};
    return [
      { action: home, label: 'VOLVER A COMISIONES', run: this.onClickGoToHome },
      { action: new_registration, label: 'REGISTRAR OTRA VENTA', run: this.onClickNewRegistration },
    ];
  }

  /** One that wasn't registered, or that the document leaves out, has no verdict and no place on the ticket. */
  private couponIn({ forms }: MappedModule): CouponResponse | undefined {
    return this.validateCoupons && forms['coupon_id']?.show ? this.journeyFactsService.coupon : undefined;
  }

  private ticket(config: MappedModule): TicketRow[] {
    const { forms } = config;
    const { imei, transactionType } = this.journeyFactsService;
    const coupon = this.couponIn(config);
    // `refused` is set just for a coupon judged as failed. Its number and amount are then blanked,
    // and the `coupon` row carries the error instead. For a redeemed coupon it is undefined, so
    // number and amount show and the error has no value.
    const { reward, coupon: refused } = this.outcome;
    const currency = this.utilsService.findCharacteristics(forms['coupon_amount'], 'display_currency');
    const amount = priceText(currency, coupon?.amount?.formattedValue);
    return shownRows([
      { object: forms['transaction_type'], value: transactionType },
      { object: forms['imei'], value: maskedText(forms['imei'], imei) },
      { object: forms['transaction_date'], value: this.data?.transaction_date?.formattedValue },
      { object: forms['transaction_id'], value: this.data?.transaction_id?.formattedValue },
      { object: forms['coupon_id'], value: refused ? '' : coupon?.id?.formattedValue },
      { object: forms['coupon_amount'], value: refused ? '' : amount },
      { object: forms['coupon'], value: refused?.error, isRefused: true },
      { object: forms['kuvo_reward'], value: reward?.text, isRefused: !reward?.isGranted },
    ]);
  }
}
