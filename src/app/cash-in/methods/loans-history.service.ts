/*
 * Holds the choice of credits for the whole app, so that it can be read outside the screen where
 * it is made, and fetches that screen's configuration. The choice stays until someone sets
 * another; `LoansHistoryPage` empties it on opening.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentsService } from '@core/config/documents.service';
import { MappedModule, MapperConfigService } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';
import { LoanCredit } from './loan-credit-banner.service';

/** The credits that the retailer has chosen to pay, in the order chosen. */
@Injectable({ providedIn: 'root' })
export class LoansHistoryService {
  private creditToPayment: LoanCredit[] = [];

  private readonly documentsService = inject(DocumentsService);
  private readonly mapperConfigService = inject(MapperConfigService);

  get getCreditToPayment(): LoanCredit[] {
    // This is the held array itself, not a copy: change the choice through the setter, with a new
    // array.
    return this.creditToPayment;
  }

  set setCreditToPayment(credits: LoanCredit[]) {
    this.creditToPayment = credits;
  }

  async getLoansCreditHistoryConfig(): Promise<MappedModule> {
    const document = await this.documentsService.read(environment.endpoints.sales.getCreditHistoryConfig);
    return this.mapperConfigService.getModule(document);
  }
}
