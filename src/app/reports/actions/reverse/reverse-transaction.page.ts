/*
 * Explains the reversal of one sale, sends it once confirmed and opens the page that fits the
 * outcome. Two documents must load before the texts are complete, while those of the result pages
 * are fetched ahead. A confirmed tap runs through sending, which covers the request, the opening
 * of the result and the closing of this screen; as long as it runs, close does nothing. The
 * outcome is one of done, failed or unknown, and the last two share a page.
 */
import { Component, Input, OnInit, Type, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { SharedService } from '@core/feedback/shared.service';
import { formatMask } from '@core/format/masks';
import { isAccepted } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { DoubleTapService } from '@core/modals/double-tap.service';
import { ModalsService } from '@core/modals/modals.service';
import { onBack } from '@core/modals/on-back';
import { injectOwnModal } from '@core/modals/own-modal';
import { ScreenTaps } from '@core/modals/screen-taps';
import { FitComponent } from '@kit/fit/fit.component';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { BalanceOrTitleComponent } from '@session/balance/balance-or-title.component';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { ReportTransaction } from '../../report-transaction';
import { ReportsService } from '../../reports.service';
import { ReportAction } from '../report-action';
import { AlertMessageComponent } from './alert-message.component';
import { ReverseTransactionFailedPage } from './reverse-transaction-failed.page';
import { ReverseTransactionSuccessPage } from './reverse-transaction-success.page';
import { ReverseTransactionService } from './reverse-transaction.service';

/** What taking the sale back means, before it is confirmed. */
@Component({
  selector: 'kv-reverse-transaction',
  imports: [
    AlertMessageComponent,
    BalanceOrTitleComponent,
    FitComponent,
    IconComponent,
    IonButton,
    IonContent,
    IonFooter,
    LoadFailedComponent,
    SkeletonComponent,
  ],
  templateUrl: './reverse-transaction.page.html',
  styleUrl: './reverse-transaction.page.scss',
})
export class ReverseTransactionPage implements OnInit {
  @Input({ required: true }) item!: ReportTransaction;
  @Input({ required: true }) action!: ReportAction;

  /**
   * Both documents are asked for at once and count as one load: if either request fails, the whole
   * load fails and documents has neither.
   */
  protected readonly documents = new Loading(async () => {
    const [config, { balance }] = await Promise.all([
      this.reverseTransactionService.getConfigDetail(),
      this.reportsService.getConfig(),
    ]);
    return { config, balance };
  });
  /**
   * Shared by reverse, which runs inside it, and close, which looks at running before it lets the
   * screen go.
   */
  protected readonly sending = new ScreenTaps();

  private readonly analyticsService = inject(AnalyticsService);
  private readonly doubleTapService = inject(DoubleTapService);
  private readonly modalsService = inject(ModalsService);
  private readonly ownModal = injectOwnModal();
  private readonly reportsService = inject(ReportsService);
  private readonly reverseTransactionService = inject(ReverseTransactionService);
  private readonly sharedService = inject(SharedService);
  private readonly storeOrdersService = inject(StoreOrdersService);
  private readonly utilsService = inject(UtilsService);

  constructor() {
    // The back gesture takes the same way as the cancel path, so it too is ignored while a
    // reversal is being sent.
    onBack(() => void this.close());
  }

  ngOnInit(): void {
    void this.analyticsService.pageOrScreen('Reversar transacción');
    // For the result, which then needn't wait for its texts.
    void this.reverseTransactionService.getConfigFailed().catch(() => undefined);
    // A failure is dropped here, as the result page loads its document again for itself. Without
    // the catch it would surface as an unhandled rejection.
    void this.reverseTransactionService.getConfigSuccess().catch(() => undefined);
    void this.documents.load();
  }

  protected get amount(): string | undefined {
    return this.item.additional_data?.formattedValue?.amount?.formattedValue;
  }

  /**
   * The mask comes with the documents, so it is undefined at first; being a getter, this formats
   * the number anew once they are there.
   */
  protected get phone(): string {
    const { customer_msisdn } = this.item.additional_data?.formattedValue ?? {};
    return formatMask(customer_msisdn?.formattedValue, this.documents.value?.config.mask);
  }

  /**
   * Leaving during the request would take away the screen that has to show how it ended.
   */
  protected async close(): Promise<void> {
    if (!this.sending.running) await this.ownModal.close();
  }

  protected async reverse(tap: MouseEvent): Promise<void> {
    // Checked before sending starts, so the second tap of a double tap neither tracks an attempt
    // nor posts anything.
    if (this.doubleTapService.isSecondHalf(tap)) return;
    // The last step in here closes ownModal directly and not through this.close(), which would do
    // nothing because sending is still running.
    await this.sending.run(async () => {
      const { action, item } = this;
      // Tracked before the request, so that an attempt is counted even when no answer ever comes.
      this.reverseTransactionService.track('Order Refund Attempted', item);
      const productType = this.utilsService.findParameters(action, 'product_type');
      // The post is passed as a function, so that send starts it itself, inside the loading
      // display. isAccepted goes along to judge the answer, and the request must not be started
      // out here, or it would run before send has control.
      const sent = await this.sharedService.whileLoading(() =>
        this.storeOrdersService.send(() => this.reverseTransactionService.postReverse(item, productType), isAccepted),
      );
      if (sent.outcome === 'done') {
        await this.openResult(ReverseTransactionSuccessPage, { action, res: sent.answer.response });
      } else {
        // Only a failed outcome carries a result. For an unknown one the empty object leaves
        // message and code undefined, and isUnknown makes the page use its own words instead.
        const { result_message, code } = sent.outcome === 'failed' ? sent.result : {};
        await this.openResult(ReverseTransactionFailedPage, {
          errorMessage: result_message?.formattedValue,
          errorCode: code,
          isUnknown: sent.outcome === 'unknown',
        });
      }
      // The result lies over this screen, which must not be confirmed again.
      await this.ownModal.close();
    });
  }

  /** Like this screen it has no id: it stays until the retailer has read it. */
  private openResult(page: Type<unknown>, props: Record<string, unknown>): Promise<unknown> {
    // Both result pages get the sale from here, so callers pass only what differs. The page class
    // is already imported, and load just wraps it in the promise that open expects. A tap on the
    // backdrop doesn't dismiss it.
    return this.modalsService.open({
      load: async () => page,
      componentProps: { item: this.item, ...props },
      backdropDismiss: false,
    });
  }
}
