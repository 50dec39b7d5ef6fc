import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationModalId } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { ResultExitsService } from '@journey/result-exits.service';
import { identificationText } from '@journey/summary-texts';
import { ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { TechnicalSupportService } from './technical-support.service';

/** The device was not taken in. The order waits beneath, untouched, for another try. */
@Component({
  selector: 'kv-technical-support-failed',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="failed"
      [document]="config"
      [picture]="config.value?.forms?.error?.icon"
      [heading]="texts.heading"
      [message]="texts.message"
      [ownWords]="{ heading: 'No se registró la orden de servicio', message: errorMessage }"
      [rows]="rows"
      [buttons]="buttons"
      [home]="goToHome"
    />
  `,
})
export class TechnicalSupportFailedPage implements OnInit {
  /** The server's, in place of the configured one. */
  @Input() errorMessage?: string;

  protected readonly config = new Loading(() => this.technicalSupportService.getFaliedConfig());

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly modalsService = inject(ModalsService);
  private readonly resultExitsService = inject(ResultExitsService);
  private readonly technicalSupportService = inject(TechnicalSupportService);

  ngOnInit(): void {
    void this.analyticsService.pageOrScreen('Technical Support Failed Page');
    void this.analyticsService.track('Service Request Failed', {
      ...this.analyticsService.currentPropertiesActivation(),
      error_id: '',
      error_message: this.errorMessage,
      error_type: 'http',
    });
    void this.config.load();
  }

  protected readonly goToHome = async () => {
    this.activationsService.reset();
    this.technicalSupportService.reset();
    await this.resultExitsService.goToHome();
  };

  protected get texts() {
    const { error, errorMessage } = this.config.value?.forms ?? {};
    return {
      heading: error?.show_label ? error.label : undefined,
      message: errorMessage?.show_label ? this.errorMessage || errorMessage.label : undefined,
    };
  }

  protected get rows(): TicketRow[] {
    const { transactionType, customerIdentification } = this.config.value?.forms ?? {};
    const { identification } = this.technicalSupportService.dataConfirmOrder.customer;
    return shownRows([
      { object: transactionType, value: this.activationPortabilityService.transactionType },
      { object: customerIdentification, value: identificationText(customerIdentification, identification) },
    ]);
  }

  protected get buttons(): ResultButton[] {
    const { retry, goToHome } = this.config.value?.actions ?? {};
    const tryAgain = () => this.modalsService.closeModal(ActivationModalId.technicalSupportFailed);
    return [
      { action: retry, label: 'INTENTA DE NUEVO', run: tryAgain },
      { action: goToHome, label: 'VOLVER A INICIO', run: this.goToHome },
    ];
  }
}
