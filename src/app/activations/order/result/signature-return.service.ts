import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { ActivationOrderResult, activatedNumber } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { ReportActionService } from '@session/report-action.service';
import { ActivationResultsService } from './activation-results.service';
import { SignatureContextService } from './signature-context.service';

/** Goes on after a contract was signed on the outside page, for an activation or for a line in the reports. */
@Injectable({ providedIn: 'root' })
export class SignatureReturnService {
  private readonly activationResultsService = inject(ActivationResultsService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly reportActionService = inject(ReportActionService);
  private readonly router = inject(Router);
  private readonly signatureContextService = inject(SignatureContextService);
  private readonly utilsService = inject(UtilsService);

  /** On devices, where the app has waited behind the page. */
  async complete(): Promise<void> {
    const action = await this.reportActionService.getReportAction();
    const data = this.activationsService.responseSuccessActivation;
    if (action) {
      await this.reportActionService.setReportAction();
      if (this.utilsService.findParameters(action, 'refresh')) this.reportActionService.refresh();
    } else if (data) {
      // Without it the phone ended the app meanwhile, and with it the order.
      this.activationsService.responseSuccessActivation = undefined;
      await this.showActivation(data);
    }
  }

  /** In a browser, where the app has started anew. */
  async completeInBrowser(): Promise<void> {
    if (await this.reportActionService.getReportAction()) {
      await this.reportActionService.setReportAction();
      await this.router.navigateByUrl('/tabs/reports', { replaceUrl: true });
    } else {
      const data = await this.signatureContextService.getDataFromStorage();
      // Anybody can open this address. The result comes first: a tap meant for the tabs would close it unread.
      if (data) await this.showActivation(data);
      await this.router.navigateByUrl('/tabs/activations', { replaceUrl: true });
    }
  }

  /** The store keeps the customer's identity no longer than the return needs it. */
  forget(): Promise<void> {
    return this.signatureContextService.forget();
  }

  private async showActivation(data: ActivationOrderResult): Promise<void> {
    void this.analyticsService.track('Contract Signature Submitted', {
      terms_and_conditons: '',
      ...this.analyticsService.currentPropertiesActivation(),
      msisdn: activatedNumber(data)?.value,
    });
    await this.activationResultsService.showSigned(data);
  }
}
