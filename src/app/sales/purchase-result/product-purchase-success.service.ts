import { Injectable, inject } from '@angular/core';

import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';

export interface ProductPurchaseSuccessConfig {
  form: {
    confirm?: FormObject;
    confirmMessage?: FormObject;
    confirmMessageDescription?: FormObject;
    phone?: FormObject;
    product?: FormObject;
    productValidity?: FormObject;
    date?: FormObject;
    idTransaction?: FormObject;
    paymentMethod?: FormObject;
    purchaseTotal?: FormObject;
    productPriceCurrency?: FormObject;
  };
  actions: { sales?: ConfigAction; report?: ConfigAction };
  formatting: {
    topupSuccessConfirmMessage?: string;
    packageSuccessConfirmMessage?: string;
    successConfirmMessageDescription?: string;
  };
}

@Injectable({ providedIn: 'root' })
export class ProductPurchaseSuccessService {
  private readonly documentsService = inject(DocumentsService);
  private readonly utilsService = inject(UtilsService);

  async getProductPurchaseSuccessConfig(): Promise<ProductPurchaseSuccessConfig> {
    const document = await this.documentsService.read(environment.endpoints.sales.getProductPurchaseSuccessConfig);
    const form = (name: string) => this.utilsService.findFormObject(document, name);
    const formatting = (key: string) => this.utilsService.findFormatting(document, key);
    return {
      form: {
        confirm: form('confirm'),
        confirmMessage: form('confirm_message'),
        confirmMessageDescription: form('confirm_message_description'),
        phone: form('phone'),
        product: form('product'),
        productValidity: form('product_validity'),
        date: form('date'),
        idTransaction: form('id_transaction'),
        paymentMethod: form('payment_method'),
        purchaseTotal: form('purchase_total'),
        productPriceCurrency: form('product_price_currency'),
      },
      actions: {
        sales: this.utilsService.findAction(document, 'sales'),
        report: this.utilsService.findAction(document, 'report'),
      },
      formatting: {
        topupSuccessConfirmMessage: formatting('topup_success_confirm_message'),
        packageSuccessConfirmMessage: formatting('package_success_confirm_message'),
        successConfirmMessageDescription: formatting('success_confirm_message_description'),
      },
    };
  }
}
