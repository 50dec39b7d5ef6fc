/*
 * Shows the end of a reversal that the backend accepted, mostly from the answer in res and not
 * from the reported sale. The configured document supplies the labels and the currency; until it
 * is there, rows is empty and plainRows offers a shorter ticket with fixed labels. The event for
 * the finished reversal is sent after the document has loaded, as it carries that currency.
 * Closing brings the report and the balance up to date before the modal goes.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { WrappedValue } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { Loading } from '@core/loading';
import { injectOwnModal } from '@core/modals/own-modal';
import { priceText } from '@kit/result/amounts';
import { ResultComponent, TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { BalanceService } from '@session/balance/balance.service';
import { ReportActionService } from '@session/report-action.service';
import { ReportTransaction } from '../../report-transaction';
import { ReportAction } from '../report-action';
import { ReverseTransactionResult, ReverseTransactionService } from './reverse-transaction.service';

/** The sale is taken back. */
@Component({
  selector: 'kv-success',
  imports: [ResultComponent],
  template: `
    @let texts = config.value;
    <kv-result
      outcome="done"
      [document]="config"
      [picture]="texts && !texts.forms.confirm?.show ? null : texts?.forms?.confirm"
      [heading]="texts?.forms?.confirmMessage"
      [message]="texts?.forms?.confirmMessageDescription"
      [ownWords]="{ heading: 'Venta reversada', rows: plainRows }"
      [rows]="rows"
      [buttons]="[{ action: texts?.actions?.back, label: 'VOLVER', run: close }]"
      [home]="close"
    />
  `,
})
export class ReverseTransactionSuccessPage implements OnInit {
  @Input({ required: true }) item!: ReportTransaction;
  @Input({ required: true }) action!: ReportAction;
  /**
   * May be missing, or come without data; everything that reads it goes through result, which then
   * gives an empty object.
   */
  @Input() res?: { data?: ReverseTransactionResult };

  /**
   * Needs the arrow, since the service it calls is injected in a field below this one.
   */
  protected readonly config = new Loading(() => this.reverseTransactionService.getConfigSuccess());

  private readonly analyticsService = inject(AnalyticsService);
  private readonly balanceService = inject(BalanceService);
  private readonly ownModal = injectOwnModal();
  private readonly reportActionService = inject(ReportActionService);
  private readonly reverseTransactionService = inject(ReverseTransactionService);
  private readonly utilsService = inject(UtilsService);

  async ngOnInit(): Promise<void> {
    void this.analyticsService.pageOrScreen('Reversión exitosa');
    // Tracking has to come after this wait: currency is read from the loaded document, and the
    // optional access below covers a load that yields none.
    const config = await this.config.load();
    const { id, phone, product, initial_amount, reversed_amount } = this.result;
    // The backend's figures replace the sale's in the event. A key set to undefined replaces them
    // too: with an empty result, order_id goes out undefined and doesn't fall back to the id of
    // the sale.
    this.reverseTransactionService.track('Order Refunded', this.item, {
      amount: initial_amount?.formattedValue,
      refunded_amount: reversed_amount?.formattedValue,
      product_name: product?.formattedValue,
      currency: config?.displayCurrency,
      product_price: initial_amount?.formattedValue,
      order_id: id?.formattedValue,
      msisdn: phone?.formattedValue,
      order_type: product?.formattedValue,
    });
  }

  protected readonly close = async () => {
    // The report is refreshed only where the configured action has a truthy refresh parameter; the
    // balance is asked for in either case.
    if (this.utilsService.findParameters(this.action, 'refresh')) this.reportActionService.refresh();
    // It was asked for when the answer came, which may have failed.
    void this.balanceService.getBalance(true).catch(() => undefined);
    // Doesn't wait for the balance, so a slow or failing request can't keep the retailer on this
    // screen.
    await this.ownModal.close();
  };

  protected get rows(): TicketRow[] {
    // Labels and currency both live in the document, so there is nothing to build before it has
    // loaded.
    if (!this.config.value) return [];
    const { forms, displayCurrency } = this.config.value;
    const { id, phone, product, date, initial_amount, not_recovery_amount, reversed_amount } = this.result;
    // Puts the document's currency to each amount; a missing amount is passed on as undefined, not
    // as 0.
    const price = (amount?: WrappedValue<number>) => priceText(displayCurrency, amount?.formattedValue);
    return shownRows([
      { object: forms.phone, value: phone?.formattedValue },
      { object: forms.product, value: product?.formattedValue },
      { object: forms.date, value: date?.formattedValue },
      { object: forms.reversionId, value: id?.formattedValue },
      { object: forms.initialAmount, value: price(initial_amount) },
      { object: forms.amountNotRecovered, value: price(not_recovery_amount) },
      { object: forms.amountReversed, value: price(reversed_amount), isMoney: true },
    ]);
  }

  /** Without the document. */
  protected get plainRows(): TicketRow[] {
    // The currency has to come from the sale here, because displayCurrency belongs to the document
    // that these rows do without.
    const { phone, product, reversed_amount } = this.result;
    const { currency } = this.item.additional_data?.formattedValue ?? {};
    return [
      { label: 'Número', value: phone?.formattedValue },
      { label: 'Producto', value: product?.formattedValue },
      {
        label: 'Monto reversado',
        value: priceText(currency?.formattedValue, reversed_amount?.formattedValue),
        isMoney: true,
      },
    ];
  }

  /**
   * The empty object lets the callers destructure without a check, each field then being
   * undefined.
   */
  private get result(): ReverseTransactionResult {
    return this.res?.data ?? {};
  }
}
