/*
 * Shows that the SIM change went through, with the transaction's details and the ways out. The
 * answer to the order comes in as an input, while the rest is gathered from the prevalidation
 * form, the journey facts and the services of the activation. The configuration is loaded first,
 * then the success is reported and the rows are built. Heading, number and buttons also have texts
 * in the code, so they don't depend on the configuration being there.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { Loading } from '@core/loading';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { ResultExitsService } from '@journey/result-exits.service';
import { documentTypeName, identificationText, maskedText } from '@journey/summary-texts';
import { priceText } from '@kit/result/amounts';
import { OwnWords, ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { OtpService } from '../identity/otp/otp.service';
import { PrevalidationCustomerIdentityService } from '../identity/prevalidation/prevalidation-customer-identity.service';
import { JourneyFactsService } from '../order/journey-facts.service';
import { SimsOrderResult } from './sim-change-confirmation.service';
import { SimChangeSuccessConfig, SimChangeSuccessService } from './sim-change-success.service';

/** The number works on its new card. */
@Component({
  selector: 'kv-success',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="done"
      [document]="config"
      [picture]="config.value?.forms?.confirm"
      [heading]="config.value?.forms?.confirmMessage"
      [ownWords]="ownWords"
      [rows]="rows"
      [buttons]="buttons"
      [home]="goToHome"
    />
  `,
})
export class ChangeRecoverySimSuccessPage implements OnInit {
  /**
   * Optional: without it the transaction's id and date, and the reward in the event, are
   * undefined, and the page still works.
   */
  @Input() data?: SimsOrderResult;

  protected readonly config = new Loading(() => this.successService.getConfig());
  /**
   * Filled after the configuration has loaded; until then the list is empty.
   */
  protected rows: TicketRow[] = [];

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly otpService = inject(OtpService);
  private readonly resultExitsService = inject(ResultExitsService);
  private readonly successService = inject(SimChangeSuccessService);
  /**
   * Taken once, when the page is created: changes within this form are seen later, but a form put
   * in its place is not.
   */
  private readonly prevalidated = inject(PrevalidationCustomerIdentityService).dataPrevalidationCustomerIdentity
    .dataForm;

  /**
   * The event goes out whether or not the load gave a configuration, since the change has
   * succeeded either way. Only the rows depend on it.
   */
  async ngOnInit(): Promise<void> {
    const config = await this.config.load();
    void this.analyticsService.pageOrScreen('Activación exitosa');
    this.segmentTrackSucceeded();
    if (config) this.rows = this.configuredRows(config);
  }

  /**
   * An arrow in a field, as it is handed over twice, as the result's `home` and as a button's
   * `run`, and must keep its `this`.
   */
  protected readonly goToHome = () => this.resultExitsService.goToHome();

  /**
   * A heading and one row written in the code, available before any document. As a getter it takes
   * the number from the form at each read.
   */
  protected get ownWords(): OwnWords {
    const number = this.prevalidated.phone_number;
    return { heading: 'SIM cambiada', rows: [{ label: 'Número', value: number, isMoney: true }] };
  }

  /**
   * Both buttons exist from the start. Before the configuration is there, or if it has no actions,
   * `action` is undefined and the label and `run` are still given.
   */
  protected get buttons(): ResultButton[] {
    const { goToHome, report } = this.config.value?.actions ?? {};
    return [
      { action: goToHome, label: 'VOLVER A INICIO', run: this.goToHome },
      {
        action: report,
        label: 'VER MIS TRANSACCIONES',
        toReports: true,
        // Wrapped in an arrow so that the method is called on its service.
        run: () => this.resultExitsService.goToReports(),
      },
    ];
  }

  /**
   * Reports the success with the members that the journey's events share; what doesn't apply to a
   * SIM change is sent as empty text. The number falls back to the one used for the one-time code
   * when the form's is empty or missing, which `||` catches and `??` would not for an empty text.
   */
  private segmentTrackSucceeded(): void {
    this.journeyFactsService.report('Succeeded', {
      // The events keep their member, but no document's number leaves for outside analytics.
      national_id: '',
      msisdn: this.prevalidated.phone_number || this.otpService.phoneOtp,
      iccid: this.journeyFactsService.sim,
      manual_input: this.activationsService.manualInputOCR,
      kuvo_product: this.data?.kuvo_reward?.value,
      product_id: '',
      product_name: '',
      product_variant: '',
      product_price: '',
      currency: '',
      ekyc_check: '',
      order_id: '',
      verification_method: '',
    });
  }

  /**
   * Puts together facts from several places, so a change to one source may leave other rows as
   * they were. The phone number comes from the prevalidation form, the identification from the
   * customer, and the id and date of the transaction from the server's answer.
   */
  private configuredRows({ forms, dataObjects, couponCurrency }: SimChangeSuccessConfig): TicketRow[] {
    const facts = this.journeyFactsService;
    const { identification, identification_type } = facts.customer;
    // Here the nationality is the journey's own, not the customer's as on the confirmation and
    // failure pages.
    const { nationality } = this.activationPortabilityService;
    // The type given at prevalidation wins. If it is empty or missing the customer's is used, and
    // with neither the text is empty: '' and 'dpi' give 'dpi'.
    const type = String(this.prevalidated['identification_type'] || identification_type || '');
    // The date is the one the server formatted for the transaction, so it doesn't depend on the
    // device's clock. A missing coupon passes undefined for its id and amount.
    return shownRows([
      { object: forms.transactionType, value: facts.transactionType },
      { object: forms.transactionId, value: this.data?.transaction_id?.formattedValue },
      { object: forms.phone, value: maskedText(forms.phone, this.prevalidated.phone_number), isMoney: true },
      { object: forms.customerIdentificationType, value: documentTypeName(dataObjects, nationality, type) },
      { object: forms.customerIdentification, value: identificationText(forms.customerIdentification, identification) },
      { object: forms.sim, value: facts.sim },
      { object: forms.imei, value: maskedText(forms.imei, facts.imei) },
      { object: forms.couponId, value: facts.coupon?.id?.formattedValue },
      { object: forms.couponAmount, value: priceText(couponCurrency, facts.coupon?.amount?.formattedValue) },
      { object: forms.date, value: this.data?.transaction_date?.formattedValue },
    ]);
  }
}
