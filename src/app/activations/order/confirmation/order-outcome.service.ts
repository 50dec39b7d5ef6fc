import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { BrowserService } from '@core/device/browser.service';
import { environment } from '@core/environment/environment';
import { inTime } from '@core/http/no-answer';
import { isAccepted } from '@core/http/response-envelope';
import { ActivationOrder, ActivationOrderResult, activatedNumber } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { ReportActionService } from '@session/report-action.service';
import { ActivationResultsService } from '../result/activation-results.service';
import { SignatureContextService } from '../result/signature-context.service';
import { OrderAnswer } from './activation-detail.service';
import { SignContractService } from './sign-contract.service';

/** With one of these the backend has taken the order, whatever else it says. */
const TAKEN = ['IN_PROGRESS', 'PAYMENT_ADVANCE', 'SUCCESS'];
/** The customer waits for the contract that long. Later it can be signed from the reports. */
const SIGNING_PAGE_MS = 15_000;

interface SendOptions {
  order?: ActivationOrder;
  signContract?: boolean;
  showKuvoMoney?: boolean;
}

/** Sends an order and leads to the screen that the backend's answer calls for. */
@Injectable({ providedIn: 'root' })
export class OrderOutcomeService {
  private readonly activationResultsService = inject(ActivationResultsService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly browserService = inject(BrowserService);
  private readonly reportActionService = inject(ReportActionService);
  private readonly signatureContextService = inject(SignatureContextService);
  private readonly signContractService = inject(SignContractService);
  private readonly storeOrdersService = inject(StoreOrdersService);

  /**
   * `order` is what `post` sends: once it stands, it is the journey's. `showKuvoMoney`: the success then offers to open
   * the customer's wallet account.
   */
  async send(
    post: () => Promise<OrderAnswer>,
    { order, signContract, showKuvoMoney = false }: SendOptions = {},
  ): Promise<void> {
    const sent = await this.storeOrdersService.send(
      post,
      (answer) => isAccepted(answer) || TAKEN.includes(answer?.response?.status ?? ''),
    );
    // What may have been booked must not be sent again.
    if (sent.outcome === 'unknown') return this.activationResultsService.showUnanswered();
    if (sent.outcome === 'failed') {
      const errorMessage = sent.result.result_message?.value;
      return this.activationResultsService.showFailed({ errorMessage, errorJSON: sent.error ?? sent.result });
    }
    if (order) this.activationsService.dataConfirmActivation = order;
    const { status, data } = sent.answer.response;
    if (status === 'IN_PROGRESS') return void (await this.activationResultsService.showProcessing(data));
    if (signContract) return this.openSignContract(data);
    if (status === 'PAYMENT_ADVANCE') return this.activationResultsService.showDigitalCash(data);
    return this.activationResultsService.showSuccess(data, showKuvoMoney);
  }

  /**
   * The order stands, and the retailer is told so before anything else. If the customer can't sign now, that screen
   * stays; once it is left, an address that comes late opens nothing over the next customer.
   */
  private async openSignContract(result?: ActivationOrderResult): Promise<void> {
    this.activationsService.responseSuccessActivation = result;
    const screen = await this.activationResultsService.showProcessing(result);
    let isLeft = false;
    void screen.onWillDismiss().then(() => (isLeft = true));
    const address = await inTime(this.signingPage(result), SIGNING_PAGE_MS).catch(() => undefined);
    if (!address || isLeft) return;
    void this.analyticsService.track('Contract Signature Loaded', {
      ...this.analyticsService.currentPropertiesActivation(),
      msisdn: activatedNumber(result)?.value,
    });
    // A report's page that never came back would take this return for its own.
    await this.reportActionService.setReportAction();
    if (!environment.native) await this.signatureContextService.saveDataInStorage(result);
    await this.browserService.open({ url: address });
  }

  private async signingPage(result?: ActivationOrderResult): Promise<string | undefined> {
    const { reference_number, date, action } = result?.order?.attributes ?? {};
    const page = await this.signContractService.getSignContract(reference_number?.value, date?.value, action?.value);
    return page.contract_url?.formattedValue;
  }
}
