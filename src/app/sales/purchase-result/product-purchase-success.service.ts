/*
 * Reads the configuration document of the page for a completed sale. The view below names the
 * parts that the page uses, and the page's type follows from it.
 */
import { Injectable, inject } from '@angular/core';

import { DocumentView, action, formObject, formatting } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';

/**
 * Left are the names used in code, right the keys of the server's document. A changed key on the
 * right touches nothing else, while a renamed property must be followed in the page.
 * `productPriceCurrency` is no row of the ticket: the page puts its label before the price.
 */
const view = {
  form: {
    confirm: formObject('confirm'),
    confirmMessage: formObject('confirm_message'),
    confirmMessageDescription: formObject('confirm_message_description'),
    phone: formObject('phone'),
    product: formObject('product'),
    productValidity: formObject('product_validity'),
    date: formObject('date'),
    idTransaction: formObject('id_transaction'),
    paymentMethod: formObject('payment_method'),
    purchaseTotal: formObject('purchase_total'),
    productPriceCurrency: formObject('product_price_currency'),
  },
  actions: { sales: action('sales'), report: action('report') },
  formatting: {
    topupSuccessConfirmMessage: formatting('topup_success_confirm_message'),
    packageSuccessConfirmMessage: formatting('package_success_confirm_message'),
    successConfirmMessageDescription: formatting('success_confirm_message_description'),
  },
};
export type ProductPurchaseSuccessConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class ProductPurchaseSuccessService {
  private readonly documentsService = inject(DocumentsService);

  /**
   * Doesn't catch a failed read; the page calls this through its Loading, and has a plain ticket
   * for that case.
   */
  getProductPurchaseSuccessConfig(): Promise<ProductPurchaseSuccessConfig> {
    return this.documentsService.view(environment.endpoints.sales.getProductPurchaseSuccessConfig, view, {
      showToast: false,
    });
  }
}
