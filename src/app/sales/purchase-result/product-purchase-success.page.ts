import { Component, Input, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { ProductKind } from '@core/constants/constants';
import { onBack } from '@core/modals/on-back';
import { MedalliaService } from '@core/analytics/medallia.service';
import { BalanceService } from '@session/balance/balance.service';
import { CatalogProduct } from '../catalog/catalog-product';
import { PhoneNumberService } from '../phone-number/phone-number.service';
import { verifyShowData } from '../product-detail/verify-show-data';
import { AfterSaleService, soldProduct } from './after-sale.service';
import { ProductPurchaseSuccessConfig, ProductPurchaseSuccessService } from './product-purchase-success.service';
import { SaleTicket } from './sale-ticket';

@Component({
  selector: 'kv-product-purchase-success',
  imports: [IonButton, IonContent, IonFooter],
  templateUrl: './product-purchase-success.page.html',
  styleUrl: './purchase-result.scss',
})
export class ProductPurchaseSuccessPage implements OnInit {
  @Input() res?: SaleTicket;
  @Input() item?: CatalogProduct;

  protected config?: ProductPurchaseSuccessConfig;
  protected failed = false;

  private readonly afterSaleService = inject(AfterSaleService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly balanceService = inject(BalanceService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly productPurchaseSuccessService = inject(ProductPurchaseSuccessService);
  private readonly utilsService = inject(UtilsService);

  constructor() {
    onBack(() => void this.goToSalesPage());
  }

  ngOnInit(): void {
    // The next sale must never start with this customer, whatever the reads below come to.
    this.phoneNumberService.resetValue();
    void this.loadConfig();
    void this.balanceService.renewBalance();
    this.report();
  }

  protected get title(): string | undefined {
    if (!this.config) return this.failed ? 'Venta exitosa' : undefined;
    const { form, formatting } = this.config;
    if (!this.shows(form.confirmMessage)) return undefined;
    if (this.item?.type.value === ProductKind.recharge) return formatting.topupSuccessConfirmMessage;
    return this.item?.type.value === ProductKind.package ? formatting.packageSuccessConfirmMessage : undefined;
  }

  protected get rows(): { label?: string; value?: string }[] {
    if (!this.config) return [];
    const { form } = this.config;
    const { res } = this;
    const total = (form.productPriceCurrency?.label ?? '') + (res?.price?.formattedValue ?? '');
    const row = (object: FormObject | undefined, value: string | undefined, shown: boolean | undefined) =>
      shown ? [{ label: object?.label, value }] : [];
    const always = (object: FormObject | undefined, value: string | undefined) =>
      row(object, value, this.shows(object));
    /** For what not every sale has. */
    const whenGiven = (object: FormObject | undefined, value: string | undefined) =>
      row(object, value, object?.show && !!value);
    return [
      ...always(form.phone, res?.phone?.formattedValue),
      ...always(form.product, res?.product_name?.formattedValue),
      ...always(form.productValidity, res?.product_validity?.formattedValue),
      ...always(form.date, res?.date?.formattedValue),
      ...whenGiven(form.idTransaction, res?.id_transaction?.formattedValue),
      ...whenGiven(form.paymentMethod, res?.payment_method?.formattedValue),
      ...always(form.purchaseTotal, total),
    ];
  }

  protected shows(object: FormObject | undefined): boolean {
    return verifyShowData(object, this.item);
  }

  protected async goToSalesPage(): Promise<void> {
    this.medalliaService.clearTransactionData();
    await this.afterSaleService.goToSales();
    void this.analyticsService.track('Link Clicked', { flag: 'home' });
  }

  protected async goToTransactions(): Promise<void> {
    this.medalliaService.clearTransactionData();
    await this.afterSaleService.goToTransactions();
  }

  private async loadConfig(): Promise<void> {
    try {
      this.config = await this.productPurchaseSuccessService.getProductPurchaseSuccessConfig();
    } catch {
      this.failed = true;
    }
  }

  private report(): void {
    const { item, res } = this;
    if (!item || !res) return;
    const { successfulSale } = this.medalliaService.screenNames;
    void this.analyticsService.pageOrScreen('Venta exitosa');
    this.medalliaService.setScreenName(successfulSale);
    this.medalliaService.setTransactionData(res.product_type?.value, 'SUCCESS', res.name?.value);
    void this.analyticsService.track('Order Completed', {
      ...soldProduct(item),
      revenue: '',
      discount: '',
      product_label: this.analyticsService.currentProductLabel,
      payment_method: 'balance',
      national_id: '',
      national_id_type: '',
      ekyc_check: '',
      msisdn: this.utilsService.formatPhoneNumberWithIndicative(res.phone?.formattedValue),
      poa_msisdn: '',
      verification_method: 'otp',
      plan_type: '',
      order_id: '',
    });
  }
}
