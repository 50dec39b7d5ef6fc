/*
 * Tells the retailer that the SIM change failed, in a modal above the step that sent it. The
 * failure is reported to analytics first, from the inputs and the journey facts, and only then is
 * the configuration loaded. Rows with the details are added if the configuration asks for them.
 * Trying again just closes the modal; nothing is sent from here.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationModalId } from '@core/constants/constants';
import { dayjs } from '@core/format/dates';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationsService } from '@journey/activations.service';
import { dateText, documentTypeName, identificationText, maskedText } from '@journey/summary-texts';
import { TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { OrderFailedComponent } from '../order/result/order-failed.component';
import { JourneyFactsService } from '../order/journey-facts.service';
import { SimChangeFailedConfig, SimChangeFailedService } from './sim-change-failed.service';

/** The old card still works. The order waits beneath, untouched, for another try. */
@Component({
  selector: 'kv-failed',
  imports: [OrderFailedComponent],
  template: `
    <kv-order-failed
      heading="No se pudo cambiar la SIM"
      [document]="config"
      [errorMessage]="errorMessage"
      [rows]="rows"
      [retry]="retry"
    />
  `,
})
export class ChangeRecoverySimFailedPage implements OnInit {
  /** In place of the configured message. */
  @Input() errorMessage?: string;
  /** The failure as it came, for analytics. */
  @Input() errorJSON?: unknown;

  /**
   * The modal is closed by its id, so it has to be opened under this same id for the button to
   * work.
   */
  protected readonly retry = () => this.modalsService.closeModal(ActivationModalId.changeRecoverySimFailed);
  /**
   * The service is injected further down; the arrow delays its use until load is called.
   */
  protected readonly config = new Loading(() => this.failedService.getConfig());
  /**
   * Stays empty unless the configuration loads and switches the details on.
   */
  protected rows: TicketRow[] = [];

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly failedService = inject(SimChangeFailedService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly modalsService = inject(ModalsService);

  /**
   * The event doesn't wait for the configuration, so a failure is reported even when that document
   * can't be loaded.
   */
  async ngOnInit(): Promise<void> {
    void this.analyticsService.pageOrScreen('Activación fallida');
    const { sim, welcomePack } = this.journeyFactsService;
    // Looks for the server's own answer within the failure. Each step may be missing, since the
    // input can be any value or none.
    const answer = (this.errorJSON as { error?: { response?: unknown } } | undefined)?.error?.response;
    // The raw response is the server's answer if there is one, else the whole failure as text: {
    // status: 500 } goes out as '{"status":500}'. With no failure given it stays undefined. The
    // error message is the input alone, not the configured text that may be on the screen.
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
    // Without a configuration there are no labels for the rows, so the list is left as it was.
    if (config?.forms.transactionDetail?.show) this.rows = this.configuredRows(config);
  }

  /**
   * Shows fewer facts than the confirmation does: no names, nationality, device or coupon. The
   * document type still needs the nationality, as its name is looked up by both.
   */
  private configuredRows({ forms, dataObjects }: SimChangeFailedConfig): TicketRow[] {
    const facts = this.journeyFactsService;
    const { nationality, identification_type, identification } = facts.customer;
    // The date is the device's clock at the moment the rows are built, not a time given by the
    // server.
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
