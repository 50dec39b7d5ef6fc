import { Component, Input, OnDestroy, OnInit, inject } from '@angular/core';
import { Router } from '@angular/router';
import { ModalController } from '@ionic/angular/modal-controller';
import { Platform } from '@ionic/angular/platform';
import { ToastController } from '@ionic/angular/toast-controller';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { afterPaint } from '@core/after-paint';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { MappedMenu } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { DoubleTapService } from '@core/modals/double-tap.service';
import { ModalsService } from '@core/modals/modals.service';
import { MedalliaService } from '@core/analytics/medallia.service';
import { BackgroundComponent } from '@kit/background/background.component';
import { TagComponent } from '@kit/tag/tag.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { AuthMfsService } from '@session/wallet-login/auth-mfs.service';
import { BalanceComponent } from '@session/balance/balance.component';
import { BalanceService } from '@session/balance/balance.service';
import { CatalogProduct, ProductResource, sortByNumber, validityText } from '../catalog/catalog-product';
import { CheckoutOffersService } from '../offers/checkout-offers.service';
import { NextBestOfferService } from '../offers/next-best-offer.service';
import { PhoneNumberComponent } from '../phone-number/phone-number.component';
import { NumberEntry, PhoneNumberService } from '../phone-number/phone-number.service';
import { PromotionsComponent } from '../promotions/promotions.component';
import { PurchaseResultsService } from '../purchase-result/purchase-results.service';
import { SaleTicket } from '../purchase-result/sale-ticket';
import { CheckoutResult } from '../sale-screens.service';
import { SalesMenu, SalesService } from '../sales-tab/sales.service';
import { ProductDetailConfig, ProductDetailService } from './product-detail.service';
import { purchaseRequest } from './purchase-request';
import { verifyShowData } from './verify-show-data';

/** The checkout of one product. */
@Component({
  selector: 'kv-product-detail',
  imports: [
    BackgroundComponent,
    BalanceComponent,
    IonButton,
    IonContent,
    IonFooter,
    PhoneNumberComponent,
    PromotionsComponent,
    TagComponent,
    TitleHeaderComponent,
  ],
  providers: [CheckoutOffersService],
  templateUrl: './product-detail.page.html',
  styleUrl: './product-detail.page.scss',
})
export class ProductDetailPage implements OnInit, OnDestroy {
  @Input() item?: CatalogProduct;
  /** Makes the modal's id its own where one checkout opens over another. */
  @Input() idProduct = '';
  @Input() fromNBO = false;

  protected config?: ProductDetailConfig;
  protected salesMenu?: SalesMenu;
  /** A sale is on its way: no second one starts. */
  protected isLoading = false;
  protected showMessage = false;
  /** Each change moves the focus into the number. */
  protected setFocus = false;
  protected lowBalance = false;

