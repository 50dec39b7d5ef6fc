/*
 * Loads the configuration document for the screen of a failed wallet account order.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentView, formObject } from '@core/config/document-view';
import { environment } from '@core/environment/environment';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { failedView } from '../order/result/activation-error-config.service';

/**
 * The forms are spread a second time because a bare `forms` key would replace all those of
 * `failedView` and leave `phone` alone.
 */
const view = { ...failedView, forms: { ...failedView.forms, phone: formObject('phone') } };

/**
 * Derived from `view`, so a member added there reaches the page's types by itself.
 */
export type WalletFailedConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class KuvoMoneyAccountFailedService {
  private readonly journeyDocumentsService = inject(JourneyDocumentsService);

  getConfig(): Promise<WalletFailedConfig> {
    const { getFailedConfig } = environment.endpoints.kuvoMoney;
    return this.journeyDocumentsService.view(getFailedConfig, view, ['flow', 'typeDocument'], { showToast: false });
  }
}
