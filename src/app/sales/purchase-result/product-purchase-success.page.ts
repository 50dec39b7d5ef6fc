/*
 * Shows the ticket of a sale that went through and reports the sale once, when the page starts.
 * The ticket and the product come in as inputs, while texts, labels and visibility come from a
 * configuration document that is read meanwhile. The getters derive what the result component
 * shows from both, and each copes with a configuration that isn't there. Both ways out clear the
 * Medallia transaction data before they leave.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { Loading } from '@core/loading';
import { ProductKind } from '@core/constants/constants';
import { MedalliaService } from '@core/analytics/medallia.service';
import { ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { CatalogProduct } from '../catalog/catalog-product';
import { PhoneNumberService } from '../phone-number/phone-number.service';
import { verifyShowData } from '../product-detail/verify-show-data';
import { AfterSaleService, soldProduct } from './after-sale.service';
import { ProductPurchaseSuccessConfig, ProductPurchaseSuccessService } from './product-purchase-success.service';
import { SaleTicket } from './sale-ticket';

@Component({
  selector: 'kv-product-purchase-success',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="done"
      [home]="home"
      [document]="document"
      [picture]="picture"
      [heading]="title"
      [ownWords]="{ heading: 'Venta exitosa', rows: plainTicket }"
      [message]="message"
      [rows]="rows"
      [buttons]="buttons"
    />
  `,
})
export class ProductPurchaseSuccessPage implements OnInit {
  @Input() res?: SaleTicket;
  @Input() item?: CatalogProduct;

  /**
   * The arrow uses the service only when load() runs it from ngOnInit. By then the injected fields
   * further down are set, which they aren't yet on this line.
   */
  protected readonly document = new Loading(() => this.productPurchaseSuccessService.getProductPurchaseSuccessConfig());

  private readonly afterSaleService = inject(AfterSaleService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly productPurchaseSuccessService = inject(ProductPurchaseSuccessService);
  private readonly utilsService = inject(UtilsService);

  ngOnInit(): void {
    // The next sale must never start with this customer, whatever the reads below come to.
    this.phoneNumberService.resetValue();
    void this.document.load();
    // Doesn't wait for the document, so a slow or failed read neither delays nor loses the report.
    this.report();
  }

  protected get config(): ProductPurchaseSuccessConfig | undefined {
    return this.document.value;
  }

  /** What the customer asks for, where the texts of the page could not be read. */
  protected get plainTicket(): TicketRow[] {
    return [
      { label: 'Número', value: this.res?.phone?.formattedValue },
      { label: 'Producto', value: this.res?.product_name?.formattedValue },
      { label: 'Total', value: this.res?.price?.formattedValue, isMoney: true },
    ];
  }

  /**
   * An arrow property keeps `this` when the result component calls it, and gives the template the
   * same function on each check.
   */
  protected readonly home = () => this.goToSalesPage();

  protected get picture(): string | undefined | false {
    const { confirm } = this.config?.form ?? {};
    // Tells two absences apart: false when the configuration hides the picture, undefined when
    // there is no configuration yet or no icon in it.
    return this.config && !this.shows(confirm) ? false : confirm?.icon?.url;
  }

  protected get message(): string | undefined {
    const { form, formatting } = this.config ?? {};
    return this.shows(form?.confirmMessageDescription) ? formatting?.successConfirmMessageDescription : undefined;
  }

  /** One way out always stays. */
  protected get buttons(): ResultButton[] {
    const { sales, report } = this.config?.actions ?? {};
    // Without a configuration both buttons show. With one, a hidden `sales` and a shown `report`
    // leave only the transactions; if both are hidden, the way home comes back, because its
    // condition also holds whenever `report` isn't shown.
    const offersReports = !this.config || report?.show;
    return [
      ...(sales?.show || !report?.show ? [{ label: 'VOLVER A INICIO', run: this.home }] : []),
      ...(offersReports
        ? [{ label: 'VER MIS TRANSACCIONES', toReports: true, run: () => this.goToTransactions() }]
        : []),
    ];
  }

  /**
   * The heading depends on the kind of product: a recharge and a package have their own texts. Any
   * other kind, a missing item or a hidden confirmMessage gives undefined.
   */
  protected get title(): string | undefined {
    if (!this.config) return undefined;
    const { form, formatting } = this.config;
    if (!this.shows(form.confirmMessage)) return undefined;
    if (this.item?.type.value === ProductKind.recharge) return formatting.topupSuccessConfirmMessage;
    return this.item?.type.value === ProductKind.package ? formatting.packageSuccessConfirmMessage : undefined;
  }

  protected get rows(): TicketRow[] {
    const { res } = this;
    if (!this.config) return [];
    const { form } = this.config;
    // The currency is the label of a form object, not part of the price: "C$" and "1.500,00" give
    // "C$1.500,00". A missing part counts as empty text, so "undefined" never gets into the total.
    const total = (form.productPriceCurrency?.label ?? '') + (res?.price?.formattedValue ?? '');
    // Gives a list of one row or none, so that spreading it below leaves no gap for a hidden row.
    const row = (object: FormObject | undefined, value: string | undefined, shown: boolean | undefined) =>
      shown ? [{ label: object?.label, value }] : [];
    // Depends on the configuration alone: a shown row stays even when the ticket has no value for
    // it.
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
      ...always(form.purchaseTotal, total).map((row) => ({ ...row, isMoney: true })),
    ];
  }

  /**
   * A missing object counts as hidden. One with a `type` parameter shows only for products of that
   * type, so the answer can differ between a recharge and a package.
   */
  protected shows(object: FormObject | undefined): boolean {
    return verifyShowData(object, this.item);
  }

  /**
   * The click is tracked after the navigation has succeeded; if goToSales rejects, no event is
   * sent.
   */
  protected async goToSalesPage(): Promise<void> {
    this.medalliaService.clearTransactionData();
    await this.afterSaleService.goToSales();
    void this.analyticsService.track('Link Clicked', { flag: 'home' });
  }

  protected async goToTransactions(): Promise<void> {
    this.medalliaService.clearTransactionData();
    await this.afterSaleService.goToTransactions();
  }

  private report(): void {
    const { item, res } = this;
    // Both inputs are optional, but the event needs the product from one and the number from the
    // other. Without either, nothing is reported and the page still shows.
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
