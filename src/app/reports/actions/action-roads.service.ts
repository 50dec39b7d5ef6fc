/*
 * Runs what a press on a reported transaction asks for, picking the road by the action's
 * `subtype`. Roads that may move money send through the store's orders, which tell done, failed
 * and unknown apart; the others go through `ask`, which turns a refusal into an exception. Both
 * build their call in `request`. Whatever a road throws ends in `follow`, which shows it as a
 * toast, so a road needs no error handling of its own.
 */
import { Injectable, inject } from '@angular/core';

import { UtilsService } from '@core/config/utils.service';
import { BrowserService } from '@core/device/browser.service';
import { saveFile } from '@core/device/file-export';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { ToastType } from '@core/feedback/toast-type';
import { HttpService } from '@core/http/http.service';
import { inTime } from '@core/http/no-answer';
import {
  ResponseEnvelope,
  ResponseResult,
  UNEXPECTED_ERROR,
  Unproven,
  isAccepted,
  refusalIn,
  resultOf,
} from '@core/http/response-envelope';
import { injectLazy } from '@core/late';
import { ModalsService } from '@core/modals/modals.service';
import { ToastService } from '@kit/toast/toast.service';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { ReportActionService } from '@session/report-action.service';
import { ReportTransaction } from '../report-transaction';
import { ReportAction } from './report-action';
import { getValue } from './transaction-values';

interface ReportFile {
  /** In base64. */
  content?: string;
  type_file?: string;
}

const DONE = 'Listo';
/**
 * Shown as information and not as an error, since the order may have gone through and a second
 * press could book it twice.
 */
const UNKNOWN_END = 'No sabemos si se completó. Revisa tus transacciones antes de intentarlo de nuevo.';

/** Carries out the actions of the reports, each kind in its own way. */
@Injectable({ providedIn: 'root' })
export class ActionRoadsService {
  private readonly browserService = inject(BrowserService);
  private readonly httpService = inject(HttpService);
  private readonly modalsService = inject(ModalsService);
  private readonly reportActionService = inject(ReportActionService);
  private readonly sharedService = inject(SharedService);
  private readonly storeOrdersService = inject(StoreOrdersService);
  private readonly toastService = inject(ToastService);
  private readonly utilsService = inject(UtilsService);
  /**
   * Imported dynamically, so this service doesn't load the portability code with itself; callers
   * have to await the function before they have the service.
   */
  private readonly portabilityService = injectLazy(() =>
    import('@activations/portability/portability.service').then((m) => m.PortabilityService),
  );
  private readonly postpaidPaymentService = injectLazy(() =>
    import('@activations/order/result/postpaid-payment.service').then((m) => m.PostpaidPaymentService),
  );

  /**
   * The keys are the exact `subtype` values. A new kind of action needs an entry here, or its
   * press does nothing and says nothing.
   */
  private readonly roads: Record<string, (action: ReportAction, item: ReportTransaction) => Promise<unknown>> = {
    'api-method': (action, item) => this.runOnBackend(action, item),
    browser: (action, item) => this.openPage(action, item),
    reversion_flow: (action, item) => this.openReversal(action, item),
    retry_portability: async (_, item) => (await this.portabilityService()).createPortabilityFlow(item),
    download_file: (action, item) => this.download(action, item),
    'validate-postpaid-payment': (action, item) => this.checkPayment(action, item),
  };

  /** Never rejects: a failure has been shown. */
  async follow(action: ReportAction, item: ReportTransaction): Promise<void> {
    // A plain lookup would also find what every object inherits: a subtype of "toString" would
    // yield a function that is no road. A missing subtype becomes an empty key, which has no
    // entry.
    const road = Object.hasOwn(this.roads, action.subtype ?? '') ? this.roads[action.subtype ?? ''] : undefined;
    this.sharedService.clearErrors();
    try {
      // The await matters: without it a road's rejection would slip past this catch.
      await road?.(action, item);
    } catch (failure) {
      console.warn(failure);
      this.tell(resultOf(failure));
    }
  }

  /** The page that a "browser" action opens; the transaction has its address. */
  addressOf(action: ReportAction, item: ReportTransaction): unknown {
    // The parameter `url` holds a path into the transaction, not the address itself.
    return getValue(item, this.utilsService.findParameters(action, 'url') ?? '');
  }

