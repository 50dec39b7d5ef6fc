/*
 * Shows that a service order did not go through, with a few rows that say whose order it was, and
 * reports the failure to analytics. The texts come from a configuration document that starts
 * loading when the screen opens; the rows join those texts with the order still held by
 * TechnicalSupportService. Retrying closes just this modal and leaves the order as it is, while
 * giving up resets it.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationModalId } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { identificationText } from '@journey/summary-texts';
import { TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { OrderFailedComponent } from '../order/result/order-failed.component';
import { TechnicalSupportService } from './technical-support.service';

/** The device was not taken in. The order waits beneath, untouched, for another try. */
@Component({
  selector: 'kv-technical-support-failed',
  imports: [OrderFailedComponent],
  template: `
    <kv-order-failed
      heading="No se registró la orden de servicio"
      [document]="config"
      [errorMessage]="errorMessage"
      [rows]="rows"
      [retry]="retry"
      (kvGiveUp)="technicalSupportService.reset()"
    />
  `,
})
export class TechnicalSupportFailedPage implements OnInit {
  /** The server's, in place of the configured one. */
  @Input() errorMessage?: string;

  /**
   * Nothing is sent from here: closing the modal uncovers the confirmation, where the same order
   * can be confirmed again.
   */
  protected readonly retry = () => this.modalsService.closeModal(ActivationModalId.technicalSupportFailed);
  /**
   * The service is declared further down, which works because the arrow reads it at load() and not
   * while the fields are set up.
   */
  protected readonly config = new Loading(() => this.technicalSupportService.getFaliedConfig());

  /**
   * Not private, since the template calls reset() on it.
   */
  protected readonly technicalSupportService = inject(TechnicalSupportService);

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly modalsService = inject(ModalsService);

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

  /**
   * Recomputed at each read, so the rows pick up their labels once the document is there. Until
   * then both objects are undefined.
   */
  protected get rows(): TicketRow[] {
    const { transactionType, customerIdentification } = this.config.value?.forms ?? {};
    const { identification } = this.technicalSupportService.dataConfirmOrder.customer;
    return shownRows([
      { object: transactionType, value: this.activationPortabilityService.transactionType },
      { object: customerIdentification, value: identificationText(customerIdentification, identification) },
    ]);
  }
}
