import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { dayjs } from '@core/format/dates';
import { Loading } from '@core/loading';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { ResultExitsService } from '@journey/result-exits.service';
import { dateText, documentTypeName, identificationText, maskedText, phoneText } from '@journey/summary-texts';
import { priceText } from '@kit/result/amounts';
import { OwnWords, ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { JourneyFactsService } from '../order/journey-facts.service';
import { WalletAccountResult } from './kuvo-money-account-confirmation.service';
import { KuvoMoneyAccountSuccessService, WalletSuccessConfig } from './kuvo-money-account-success.service';

/** The customer has a wallet account. */
@Component({
  selector: 'kv-success',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="done"
      [document]="config"
      [picture]="config.value?.forms?.confirm?.icon"
      [heading]="config.value?.forms?.confirm"
      [message]="config.value?.forms?.confirmMessage"
      [ownWords]="ownWords"
      [rows]="rows"
      [buttons]="buttons"
      [home]="goToHome"
    />
  `,
})
export class KuvoMoneyAccountSuccessPage implements OnInit {
  @Input() data?: WalletAccountResult;
  /** The opt-in of the confirmation was ticked: the transactions are the way on then. */
  @Input() showKuvoMoney = false;

  protected readonly config = new Loading(() => this.successService.getConfig());
  protected rows: TicketRow[] = [];

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly resultExitsService = inject(ResultExitsService);
  private readonly successService = inject(KuvoMoneyAccountSuccessService);

  async ngOnInit(): Promise<void> {
    const config = await this.config.load();
    void this.analyticsService.pageOrScreen('Activación exitosa');
    this.journeyFactsService.report('Succeeded', {
      ...this.journeyFactsService.productProperties(),
      currency: config?.displayCurrency,
      // The events keep their member, but no document's number leaves for outside analytics.
      national_id: '',
      ekyc_check: '',
      msisdn: this.journeyFactsService.customerPhone,
      iccid: this.journeyFactsService.sim,
      order_id: '',
      verification_method: '',
      manual_input: this.activationsService.manualInputOCR,
      kuvo_product: '',
    });
    if (config) this.rows = this.configuredRows(config);
  }

  protected readonly goToHome = () => this.resultExitsService.goToHome();

  protected get ownWords(): OwnWords {
    const { customerPhone } = this.journeyFactsService;
    return { heading: 'Cuenta lista', rows: [{ label: 'Número', value: customerPhone, isMoney: true }] };
  }

  protected get buttons(): ResultButton[] {
    const { goToHome, report } = this.config.value?.actions ?? {};
    return [
      ...(this.showKuvoMoney ? [] : [{ action: goToHome, label: 'VOLVER A INICIO', run: this.goToHome }]),
      { action: report, label: 'VER MIS TRANSACCIONES', run: () => this.resultExitsService.goToReports() },
    ];
  }

  private configuredRows({ forms, dataObjects, displayCurrency }: WalletSuccessConfig): TicketRow[] {
    const facts = this.journeyFactsService;
    const { identification, identification_type } = facts.order.customer;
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
