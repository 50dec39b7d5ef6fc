/*
 * Reads the settings of the promotions carousel as a typed view of a configuration document.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentView, converted, dataObject, formatting, shown } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';

/**
 * Text that is no number gives NaN, which is falsy like 0, so the fallbacks step in: "abc" becomes
 * 4 cards or 5 seconds, while "7" stays 7.
 */
const view = {
  formatting: {
    maxSliderCards: converted((count) => Number(count) || 4, formatting('max_slider_cards')),
    slideRotationTimeSecs: converted((seconds) => Number(seconds) || 5, formatting('slide_rotation_time_secs')),
  },
  /** Whether marketing cards are asked for at all. */
  dataObjects: { enabled: shown(dataObject('enabled')) },
};
export type PromotionsConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class PromotionsService {
  private readonly documentsService = inject(DocumentsService);

  getConfig(): Promise<PromotionsConfig> {
    // Asks for no toast on failure; PromotionsComponent catches the error and goes without cards.
    return this.documentsService.view(environment.endpoints.sales.getPromotionsConfig, view, { showToast: false });
  }
}
