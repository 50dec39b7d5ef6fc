import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationModalId } from '@core/constants/constants';
import { dayjs } from '@core/format/dates';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationsService } from '@journey/activations.service';
import { ResultExitsService } from '@journey/result-exits.service';
import { dateText, documentTypeName, identificationText, maskedText, phoneText } from '@journey/summary-texts';
import { priceText } from '@kit/result/amounts';
import { ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { JourneyFactsService } from '../order/journey-facts.service';
import { KuvoMoneyAccountFailedService, WalletFailedConfig } from './kuvo-money-account-failed.service';

/** No account was opened. The order waits beneath, untouched, for another try. */
@Component({
  selector: 'kv-failed',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="failed"
      [document]="config"
      [picture]="config.value?.forms?.error?.icon"
      [heading]="texts.heading"
      [message]="texts.message"
      [ownWords]="{ heading: 'No se pudo abrir la cuenta', message: errorMessage }"
      [rows]="rows"
      [buttons]="buttons"
      [home]="goToHome"
    />
  `,
})
export class KuvoMoneyAccountFailedPage implements OnInit {
  /** In place of the configured message. */
  @Input() errorMessage?: string;

  protected readonly config = new Loading(() => this.failedService.getConfig());
  protected rows: TicketRow[] = [];

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly failedService = inject(KuvoMoneyAccountFailedService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly modalsService = inject(ModalsService);
  private readonly resultExitsService = inject(ResultExitsService);

  async ngOnInit(): Promise<void> {
    const config = await this.config.load();
    // It shares its name with the screen of a success.
    void this.analyticsService.pageOrScreen('Activación exitosa');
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
    if (config?.forms.transactionDetail?.show) this.rows = this.configuredRows(config);
  }

  protected readonly goToHome = async () => {
    this.activationsService.reset();
    await this.resultExitsService.goToHome();
  };

  protected get texts() {
    const { error, errorMessage } = this.config.value?.forms ?? {};
    return {
      heading: error?.show_label ? error.label : undefined,
      message: errorMessage?.show_label ? this.errorMessage || errorMessage.label : undefined,
    };
  }

  protected get buttons(): ResultButton[] {
    const { retry, goToHome } = this.config.value?.actions ?? {};
    const tryAgain = () => this.modalsService.closeModal(ActivationModalId.failedMFS);
    return [
      { action: retry, label: 'INTENTA DE NUEVO', run: tryAgain },
      { action: goToHome, label: 'VOLVER A INICIO', run: this.goToHome },
    ];
  }

  private configuredRows({ forms, dataObjects, displayCurrency }: WalletFailedConfig): TicketRow[] {
    const facts = this.journeyFactsService;
    const { nationality, identification_type, identification } = facts.order.customer;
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
