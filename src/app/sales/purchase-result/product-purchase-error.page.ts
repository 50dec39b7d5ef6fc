/*
 * Tells the seller that a sale failed and offers a retry or the way home. Words, picture and
 * buttons follow a configuration document, with fallbacks that keep the page usable until it has
 * come. Opening the page starts that load and reports the failure without waiting for it. Both
 * ways out clear the transaction data for Medallia and close before they track the click; a retry
 * closes just this page, the way home the whole sale.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { ProductKind } from '@core/constants/constants';
import { ResponseResult } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { MedalliaService } from '@core/analytics/medallia.service';
import { ResultButton, ResultComponent } from '@kit/result/result.component';
import { CatalogProduct } from '../catalog/catalog-product';
import { PhoneNumberService } from '../phone-number/phone-number.service';
import { AfterSaleService, soldProduct } from './after-sale.service';
import { ProductPurchaseErrorConfig, ProductPurchaseErrorService } from './product-purchase-error.service';

@Component({
  selector: 'kv-product-purchase-error',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="failed"
      [home]="home"
      [document]="document"
      [picture]="picture"
      [heading]="getErrorMessage()"
      [ownWords]="{ heading: 'Venta fallida' }"
      [message]="getErrorMessageDescription()"
      [buttons]="buttons"
    />
  `,
})
export class ProductPurchaseErrorPage implements OnInit {
  @Input() item?: CatalogProduct;
  @Input() errorMessage?: string;
  @Input() serverError?: ResponseResult;
  /** The receiver, as typed. */
  @Input() phone?: string;

  /**
   * The function uses a service field that is set further down, so it must not run during
   * construction; ngOnInit starts it.
   */
  protected readonly document = new Loading(() => this.productPurchaseErrorService.getProductPurchaseErrorConfig());

  private readonly afterSaleService = inject(AfterSaleService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly modalsService = inject(ModalsService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly productPurchaseErrorService = inject(ProductPurchaseErrorService);
  private readonly utilsService = inject(UtilsService);

  ngOnInit(): void {
    void this.document.load();
    this.report();
  }

  protected get config(): ProductPurchaseErrorConfig | undefined {
    // Undefined as long as no document is there, a case that the getters below each handle.
    return this.document.value;
  }

  /**
   * An arrow function, because it is handed over as a value, to the result and to a button, and
   * must keep its this.
   */
  protected readonly home = () => this.goToSalesPage();

  protected get picture(): string | undefined | false {
    const { error } = this.config?.form ?? {};
    // False means that the document wants no picture; undefined means that no address is known,
    // for want of a document or of an icon.
    return this.config && !error?.show ? false : error?.icon?.url;
  }

  /** One way out always stays. */
  protected get buttons(): ResultButton[] {
    const { retry, sales } = this.config?.actions ?? {};
    // Home gives way only when the document hides it and shows the retry. If it hides both, home
    // stays as the single button; without a document both are there.
    const isHomeShown = !this.config || sales?.show || !retry?.show;
    return [
      ...(!this.config || retry?.show ? [{ label: 'VOLVER A INTENTAR', run: () => this.goToProductDetail() }] : []),
      ...(isHomeShown ? [{ label: 'IR AL INICIO', run: this.home }] : []),
    ];
  }

  protected getErrorMessage(): string | undefined {
    if (!this.config) return undefined;
    const { form, formatting } = this.config;
    if (!form.errorMessage?.show) return undefined;
    // The heading depends on the kind of product; another kind, or no item at all, gives none.
    if (this.item?.type.value === ProductKind.recharge) return formatting.topupErrorConfirmMessage;
    return this.item?.type.value === ProductKind.package ? formatting.packageErrorConfirmMessage : undefined;
  }

  protected getErrorMessageDescription(): string | undefined {
    // A document that hides the description also hides an errorMessage that was passed in.
    if (this.config && !this.config.form.errorMessageDescription?.show) return undefined;
    // The message passed in comes first, then the document's text, and the fixed sentence only
    // where that text is null or undefined.
    return this.errorMessage || (this.config?.formatting.successErrorMessageDescription ?? 'Inténtalo de nuevo.');
  }

  /** Back to the checkout, which still has the number. */
  protected async goToProductDetail(): Promise<void> {
    this.medalliaService.clearTransactionData();
    await this.modalsService.closeModal('errorPage');
    void this.analyticsService.track('Link Clicked', { flag: 'retry' });
  }

  protected async goToSalesPage(): Promise<void> {
    this.medalliaService.clearTransactionData();
    // Only this way out resets the number; a retry needs it in the checkout.
    this.phoneNumberService.resetValue();
    await this.afterSaleService.goToSales();
    void this.analyticsService.track('Link Clicked', { flag: 'home' });
  }

  private report(): void {
    const { item, serverError } = this;
    // The events describe the product, so without one nothing is reported.
    if (!item) return;
    void this.analyticsService.pageOrScreen('Venta fallida');
    this.medalliaService.setScreenName(this.medalliaService.screenNames.failedSale);
    this.medalliaService.setTransactionData(item.type.formattedValue, 'ERROR', '');
    // Carries the message and code of the server's answer, not the errorMessage shown on the page;
    // without a serverError both are undefined.
    void this.analyticsService.track('Order Failed', {
      ...soldProduct(item),
      revenue: '',
      order_id: '',
      error_message: serverError?.result_message?.value,
      error_type: '',
      msisdn: this.utilsService.formatPhoneNumberWithIndicative(this.phone),
      error_id: serverError?.code,
      failure_reason: '',
      order_type: '',
      product_label: this.analyticsService.currentProductLabel,
    });
  }
}
