import { Injectable, inject } from '@angular/core';

import { DocumentView, ViewTable, applyingTo } from '@core/config/document-view';
import { DocumentsService, ReadOptions } from '@core/config/documents.service';
import { ActivationPortabilityService } from './activation-portability.service';

/** Reads the documents of journey screens: what applies to the running flow and the customer's kind of document. */
@Injectable({ providedIn: 'root' })
export class JourneyDocumentsService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly documentsService = inject(DocumentsService);

  view<const V extends ViewTable>(address: string, view: V, options?: ReadOptions): Promise<DocumentView<V>> {
    const { currentFlowAllFlow, currentUserType } = this.activationPortabilityService;
    return this.documentsService.view(address, view, {
      ...options,
      filters: [applyingTo(currentFlowAllFlow, currentUserType)],
    });
  }
}
