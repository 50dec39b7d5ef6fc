/*
 * Reads the configuration document of the page for a failed sale. The view pairs each name used in
 * code with its key in the server's document, and the exported type is derived from that view, so
 * a new field needs only one entry.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentView, action, formObject, formatting } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';

const view = {
  form: {
    error: formObject('error'),
    errorMessage: formObject('error_message'),
    errorMessageDescription: formObject('error_message_description'),
  },
  actions: { retry: action('retry'), sales: action('sales') },
  formatting: {
    topupErrorConfirmMessage: formatting('topup_error_confirm_message'),
    packageErrorConfirmMessage: formatting('package_error_confirm_message'),
    /** For a failure that the server gave no message for. */
    successErrorMessageDescription: formatting('success_error_message_description'),
  },
};
export type ProductPurchaseErrorConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class ProductPurchaseErrorService {
  private readonly documentsService = inject(DocumentsService);

  /**
   * Each call asks DocumentsService again, as no result is kept here. A rejected read isn't
   * caught, so the caller must be ready for it.
   */
  getProductPurchaseErrorConfig(): Promise<ProductPurchaseErrorConfig> {
    return this.documentsService.view(environment.endpoints.sales.getProductPurchaseErrorConfig, view, {
      showToast: false,
    });
  }
}
