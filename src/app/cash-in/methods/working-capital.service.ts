/*
 * Reads the configuration for working capital and asks the backend for the address of the page
 * that offers it. The two calls don't depend on each other, and the service keeps no result of
 * either.
 */
import { Injectable, inject } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { MappedModule, MapperConfigService } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer } from '@core/http/response-envelope';

/** The operator's working capital for the store, which an outside page offers. */
@Injectable({ providedIn: 'root' })
export class WorkingCapitalService {
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly mapperConfigService = inject(MapperConfigService);

  async getConfig(): Promise<MappedModule> {
    const document = await this.documentsService.read(environment.endpoints.sales.getWorkingCapitalConfig);
    return this.mapperConfigService.getModule(document);
  }

  getUrlWorkingCapital(): Promise<DataAnswer<{ url: WrappedValue }>> {
    // Hands over the answer as it came: the caller takes the wrapped address out of it and deals
    // with a failed request.
    return this.httpService.get(environment.endpoints.sales.getUrlWorkingCapital);
  }
}
