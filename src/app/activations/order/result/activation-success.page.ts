/*
 * Shows the customer's activated line with its details and leads on to the home screen, the
 * reports or the wallet form. On init the configuration is loaded, the success is reported, the
 * rows are built and a possible extra toast is started, in that order. Heading and buttons are
 * getters over the loaded configuration, so they follow it once it arrives.
 * ActivationResultsService resets the order when this screen is dismissed, so no exit here does so
 * itself.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { ActivationModalId } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ScreenTaps } from '@core/modals/screen-taps';
import { ActivationOrderResult, activatedNumber, resultParameter } from '@journey/activation-order';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { maskedText } from '@journey/summary-texts';
import { OwnWords, ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { priceText } from '@kit/result/amounts';
import { shownRows } from '@kit/result/summary-rows';
import { JourneyFactsService } from '../journey-facts.service';
import { ActivationSuccessConfig, ActivationSuccessService } from './activation-success.service';
import { ArrivalToastService } from './arrival-toast.service';
import { ResultExitsService } from '@journey/result-exits.service';
import { ResultTexts } from './result-texts';

@Component({
  selector: 'kv-success',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="done"
      [document]="config"
      [picture]="config.value?.forms?.confirm"
      [heading]="heading"
      [ownWords]="ownWords"
      [rows]="rows"
      [buttons]="buttons"
      [home]="goToHome"
    />
  `,
})
export class ActivationSuccessPage implements OnInit {
  /**
   * May be missing, as the service that opens this screen takes it as optional; the reads of it
   * here allow for undefined.
   */
  @Input() data?: ActivationOrderResult;
  /** The customer also wants a wallet account. */
  @Input() showKuvoMoney = false;

  /**
   * `successService` is initialised further down, so it may only be touched inside the arrow, when
   * the load runs.
   */
  protected readonly config = new Loading(() => this.successService.getConfig());
  protected rows: TicketRow[] = [];

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly arrivalToastService = inject(ArrivalToastService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly modalsService = inject(ModalsService);
  private readonly opening = new ScreenTaps();
  private readonly resultExitsService = inject(ResultExitsService);
  private readonly successService = inject(ActivationSuccessService);

  async ngOnInit(): Promise<void> {
    void this.analyticsService.pageOrScreen('Activación exitosa');
    const config = await this.config.load();
    // Sent whether or not the configuration arrived, so a success is counted even without a
    // currency. It must stay above the early return below.
    this.journeyFactsService.report('Succeeded', {
      ...this.journeyFactsService.resultProperties(this.data, config?.displayCurrency),
      kuvo_product: resultParameter(this.data, 'kuvoReward')?.value,
    });
    // Without a configuration there are no form objects to build rows from and no toasts to choose
    // among.
    if (!config) return;
    this.rows = this.configuredRows(config);
    const toasts = config.dataObjects?.handle_show_toast_on_init;
    // Not awaited: the toast comes beside the result and must not hold up the end of the init.
    void this.arrivalToastService.showToastOnInit(config.forms.showToastOnInit, toasts, this.data);
  }

  /**
   * An arrow property because it is handed over as a bare value twice, to the template's `home`
   * and to a button's `run`, and would lose `this` as a method.
   */
  protected readonly goToHome = () => this.resultExitsService.goToHome();

  /**
   * The pre-to-postpaid message wins only when it is marked as shown; otherwise the general one is
   * used. Before the configuration has loaded, both are undefined and so is the heading.
   */
  protected get heading(): FormObject | undefined {
    const { confirmMessage, confirmMessagePrePost } = this.config.value?.forms ?? {};
    return confirmMessagePrePost?.show ? confirmMessagePrePost : confirmMessage;
  }

  /**
   * Needs no configuration: the heading is fixed, and the number comes straight from the order's
   * result.
   */
  protected get ownWords(): OwnWords {
    const number = activatedNumber(this.data)?.value;
    return { heading: 'Activación exitosa', rows: [{ label: 'Número', value: number, isMoney: true }] };
  }

  /**
   * The first place holds either the wallet or the way home, never both; with the wallet offered,
   * home is still passed to the result component through `home`. Reports keeps the second place
   * either way. The wallet button has no `action`, so its configured label is read here, and `||`
   * makes an empty label fall back to the fixed one too.
   */
  protected get buttons(): ResultButton[] {
    const { goToHome, kuvoMoney, report } = this.config.value?.actions ?? {};
    const openWallet = {
      label: kuvoMoney?.label || 'ABRIR CUENTA KUVO MONEY',
      returnsHere: true,
      // This screen stays open beneath the form. Dismissing it first would reset the order that
      // the form still needs.
      run: () => this.goToKuvoMoney(),
    };
    return [
      this.showKuvoMoney ? openWallet : { action: goToHome, label: 'VOLVER A INICIO', run: this.goToHome },
      {
        action: report,
        label: 'VER MIS TRANSACCIONES',
        toReports: true,
        run: () => this.resultExitsService.goToReports(),
      },
    ];
  }

  /** Opens over this screen, whose order it goes on with. */
  private async goToKuvoMoney(): Promise<void> {
    void this.analyticsService.track('Link Clicked', {
      ...this.analyticsService.currentPropertiesActivation(),
      flag: 'ACTIVAR KUVO MONEY',
    });
    await this.opening.run(() =>
      this.modalsService.open({
        id: ActivationModalId.kuvoMoneyForm,
        // Imported on the tap, so the form's code is not a static dependency of this screen.
        load: () => import('../../wallet-account/kuvo-money-form.page').then((m) => m.KuvoMoneyFormPage),
        componentProps: { data: this.data, msisdn: activatedNumber(this.data)?.formattedValue },
      }),
    );
  }

  /**
   * Joins three sources: the configured form objects, the facts gathered during the journey and
   * the result of the order. The SIM falls back to the result's 'icc' when the journey has none or
   * an empty one. The coupon amount uses its own currency, while the other prices share the
   * display currency. The promotion row brings its form object from the facts and not from the
   * configuration, so it has no entry in the view.
   */
  private configuredRows(config: ActivationSuccessConfig): TicketRow[] {
    const { forms, dataObjects, displayCurrency, couponCurrency } = config;
    const facts = this.journeyFactsService;
    const texts = new ResultTexts(this.data, dataObjects, this.activationPortabilityService.nationality);
    return shownRows([
      { object: forms.phone, value: texts.phone(forms.phone), isMoney: true },
      { object: forms.phoneNumberPortability, value: maskedText(forms.phoneNumberPortability, facts.portedNumber) },
      { object: forms.transactionType, value: facts.transactionType },
      { object: forms.customerIdentificationType, value: texts.documentType() },
      { object: forms.customerIdentification, value: texts.identification(forms.customerIdentification) },
      { object: forms.sim, value: facts.sim || resultParameter(this.data, 'icc')?.formattedValue },
      { object: forms.imei, value: maskedText(forms.imei, facts.imei) },
      { object: forms.couponId, value: facts.coupon?.id?.formattedValue },
      { object: forms.couponAmount, value: priceText(couponCurrency, facts.coupon?.amount?.formattedValue) },
      { object: forms.email, value: texts.customer('email') },
      { object: forms.product, value: facts.welcomePack?.name },
      { object: forms.purchaseTotal, value: priceText(displayCurrency, facts.welcomePack?.price) },
      { object: forms.date, value: texts.date },
      { object: forms.transactionId, value: texts.transactionId },
      { object: forms.orderId, value: texts.orderId },
      { object: forms.billingAccount, value: texts.billingAccount(forms.billingAccount) },
      { object: forms.planPospaid, value: facts.plan?.name?.value },
      { object: forms.pospaidPrice, value: priceText(displayCurrency, facts.plan?.price?.formattedValue) },
      { object: facts.planPromotion?.object, value: priceText(displayCurrency, facts.planPromotion?.price) },
    ]);
  }
}
