/*
 * Narrows a form's document to what applies and hands it on to be read through the caller's view
 * table. The two readers here pick the input fields out of a document and put them in order, for
 * use in such tables.
 */
import { Injectable, inject } from '@angular/core';

import { ConfigurationDocument, FormObject } from '@core/config/configuration-document';
import { DocumentView, Read, ViewTable } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { filterByFlow, sortByOrder, sortByOrderAndCategory } from '@core/config/ordering';
import { UtilsService } from '@core/config/utils.service';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ChoiceOption } from '@kit/widgets/choice-option';

/**
 * The undefined makes callers allow for a list that the document doesn't have.
 */
export type FormOptions = Record<string, ChoiceOption[] | undefined>;

/**
 * A document without form_objects gives an empty list instead of failing.
 */
const inputsOf = ({ form_objects = [] }: ConfigurationDocument) =>
  form_objects.filter(({ subtype }) => subtype === 'input');

/** The fields of a form in their order. */
export const inputs: Read<FormObject[]> = (document) => sortByOrder(inputsOf(document));
export const inputsByCategory: Read<FormObject[]> = (document) => sortByOrderAndCategory(inputsOf(document));

/** Reads the documents of the forms that ask who the customer is. */
@Injectable({ providedIn: 'root' })
export class CustomerFormsService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly documentsService = inject(DocumentsService);
  private readonly utilsService = inject(UtilsService);

  /** Only what this version shows in the running flow, and where asked, to this customer's document type. */
  view<const V extends ViewTable>(
    address: string,
    view: V,
    { byTypeDocument = false, showToast }: { byTypeDocument?: boolean; showToast?: boolean } = {},
  ): Promise<DocumentView<V>> {
    // Read once, when the view is asked for: a flow or document type that changes later doesn't
    // affect a view already requested.
    const { currentFlowAllFlow: flow, currentUserType } = this.activationPortabilityService;
    // Works on a copy, so the document passed in keeps its full list. The flow is applied to what
    // filterFormObjects has left, with [] where it gives nothing. An undefined type means that the
    // document type isn't asked about.
    const applying = (document: ConfigurationDocument) => ({
      ...document,
      form_objects: filterByFlow(
        this.utilsService.filterFormObjects(document) ?? [],
        flow,
        byTypeDocument ? currentUserType : undefined,
      ),
    });
    return this.documentsService.view(address, view, { showToast, filters: [applying] });
  }
}
