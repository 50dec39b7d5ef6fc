import { Injectable, inject } from '@angular/core';

import { DocumentsService } from '@core/config/documents.service';
import { MappedModule, MapperConfigService } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';

/** Buying balance for the store. */
@Injectable({ providedIn: 'root' })
export class CashinService {
  private readonly documentsService = inject(DocumentsService);
  private readonly mapperConfigService = inject(MapperConfigService);

  async getButtonCashinConfig(): Promise<MappedModule> {
    return this.mapperConfigService.getModule(
      await this.documentsService.read(environment.endpoints.cashin.buttonConfig),
    );
  }
}
