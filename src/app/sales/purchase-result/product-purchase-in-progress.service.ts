/*
 * Reads the configuration of the page for an unsettled sale and maps it to a module.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentsService } from '@core/config/documents.service';
import { MappedModule, MapperConfigService } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';

@Injectable({ providedIn: 'root' })
export class ProductPurchaseInProgressService {
  private readonly documentsService = inject(DocumentsService);
  private readonly mapperConfigService = inject(MapperConfigService);

  async getModuleConfig(): Promise<MappedModule> {
    const address = environment.endpoints.sales.getProductPurchaseInProgressConfig;
    // The document must have arrived before it can be mapped. A rejection goes through to the
    // page, which then falls back to its own labels.
    return this.mapperConfigService.getModule(await this.documentsService.read(address, { showToast: false }));
  }
}