  private async runOnBackend(action: ReportAction, item: ReportTransaction): Promise<void> {
    // Calls `request` and not `ask`: a refusal has to reach `send` as an answer, to be judged by
    // `isAccepted`, and not as an exception.
    const sent = await this.sharedService.whileLoading(() =>
      this.storeOrdersService.send(() => this.request(action, item), isAccepted),
    );
    // Leaves before the refresh. An unknown end does go on to it, because the transaction may have
    // changed.
    if (sent.outcome === 'failed') return this.tell(sent.result);
    if (sent.outcome === 'done') this.tell(sent.answer.response.result, 'success');
    else this.tell({ result_message: { formattedValue: UNKNOWN_END } }, 'info');
    if (this.utilsService.findParameters(action, 'refresh')) this.reportActionService.refresh();
  }

  private async openPage(action: ReportAction, item: ReportTransaction): Promise<void> {
    const url = this.addressOf(action, item);
    if (typeof url !== 'string' || !/^https?:\/\//i.test(url)) return this.tell();
    // Awaited first, so the action is handed over before the page opens.
    await this.reportActionService.setReportAction(action);
    await this.browserService.open({ url });
  }

  private async openReversal(action: ReportAction, item: ReportTransaction): Promise<void> {
    await this.modalsService.open({
      load: () => import('./reverse/reverse-transaction.page').then((m) => m.ReverseTransactionPage),
      componentProps: { action, item },
      backdropDismiss: false,
    });
  }

  private async download(action: ReportAction, item: ReportTransaction): Promise<void> {
    // The loading cover spans only the request; saving the file and the toast come after it.
    const { response } = await this.sharedService.whileLoading(() => inTime(this.ask<ReportFile>(action, item)));
    // The PDF type stands in only when the field is absent; a null would stay null.
    const { content, type_file = 'application/pdf' } = response?.data ?? {};
    if (!content) return this.tell();
    // The success message is for the native app, and only once the file was saved. In the browser
    // the road ends here without a word.
    if (!(await saveFile(`report_${Date.now()}.pdf`, content, type_file)) || !environment.native) return;
    const toast = await this.toastService.create({
      message:
        this.utilsService.findParameters(action, 'download_success_message') || 'La descarga se realizó con éxito',
      duration: 3000,
    });
    await toast.present();
  }

  private async checkPayment(action: ReportAction, item: ReportTransaction): Promise<void> {
    await this.sharedService.whileLoading(async () => {
      // An answer that comes later opens no result over whatever the retailer does by then.
      const { response } = await inTime(this.ask<object>(action, item));
      // The service is fetched only after the answer is there. The outer await keeps the cover up
      // until the result has been handled, and passes its failures on to `follow`.
      await (await this.postpaidPaymentService()).handleValidatePostpaidPayment(item, response);
    });
  }

  /** For what moves no money. A refusal fails with its reason, whatever its status. */
  private async ask<T>(action: ReportAction, item: ReportTransaction): Promise<ResponseEnvelope<{ data?: T }>> {
    const answer = await this.request<T>(action, item);
    const refusal = refusalIn(answer);
    // Code behind `ask` therefore sees only answers without a refusal and needn't check again.
    if (refusal) throw new Unproven(refusal);
    return answer;
  }

  private request<T>({ name }: ReportAction, item: ReportTransaction): Promise<ResponseEnvelope<{ data?: T }>> {
    const { postReportsAction } = environment.endpoints.reports;
    // The backend gets the whole transaction but only the action's name. The id is new with each
    // call, so a second press counts as a request of its own.
    const request = { item, name, request_id: crypto.randomUUID() };
    // With the toast of the HTTP layer switched off, the message is left to this service, which
    // would otherwise show a second one.
    return this.httpService.post(postReportsAction, request, { showToast: false });
  }

  /** Waits for nothing: the next press counts while the message is still coming. */
  private tell(result?: ResponseResult, type: ToastType = 'error'): void {
    // An empty text counts as none. An error then shows the general message, success and
    // information show "Listo"; called without arguments it is the general error.
    const message = result?.result_message?.formattedValue || (type === 'error' ? UNEXPECTED_ERROR : DONE);
    void this.sharedService.presentToast({ message, type, duration: 6000, showIcon: true });
  }
}
