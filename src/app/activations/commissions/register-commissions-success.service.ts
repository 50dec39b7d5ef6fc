import { Injectable, inject } from '@angular/core';

import { DocumentsService } from '@core/config/documents.service';
import { MappedModule, MapperConfigService } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';

@Injectable({ providedIn: 'root' })
export class RegisterCommissionsSuccessService {
  private readonly documentsService = inject(DocumentsService);
  private readonly mapperConfigService = inject(MapperConfigService);

  async getRegisterCommissionsSuccessConfig(): Promise<MappedModule> {
    const { getRegisterCommissionsSuccessConfig } = environment.endpoints.activations.commissions;
    // The result can do without its texts: an error over it would be taken for the registration's.
    const document = await this.documentsService.read(getRegisterCommissionsSuccessConfig, { showToast: false });
    return this.mapperConfigService.getModule(document);
  }
}
