import { Injectable, inject } from '@angular/core';

import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';

export interface PromotionsConfig {
  formatting: { maxSliderCards: number; slideRotationTimeSecs: number };
  /** Whether marketing cards are asked for at all. */
  dataObjects: { enabled?: boolean };
}

@Injectable({ providedIn: 'root' })
export class PromotionsService {
  private readonly documentsService = inject(DocumentsService);
  private readonly utilsService = inject(UtilsService);

  async getConfig(): Promise<PromotionsConfig> {
    const document = await this.documentsService.read(environment.endpoints.sales.getPromotionsConfig, {
      showToast: false,
    });
    const format = (key: string) => Number(this.utilsService.findFormatting(document, key));
    return {
      formatting: {
        maxSliderCards: format('max_slider_cards') || 4,
        slideRotationTimeSecs: format('slide_rotation_time_secs') || 5,
      },
      dataObjects: { enabled: this.utilsService.findDataObject(document, 'enabled')?.show },
    };
  }
}
