import { Injectable, inject } from '@angular/core';

import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';

export interface ProductPurchaseErrorConfig {
  form: { error?: FormObject; errorMessage?: FormObject; errorMessageDescription?: FormObject };
  actions: { retry?: ConfigAction; sales?: ConfigAction };
  formatting: {
    topupErrorConfirmMessage?: string;
    packageErrorConfirmMessage?: string;
    /** For a failure that the server gave no message for. */
    successErrorMessageDescription?: string;
  };
}

@Injectable({ providedIn: 'root' })
export class ProductPurchaseErrorService {
  private readonly documentsService = inject(DocumentsService);
  private readonly utilsService = inject(UtilsService);

  async getProductPurchaseErrorConfig(): Promise<ProductPurchaseErrorConfig> {
    const document = await this.documentsService.read(environment.endpoints.sales.getProductPurchaseErrorConfig);
    const form = (name: string) => this.utilsService.findFormObject(document, name);
    const formatting = (key: string) => this.utilsService.findFormatting(document, key);
    return {
      form: {
        error: form('error'),
        errorMessage: form('error_message'),
        errorMessageDescription: form('error_message_description'),
      },
      actions: {
        retry: this.utilsService.findAction(document, 'retry'),
        sales: this.utilsService.findAction(document, 'sales'),
      },
      formatting: {
        topupErrorConfirmMessage: formatting('topup_error_confirm_message'),
        packageErrorConfirmMessage: formatting('package_error_confirm_message'),
        successErrorMessageDescription: formatting('success_error_message_description'),
      },
    };
  }
}
