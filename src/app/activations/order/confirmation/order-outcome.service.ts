import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { BrowserService } from '@core/device/browser.service';
import { environment } from '@core/environment/environment';
import { inTime, isUnanswered } from '@core/http/no-answer';
import { resultOf } from '@core/http/response-envelope';
import { ActivationOrderResult, activatedNumber } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { ReportActionService } from '@session/report-action.service';
import { ActivationResultsService } from '../result/activation-results.service';
import { SignatureContextService } from '../result/signature-context.service';
import { OrderAnswer } from './activation-detail.service';
import { SignContractService } from './sign-contract.service';

/** Leads from a sent order to the screen that the backend's answer calls for. */
@Injectable({ providedIn: 'root' })
export class OrderOutcomeService {
  private readonly activationResultsService = inject(ActivationResultsService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly browserService = inject(BrowserService);
  private readonly reportActionService = inject(ReportActionService);
  private readonly signatureContextService = inject(SignatureContextService);
  private readonly signContractService = inject(SignContractService);

  async show(order: Promise<OrderAnswer>, signContract = false): Promise<void> {
    let answer: OrderAnswer;
    try {
      answer = await inTime(order);
    } catch (error) {
      // What may have been booked must not be sent again.
      if (isUnanswered(error)) return this.activationResultsService.showUnanswered();
      const errorMessage = resultOf(error)?.result_message?.value;
      return this.activationResultsService.showFailed({ errorMessage, errorJSON: error });
    }
    const { status, data } = answer;
    if (status === 'IN_PROGRESS') return this.activationResultsService.showProcessing(data);
    if (signContract) return this.openSignContract(data);
    if (status === 'PAYMENT_ADVANCE') return this.activationResultsService.showDigitalCash(data);
    return this.activationResultsService.showSuccess(data);
  }

  /** The order stands. If the customer can't sign now, the retailer stays on the screen that says so. */
  private async openSignContract(result?: ActivationOrderResult): Promise<void> {
    const address = await this.signingPage(result).catch(() => undefined);
    this.activationsService.responseSuccessActivation = result;
    await this.activationResultsService.showProcessing(result);
    if (!address) return;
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
