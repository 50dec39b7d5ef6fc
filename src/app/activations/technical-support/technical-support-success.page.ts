/*
 * Confirms that the device was taken in and gives the customer the ticket number. The answer to
 * the order arrives as an input and the configuration document is loaded on opening; the summary
 * rows are then built a single time from the answer, the document and the order held by
 * TechnicalSupportService. The ticket and a heading are also supplied as fixed words that need no
 * document. Both buttons leave through ResultExitsService, and the order itself is cleared by the
 * service that opened the modal.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { Loading } from '@core/loading';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ResultExitsService } from '@journey/result-exits.service';
import { hiddenName, maskedText } from '@journey/summary-texts';
import { OwnWords, ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { TechnicalSupportResult, namesOf } from './technical-support-order';
import { TechnicalSupportService, TechnicalSupportSuccessConfig } from './technical-support.service';

/** The device is taken in. With the ticket the customer can ask for it. */
@Component({
  selector: 'kv-technical-support-success',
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
export class TechnicalSupportSuccessPage implements OnInit {
  @Input() data?: TechnicalSupportResult;

  protected readonly config = new Loading(() => this.technicalSupportService.getSuccessConfig());
  /**
   * A stored value and not a getter like the failure screen's: the order is reset as the modal is
   * about to close, and rows read from it then would lose their device.
   */
  protected rows: TicketRow[] = [];

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly resultExitsService = inject(ResultExitsService);
  private readonly technicalSupportService = inject(TechnicalSupportService);

  async ngOnInit(): Promise<void> {
    void this.analyticsService.pageOrScreen('Service request Succeeded Page');
    void this.analyticsService.track('Service request Succeeded', this.analyticsService.currentPropertiesActivation());
    const config = await this.config.load();
    // Without a document the rows stay empty, and ownWords still carries the ticket.
    if (config) this.rows = this.configuredRows(config);
  }

  protected readonly goToHome = () => this.resultExitsService.goToHome();

  protected get ownWords(): OwnWords {
    return { heading: 'Orden de servicio registrada', rows: [{ label: 'Ticket', value: this.ticket, isMoney: true }] };
  }

  /**
   * The actions are undefined until the document has loaded, but label and run are there from the
   * start.
   */
  protected get buttons(): ResultButton[] {
    const { goToHome, report } = this.config.value?.actions ?? {};
    return [
      { action: goToHome, label: 'VOLVER A INICIO', run: this.goToHome },
      {
        action: report,
        label: 'VER MIS TRANSACCIONES',
        toReports: true,
        run: () => this.resultExitsService.goToReports(),
      },
    ];
  }

  /**
   * Undefined when a link of the chain is absent from the answer. The fixed words and the
   * configured rows both read the ticket here, so they cannot differ.
   */
  private get ticket(): string | undefined {
    return this.data?.order?.attributes?.reference_number?.formattedValue;
  }

  /**
   * Must run while the order still has its first warranty item, from which the brand and the IMEI
   * are taken.
   */
  private configuredRows({ forms }: TechnicalSupportSuccessConfig): TicketRow[] {
    const { dataConfirmOrder, listBrands } = this.technicalSupportService;
    const { device } = dataConfirmOrder.warranty[0];
    const batch = this.data?.activation?.attributes?.resources?.attributes?.parameters?.attributes?.batch_id;
    const { first_name, second_name, surname, second_surname } = this.data?.customer?.attributes ?? {};
    const name = hiddenName(forms.customerName, first_name?.formattedValue, second_name?.formattedValue);
    const family = hiddenName(forms.customerSurname, surname?.formattedValue, second_surname?.formattedValue);
    // The order stores the brand's id, so namesOf looks up the name: with { name: 'Samsung',
    // value: '1' } in listBrands, brand_id '1' gives 'Samsung', and an id that is not listed gives
    // an empty string. A missing imei becomes an empty string before masking, not the word
    // 'undefined'.
    return shownRows([
      { object: forms.transactionType, value: this.activationPortabilityService.transactionType },
      { object: forms.ticketNumber, value: this.ticket, isMoney: true },
      { object: forms.loteNumber, value: batch?.formattedValue },
      { object: forms.customerName, value: name },
      { object: forms.customerSurname, value: family },
      { object: forms.brand, value: namesOf(listBrands, device['brand_id']) },
      { object: forms.imei, value: maskedText(forms.imei, String(device['imei'] ?? '')) },
    ]);
  }
}