  protected readonly checkoutOffersService = inject(CheckoutOffersService);
  protected readonly nextBestOfferService = inject(NextBestOfferService);

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authMfsService = inject(AuthMfsService);
  private readonly balanceService = inject(BalanceService);
  private readonly doubleTapService = inject(DoubleTapService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly modalController = inject(ModalController);
  private readonly modalsService = inject(ModalsService);
  private readonly platform = inject(Platform);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly productDetailService = inject(ProductDetailService);
  private readonly purchaseResultsService = inject(PurchaseResultsService);
  private readonly router = inject(Router);
  private readonly salesService = inject(SalesService);
  private readonly sharedService = inject(SharedService);
  private readonly toastController = inject(ToastController);
  private closed = false;

  async ngOnInit(): Promise<void> {
    this.modalsService.addModal(this.modalId);
    void this.analyticsService.pageOrScreen('Confirmar transacción');
    this.medalliaService.setScreenName(this.medalliaService.screenNames.confirmTransaction);
    this.nextBestOfferService.checkoutDestroyed = false;
    const { item } = this;
    let menu: MappedMenu;
    let isConfirmed: boolean;
    try {
      [isConfirmed, this.config, this.salesMenu, menu] = await Promise.all([
        // Over also where the documents fail: the next checkout must not make this sale.
        !!item && this.authMfsService.takeConfirmedSale(item),
        this.productDetailService.getConfig(),
        this.salesService.getSalesConfig(),
        this.productDetailService.getMenu(),
      ]);
    } catch {
      // The toast has said so; the back button stays.
      return;
    }
    if (this.closed) return;
    this.sharedService.journey = 'sales';
    this.sendTrack('Checkout Started');
    if (!item) return;
    this.nextBestOfferService.currentProduct = item.id.value;
    if (this.fromWallet && isConfirmed) {
      await this.processPurchase();
      return;
    }
    if (!this.fromNBO) void this.checkoutOffersService.open(item, menu, (offer) => this.takeOffer(offer));
    if (!this.fromWallet) await this.validateBalance();
  }

  ngOnDestroy(): void {
    this.closed = true;
    this.dismissWarning();
    this.nextBestOfferService.currentProduct = undefined;
  }

  /** The number input waits for the documents, which tell what kind of customer is asked for. */
  protected get contentLoan(): boolean {
    return !!this.item && !!this.config;
  }

  /** A TV customer is named by a code, not by a phone number. */
  protected get isTVD(): boolean {
    const category = this.item?.category_product.value;
    const television = this.config?.dataObjects?.frontend?.dth_category_name;
    return !!category && category.toLowerCase() === television?.toLowerCase();
  }

  protected get receiver(): NumberEntry | undefined {
    return this.isTVD ? this.phoneNumberService.code : this.phoneNumberService.phone;
  }

  protected get resources(): ProductResource[] {
    const { show, value } = this.item?.resources ?? {};
    return show ? sortByNumber(value, ({ order }) => order).filter(({ status }) => status) : [];
  }

  protected get promotion(): string | undefined {
    const promotion = this.item?.promotions?.attributes?.[0];
    return promotion?.status?.value ? promotion.description?.formattedValue : undefined;
  }

  protected get price(): string {
    return (this.config?.form.productPriceCurrency?.label ?? '') + (this.item?.price.formattedValue ?? '');
  }

  protected get validity(): string | undefined {
    return this.item && validityText(this.item);
  }

  protected shows(object: FormObject | undefined): boolean {
    return verifyShowData(object, this.item);
  }

  protected async goBack(): Promise<void> {
    if (!this.isLoading) await this.close();
  }

  protected async close(result?: CheckoutResult): Promise<void> {
    this.checkoutOffersService.stop();
    try {
      await this.modalController.dismiss(result, undefined, this.modalId);
    } catch {
      // Opened by its address, not as a modal. Where it is closed already, the retailer has gone on from the result.
      if (!this.closed) await this.router.navigateByUrl('/tabs/sales');
    }
  }

  protected async onClickConfirm(tap?: MouseEvent): Promise<void> {
    if (this.isLoading || (tap && this.doubleTapService.isSecondHalf(tap))) return;
    const { phone } = this.phoneNumberService;
    if (phone?.value) void this.phoneNumberService.setListMostUsedNumbers(phone.value);
    this.nextBestOfferService.checkoutDestroyed = true;
    this.checkoutOffersService.stop();
    if (!this.fromWallet || (await this.hasWalletLogin())) await this.processPurchase();
  }

  private takeOffer(offer: CatalogProduct): void {
    this.item = offer;
    void this.onClickConfirm();
  }

  /** The retailer pays from the mobile wallet, which has a login of its own. */
  private get fromWallet(): boolean {
    return this.parameter('login_type')?.toLowerCase() === 'mfs';
  }

  private parameter(name: string): string | undefined {
    return this.config?.dataObjects?.frontend?.parameters?.find(({ key }) => key === name)?.value;
  }

  /** Logs in at the wallet where the login has lapsed or the price asks for a new one. */
  private async hasWalletLogin(): Promise<boolean> {
    const { item, receiver } = this;
    if (!item) return false;
    this.isLoading = true;
    let login: { succeeded: Promise<boolean> };
    try {
      const isAdmitted = Number(item.price.value) <= Number(this.parameter('max_price_without_login'));
      if (isAdmitted && (await this.authMfsService.getInTTL())) return true;
      const sale = { item, phone_number: receiver?.value, type: item.type.value };
      login = await this.authMfsService.loginFor({ fromSalePwa: environment.pwa ? sale : undefined });
    } finally {
      // A login may be abandoned: the button starts the next one.
      this.isLoading = false;
    }
    const succeeded = await login.succeeded;
    // What was confirmed is bought, and nothing that has taken its place since.
    return succeeded && !this.closed && this.item === item && this.receiver?.value === receiver?.value;
  }

  private get modalId(): string {
    return `productDetail${this.idProduct}`;
  }

  private async processPurchase(): Promise<void> {
    const { item, receiver } = this;
    if (this.isLoading || !item) return;
    if (!receiver?.valid) {
      this.showMessage = true;
      this.setFocus = !this.setFocus;
      return;
    }
    this.isLoading = true;
    await afterPaint();
    this.sendTrack('Checkout Attempted');
    let ticket: SaleTicket;
    try {
      ticket = await this.postSale(item, receiver.value);
    } catch (error) {
      // This page stays beneath, so that a retry finds everything as it was.
      await this.purchaseResultsService
        .showFailure(error, item, receiver.value)
        .finally(() => (this.isLoading = false));
      return;
    }
    // Sold: this checkout never becomes usable again.
    await this.purchaseResultsService.showSuccess(ticket, item).finally(() => this.close('closeModal'));
  }

  private async postSale(item: CatalogProduct, receiver: string): Promise<SaleTicket> {
    const backKey = this.platform.backButton.subscribeWithPriority(200, () => undefined);
    // The warning has been read, and would lie over the result.
    this.dismissWarning();
    const loading = this.sharedService.createLoading();
    void loading.then((overlay) => overlay.present());
    try {
      const request = purchaseRequest(item, receiver);
      const answer = await this.salesService.postProductPurchase<{ data: SaleTicket }>(request, item.type.value ?? '');
      return answer.response.data;
    } finally {
      backKey.unsubscribe();
      void loading.then((overlay) => overlay.dismiss());
    }
  }

  /** Only warns: the backend decides. */
  private async validateBalance(): Promise<void> {
    try {
      const { data } = await this.balanceService.getBalance();
      this.lowBalance = Number(this.item?.price.value) > Number(data?.value);
    } catch {
      return;
    }
    // Too late, it would be taken for the next product's, or for the sale's result.
    if (!this.lowBalance || this.closed || this.isLoading) return;
    await this.sharedService.presentToast({
      id: 'saldo',
      message: 'Saldo insuficiente para realizar la compra.',
      type: 'warning',
      showIcon: true,
    });
  }

  private dismissWarning(): void {
    this.toastController.dismiss(undefined, undefined, 'saldo').catch(() => undefined);
  }

  private sendTrack(event: string): void {
    const { item } = this;
    void this.analyticsService.track(event, {
      product_name: item?.name.formattedValue,
      product_id: item?.id.value,
      product_category: item?.category_product.formattedValue,
      promotion_name: item?.offer_type?.formattedValue,
      journey: 'sales',
      destination_msisdn: this.receiver?.value,
      currency: this.config?.form.productPriceCurrency?.label,
      product_price: item?.price.formattedValue,
      product_label: this.analyticsService.currentProductLabel,
      promotion_trace_id: item?.promotion_trace_id?.formattedValue,
    });
  }
}
