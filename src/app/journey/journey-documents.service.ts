import { Injectable, inject } from '@angular/core';

import { ConfigurationDocument } from '@core/config/configuration-document';
import { DocumentView, ViewTable } from '@core/config/document-view';
import { DocumentsService, ReadOptions } from '@core/config/documents.service';
import { filterByFlow, filterByTypeDocument } from '@core/config/ordering';
import { UtilsService } from '@core/config/utils.service';
import { ActivationPortabilityService } from './activation-portability.service';

/**
 * What a journey's document leaves out before anything is looked up in it:
 *
 * - `version`: form objects of other versions of the app
 * - `shown`: these and the hidden ones, which are then not found by name either
 * - `flow`: form objects of other flows
 * - `typeDocument`: form objects for customers with another kind of document
 * - `actions`: actions of other flows
 */
export type DocumentRule = 'version' | 'shown' | 'flow' | 'typeDocument' | 'actions';

/** What applies to the running flow and its customer. Versions don't count. */
export const RESULT_RULES: readonly DocumentRule[] = ['flow', 'typeDocument', 'actions'];

/** A step without its fields is a blank page, and a summary without its rows and its tick confirms anything. */
function hasContent(document: ConfigurationDocument): ConfigurationDocument {
  if (!document.form_objects?.length) throw new Error('The document has nothing to show');
  return document;
}

/**
 * The one reader of the documents of journey screens. The backend doesn't treat them alike, so each caller names the
 * rules that its document follows; they work on copies, in any order:
 *
 *     getConfig = () => this.journeyDocumentsService.view(address, view, ['version', 'flow'], { showToast: false });
 */
@Injectable({ providedIn: 'root' })
export class JourneyDocumentsService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly documentsService = inject(DocumentsService);
  private readonly utilsService = inject(UtilsService);

  view<const V extends ViewTable>(
    address: string,
    view: V,
    rules: readonly DocumentRule[],
    options?: ReadOptions,
  ): Promise<DocumentView<V>> {
    return this.documentsService.view(address, view, {
      ...options,
      filters: [hasContent, ...rules.map((rule) => (document: ConfigurationDocument) => this.apply(rule, document))],
    });
  }

  private apply(rule: DocumentRule, document: ConfigurationDocument): ConfigurationDocument {
    const { currentFlowAllFlow: flow, currentUserType } = this.activationPortabilityService;
    const { form_objects, actions } = document;
    switch (rule) {
      case 'version':
        return this.utilsService.ofThisVersion(document);
      case 'shown':
        return this.utilsService.withShownObjects(document);
      case 'flow':
        return { ...document, form_objects: filterByFlow(form_objects ?? [], flow) };
      case 'typeDocument':
        return { ...document, form_objects: filterByTypeDocument(form_objects ?? [], currentUserType) };
      case 'actions':
        return { ...document, actions: filterByFlow(actions ?? [], flow) };
    }
  }
}
