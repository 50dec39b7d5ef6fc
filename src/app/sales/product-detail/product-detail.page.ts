/*
 * Takes one checkout from opening to sale. Once the documents are there, a wallet sale that was
 * already confirmed is made at once; otherwise offers may open and the store's balance is checked.
 * The confirm button and an accepted offer meet in onClickConfirm, which asks for a wallet login
 * where needed and ends in processPurchase. Product and receiver can change during a wait, so
 * methods that wait take hold of them first. Two states bar further steps: isLoading for a while,
 * closed for good.
 */
import { Component, ElementRef, Input, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { FormObject } from '@core/config/configuration-document';
import { environment } from '@core/environment/environment';
import { Loading } from '@core/loading';
import { DoubleTapService } from '@core/modals/double-tap.service';
import { onBack } from '@core/modals/on-back';
import { ScreenTaps } from '@core/modals/screen-taps';
import { BackgroundComponent } from '@kit/background/background.component';
import { FitComponent } from '@kit/fit/fit.component';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { AuthMfsService } from '@session/wallet-login/auth-mfs.service';
import { WalletAccessService } from '@session/wallet-login/wallet-access.service';
import { BalanceOrTitleComponent } from '@session/balance/balance-or-title.component';
import { CatalogProduct } from '../catalog/catalog-product';
import { CheckoutOffersService } from '../offers/checkout-offers.service';
import { PhoneNumberComponent } from '../phone-number/phone-number.component';
import { NumberEntry, PhoneNumberService } from '../phone-number/phone-number.service';
import { PromotionsComponent } from '../promotions/promotions.component';
import { CheckoutResult, SaleScreensService } from '../sale-screens.service';
import { SalesService } from '../sales-tab/sales.service';
import { BalanceWarningService } from './balance-warning.service';
import { CheckoutProductComponent } from './checkout-product.component';
import { CheckoutReportsService } from './checkout-reports.service';
import { ProductDetailConfig, ProductDetailService } from './product-detail.service';
import { PurchaseService } from './purchase.service';
import { verifyShowData } from './verify-show-data';

/** The checkout of one product. */
@Component({
  selector: 'kv-product-detail',
  imports: [
    BackgroundComponent,
    BalanceOrTitleComponent,
    CheckoutProductComponent,
    FitComponent,
    IconComponent,
    IonButton,
    IonContent,
    IonFooter,
    LoadFailedComponent,
    PhoneNumberComponent,
    PromotionsComponent,
    SkeletonComponent,
  ],
  providers: [BalanceWarningService, CheckoutOffersService],
  templateUrl: './product-detail.page.html',
  styleUrl: './product-detail.page.scss',
})
export class ProductDetailPage implements OnInit {
  /**
   * An accepted offer replaces it, and price, receiver and customer kind follow, as their getters
   * read it afresh.
   */
  @Input() item?: CatalogProduct;
  /** Makes the modal's id its own where one checkout opens over another. */
  @Input() idProduct = '';
  /**
   * When set, this checkout opens no offers of its own.
   */
  @Input() fromNBO = false;

  /** A sale is on its way: no second one starts. */
  protected isLoading = false;
  protected showMessage = false;
  /** Each change moves the focus into the number. */
  protected setFocus = false;

  /**
   * This and the offers are provided by the component, so a warning dismissed in one checkout
   * doesn't silence the next one's.
   */
  protected readonly balanceWarning = inject(BalanceWarningService);
  protected readonly offers = inject(CheckoutOffersService);
  /**
   * Loaded together, and one failure fails them all, so the page never works with a configuration
   * but no menu.
   */
  protected readonly documents = new Loading(async () => {
    const [config, salesMenu, menu] = await Promise.all([
      this.productDetailService.getConfig(),
      this.salesService.getSalesConfig(),
      this.productDetailService.getMenu(),
    ]);
    return { config, salesMenu, menu };
  });

  private readonly authMfsService = inject(AuthMfsService);
  private readonly checkoutReportsService = inject(CheckoutReportsService);
  private readonly doubleTapService = inject(DoubleTapService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly productDetailService = inject(ProductDetailService);
  private readonly purchaseService = inject(PurchaseService);
  private readonly saleScreensService = inject(SaleScreensService);
  private readonly salesService = inject(SalesService);
  private readonly walletAccessService = inject(WalletAccessService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly taps = new ScreenTaps();
  /**
   * Never set back: a checkout that has begun to close stays barred.
   */
  private closing = false;

  constructor() {
    onBack(() => void this.goBack());
  }

  async ngOnInit(): Promise<void> {
    this.checkoutReportsService.opened();
    // Over also where the documents fail: the next checkout must not make this sale.
    const isConfirmed = this.item && this.authMfsService.takeConfirmedSale(this.item);
    await this.load(isConfirmed);
    // Opened by its address, it has nothing to sell.
    if (!this.item) await this.close();
  }

  /** Whatever is tapped then was not meant for it. */
  private get closed(): boolean {
    return this.closing || this.taps.left;
  }

  protected get config(): ProductDetailConfig | undefined {
    return this.documents.value?.config;
  }

  /** A TV customer is named by a code, not by a phone number. */
  protected get isTVD(): boolean {
    const category = this.item?.category_product.value;
    const television = this.config?.dataObjects?.frontend?.dth_category_name;
    // The check for a category comes first, because two missing names would be equal and make any
    // such product a TV product. Case doesn't matter: 'Tv' matches 'TV'.
    return !!category && category.toLowerCase() === television?.toLowerCase();
  }

  /**
   * Undefined until something has been typed or reset. The entry lives in a service shared by the
   * whole app, not in this page.
   */
  protected get receiver(): NumberEntry | undefined {
    return this.isTVD ? this.phoneNumberService.code : this.phoneNumberService.phone;
  }

  /**
   * A missing part adds nothing: '$' and '5.00' give '$5.00', and without a label it is '5.00'.
   */
  protected get price(): string {
    return (this.config?.form.productPriceCurrency?.label ?? '') + (this.item?.price.formattedValue ?? '');
  }

  protected shows(object: FormObject | undefined): boolean {
    return verifyShowData(object, this.item);
  }

  /**
   * Called without isConfirmed, it never goes straight to the sale.
   */
  protected async load(isConfirmed?: Promise<boolean>): Promise<void> {
    const [documents, mayBuy] = await Promise.all([this.documents.load(), isConfirmed]);
    const { item } = this;
    // The page may have been left during the wait, and must then neither report a start nor open
    // offers.
    if (!documents || !item || this.closed) return;
    this.report('Checkout Started');
    // The login type stands in the configuration, so this can't be asked before the documents are
    // loaded.
    if (this.fromWallet && mayBuy) {
      await this.processPurchase();
      return;
    }
    // Not waited for, so the balance check runs while offers are being looked up.
    if (!this.fromNBO) void this.offers.open(item, documents.menu, (offer) => this.takeOffer(offer));
    if (!this.fromWallet) await this.balanceWarning.validateBalance(item.price.value);
  }

  /**
   * Back does nothing during a sale. The sale itself calls close directly, since isLoading is
   * still true when it has succeeded.
   */
  protected async goBack(): Promise<void> {
    if (!this.isLoading) await this.close();
  }

  protected async close(result?: CheckoutResult): Promise<void> {
    if (this.closed) return;
    // Set before the first wait, so a second call made meanwhile returns above.
    this.closing = true;
    this.offers.stop();
    await this.saleScreensService.close(this.element, result);
  }

  protected async onClickConfirm(tap?: MouseEvent): Promise<void> {
    // An accepted offer comes here without a tap, and so skips the double tap check.
    if (this.isLoading || this.closed || (tap && this.doubleTapService.isSecondHalf(tap))) return;
    const { phone } = this.phoneNumberService;
    // Not waited for: the list swallows its own failures, so the sale goes on whatever becomes of
    // it.
    if (phone?.value) void this.phoneNumberService.setListMostUsedNumbers(phone.value);
    this.offers.stop();
    if (!this.fromWallet || (await this.hasWalletLogin())) await this.processPurchase();
  }

  private takeOffer(offer: CatalogProduct): void {
    // The product must change before confirming, because the whole way to the sale reads it from
    // here.
    this.item = offer;
    void this.onClickConfirm();
  }

  /** The retailer pays from the mobile wallet, which has a login of its own. */
  private get fromWallet(): boolean {
    return this.walletAccessService.isNeeded(this.parameter('login_type'));
  }

  private parameter(name: string): string | undefined {
    return this.config?.dataObjects?.frontend?.parameters?.find(({ key }) => key === name)?.value;
  }

  /** Logs in at the wallet where the login has lapsed or the price asks for a new one. */
  private async hasWalletLogin(): Promise<boolean> {
    const { item, receiver } = this;
    if (!item) return false;
    const sale = { item, phone_number: receiver?.value, isCode: this.isTVD, type: item.type.value };
    this.isLoading = true;
    // The promise is wrapped in an object because await would otherwise unwrap it too, and the
    // button would stay blocked until the login ended.
    let login: { succeeded: Promise<boolean> };
    try {
      // With a limit of 50, a price of 50 lets the last login count and 51 doesn't. A missing
      // limit becomes NaN, which no price is below, so a new login is asked for.
      login = await this.walletAccessService.enter({
        lastLoginCounts: Number(item.price.value) <= Number(this.parameter('max_price_without_login')),
        fromSalePwa: environment.pwa ? sale : undefined,
      });
    } finally {
      // A login may be abandoned: the button starts the next one.
      this.isLoading = false;
    }
    const succeeded = await login.succeeded;
    // What was confirmed is bought, and nothing that has taken its place since.
    return succeeded && this.item === item && this.receiver?.value === receiver?.value;
  }

  private async processPurchase(): Promise<void> {
    const { item, receiver, price } = this;
    // Checked again although onClickConfirm did so: during the wallet login another sale may have
    // started or the page may have closed.
    if (this.isLoading || this.closed || !item) return;
    // Nothing typed yet counts as not valid. The sale stops here before anything is reported or
    // sent.
    if (!receiver?.valid) {
      this.showMessage = true;
      this.setFocus = !this.setFocus;
      return;
    }
    // Set before the first wait, so a second tap finds it already true.
    this.isLoading = true;
    // This also keeps a balance answer that comes later from showing its warning over the result.
    this.balanceWarning.dismiss();
    this.report('Checkout Attempted');
    try {
      // Sold: this checkout never becomes usable again. Else it stays beneath, so that a retry finds all as it was.
      if (await this.purchaseService.sell({ item, receiver: receiver.value, price })) await this.close('closeModal');
    } finally {
      // Also reached when the sale throws, or the button and back would stay blocked. After a
      // sale, closing still bars the page.
      this.isLoading = false;
    }
  }

  private report(event: string): void {
    const currency = this.config?.form.productPriceCurrency?.label;
    this.checkoutReportsService.track(event, this.item, this.receiver?.value, currency);
  }
}
