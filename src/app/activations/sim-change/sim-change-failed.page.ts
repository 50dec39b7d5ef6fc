import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationModalId } from '@core/constants/constants';
import { dayjs } from '@core/format/dates';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationsService } from '@journey/activations.service';
import { ResultExitsService } from '@journey/result-exits.service';
import { dateText, documentTypeName, identificationText, maskedText } from '@journey/summary-texts';
import { ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { JourneyFactsService } from '../order/journey-facts.service';
import { SimChangeFailedConfig, SimChangeFailedService } from './sim-change-failed.service';

/** The old card still works. The order waits beneath, untouched, for another try. */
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
      [ownWords]="{ heading: 'No se pudo cambiar la SIM', message: errorMessage }"
      [rows]="rows"
      [buttons]="buttons"
      [home]="goToHome"
    />
  `,
})
export class ChangeRecoverySimFailedPage implements OnInit {
  /** In place of the configured message. */
  @Input() errorMessage?: string;
  /** The failure as it came, for analytics. */
  @Input() errorJSON?: unknown;

  protected readonly config = new Loading(() => this.failedService.getConfig());
  protected rows: TicketRow[] = [];

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly failedService = inject(SimChangeFailedService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly modalsService = inject(ModalsService);
  private readonly resultExitsService = inject(ResultExitsService);

  async ngOnInit(): Promise<void> {
    void this.analyticsService.pageOrScreen('Activación fallida');
    const { sim, welcomePack } = this.journeyFactsService;
    const answer = (this.errorJSON as { error?: { response?: unknown } } | undefined)?.error?.response;
    this.journeyFactsService.report('Failed', {
      product_id: welcomePack?.id,
      product_name: welcomePack?.name,
      product_price: welcomePack?.price,
      error_type: 'http',
      raw_response: answer ?? (this.errorJSON && JSON.stringify(this.errorJSON)),
      // The events keep their member, but no document's number leaves for outside analytics.
      national_id: '',
      iccid: sim,
      error_message: this.errorMessage,
      manual_input: this.activationsService.manualInputOCR,
      product_variant: '',
      currency: '',
      error_id: '',
    });
    const config = await this.config.load();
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
    const tryAgain = () => this.modalsService.closeModal(ActivationModalId.changeRecoverySimFailed);
    return [
      { action: retry, label: 'INTENTA DE NUEVO', run: tryAgain },
      { action: goToHome, label: 'VOLVER A INICIO', run: this.goToHome },
    ];
  }

  private configuredRows({ forms, dataObjects }: SimChangeFailedConfig): TicketRow[] {
    const facts = this.journeyFactsService;
    const { nationality, identification_type, identification } = facts.customer;
    return shownRows([
      { object: forms.transactionType, value: facts.transactionType },
      { object: forms.phoneNumber, value: maskedText(forms.phoneNumber, facts.prevalidatedNumber) },
      { object: forms.sim, value: facts.sim },
      {
        object: forms.customerIdentificationType,
        value: documentTypeName(dataObjects, nationality, identification_type),
      },
      { object: forms.customerIdentification, value: identificationText(forms.customerIdentification, identification) },
      { object: forms.date, value: dateText(forms.date, dayjs().format()) },
    ]);
  }
}
