/*
 * Shows the end of a reversal that was refused or whose outcome nobody knows, with isUnknown
 * choosing between the two for the picture, the heading, the message and what closing does. On
 * init it reports the view and the failure, then starts loading the configured texts. The heading
 * words and the rows are getters over the inputs and whatever has loaded so far, so they fill in
 * once the document arrives and still work without it.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { DATE_AND_TIME, dayjs } from '@core/format/dates';
import { Loading } from '@core/loading';
import { injectOwnModal } from '@core/modals/own-modal';
import { OwnWords, ResultComponent, TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { ReportActionService } from '@session/report-action.service';
import { ReportTransaction } from '../../report-transaction';
import { ReverseTransactionService } from './reverse-transaction.service';

/**
 * Stands in for both the configured texts and errorMessage when the outcome is unknown, because
 * those speak of a failure that may not have happened.
 */
const unknownEnd = {
  heading: 'No sabemos si la venta se reversó',
  message: 'Revisa tus transacciones antes de intentarlo de nuevo.',
};

/** The backend refused to take the sale back, or never said whether it did. */
@Component({
  selector: 'kv-failed',
  imports: [ResultComponent],
  template: `
    @let texts = config.value;
    <kv-result
      [outcome]="isUnknown ? 'unknown' : 'failed'"
      [document]="config"
      [picture]="isUnknown ? undefined : texts && !texts.forms.error?.show ? null : texts?.forms?.error"
      [heading]="isUnknown ? words.heading : texts?.forms?.errorMessage"
      [message]="isUnknown || texts?.forms?.errorMessageDescription?.show ? words.message : undefined"
      [ownWords]="words"
      [rows]="rows"
      [buttons]="[{ action: texts?.actions?.back, label: 'VOLVER', run: close }]"
      [home]="close"
    />
  `,
})
export class ReverseTransactionFailedPage implements OnInit {
  @Input({ required: true }) item!: ReportTransaction;
  @Input() errorMessage?: string;
  @Input() errorCode?: string;
  /** The sale may be reversed all the same. */
  @Input() isUnknown = false;

  /**
   * The arrow delays the read: fields are set from top to bottom, and reverseTransactionService
   * gets its value further down.
   */
  protected readonly config = new Loading(() => this.reverseTransactionService.getConfigFailed());
  /**
   * Taken once, when the page is created, so the row keeps the same time however often the rows
   * getter runs.
   */
  protected readonly date = dayjs().format(DATE_AND_TIME);

  private readonly analyticsService = inject(AnalyticsService);
  private readonly ownModal = injectOwnModal();
  private readonly reportActionService = inject(ReportActionService);
  private readonly reverseTransactionService = inject(ReverseTransactionService);
  private readonly utilsService = inject(UtilsService);

  ngOnInit(): void {
    const { errorCode, errorMessage, item } = this;
    void this.analyticsService.pageOrScreen('Reversión fallida');
    // These entries win over what track takes from the sale, so msisdn goes out with its prefix
    // format here. After an unknown outcome the confirming screen passes no message or code, and
    // those entries are undefined.
    this.reverseTransactionService.track('Order Refund Failed', item, {
      msisdn: this.utilsService.formatPhoneNumberWithIndicative(
        item.additional_data?.formattedValue?.customer_msisdn?.value,
      ),
      error_message: errorMessage,
      error_type: 'http_error',
      error_id: errorCode,
      failure_reason: errorMessage,
    });
    void this.config.load();
  }

  /**
   * An arrow field keeps this bound when the template hands close to kv-result as a plain
   * function, for both the button and home.
   */
  protected readonly close = async () => {
    // Where nobody knows, the retailer looks there next.
    if (this.isUnknown) this.reportActionService.refresh();
    await this.ownModal.close();
  };

  protected get words(): OwnWords {
    return this.isUnknown ? unknownEnd : { heading: 'No se pudo reversar la venta', message: this.errorMessage };
  }

  protected get rows(): TicketRow[] {
    // Before the document has loaded every object below is undefined, while the values already
    // come from the sale.
    const { forms } = this.config.value ?? {};
    const { amount, customer_msisdn } = this.item.additional_data?.formattedValue ?? {};
    return shownRows([
      { object: forms?.phone, value: customer_msisdn?.formattedValue },
      { object: forms?.product, value: this.item.subtype?.formattedValue },
      { object: forms?.date, value: this.date },
      { object: forms?.amount, value: amount?.formattedValue, isMoney: true },
    ]);
  }
}
