import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { formatMask } from '@core/format/masks';
import { ResponseEnvelope } from '@core/http/response-envelope';
import { ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { CatalogProduct } from '../catalog/catalog-product';
import { PhoneNumberService } from '../phone-number/phone-number.service';
import { AfterSaleService, soldProduct } from './after-sale.service';
import { ProductPurchaseInProgressService } from './product-purchase-in-progress.service';

interface ProgressMessage {
  message?: string;
  description?: string;
}

/** The sale that nobody can tell about. */
const unknownSale: ProgressMessage = {
  message: 'No sabemos si la venta se hizo',
  description: 'Revisa tus transacciones antes de venderla otra vez.',
};

/** The backend is still at the sale, or nobody knows how it ended. */
@Component({
  selector: 'kv-product-purchase-in-progress',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="unknown"
      [home]="home"
      [picture]="moduleConfig?.forms?.['title']?.icon?.url"
      [heading]="responseFormatted.message"
      [message]="responseFormatted.description"
      [rows]="rows"
      [buttons]="buttons"
    />
  `,
})
export class ProductPurchaseInProgressPage implements OnInit {
  /** The backend's word; without one nobody knows whether the product was sold. */
  @Input() response?: ResponseEnvelope['response'];
  @Input() item?: CatalogProduct;
  /** The backend gave up waiting: the ticket helps to find the sale later. */
  @Input() showDetail = false;
  /** The receiver as typed, then as shown. */
  @Input() phone?: string;
  /** The price as the retailer confirmed it. */
  @Input() price?: string;

  protected moduleConfig?: MappedModule;
  protected responseFormatted: ProgressMessage = {};

  private readonly afterSaleService = inject(AfterSaleService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly productPurchaseInProgressService = inject(ProductPurchaseInProgressService);
  private readonly utilsService = inject(UtilsService);

  async ngOnInit(): Promise<void> {
    this.phoneNumberService.resetValue();
    this.responseFormatted = this.response ? this.readMessage() : unknownSale;
    try {
      this.moduleConfig = await this.productPurchaseInProgressService.getModuleConfig();
      this.phone = formatMask(this.phone, this.moduleConfig.formatting['msisdn_mask']?.value);
    } catch {
      // The message and the ways on don't depend on it.
      this.phone = formatMask(this.phone, this.phoneNumberService.config?.formatting.mask);
    }
    this.report();
  }

  protected readonly home = () => this.onClickGoToHome();

  protected readonly buttons: ResultButton[] = [
    { label: 'VER MIS TRANSACCIONES', toReports: true, run: () => this.onClickGoToTransactions() },
    { label: 'VOLVER A INICIO', run: this.home },
  ];

  /** Whoever looks for the sale among the transactions needs it, so it doesn't depend on the configuration. */
  protected get rows(): TicketRow[] {
    if (!this.showDetail) return [];
    const { phone, product, purchase_total: total } = this.moduleConfig?.forms ?? {};
    const isShown = (object?: FormObject) => !this.moduleConfig || !!object?.show;
    return [
      ...(isShown(phone) ? [{ label: phone?.label ?? 'Número', value: this.phone }] : []),
      ...(isShown(product) ? [{ label: product?.label ?? 'Producto', value: this.item?.name.formattedValue }] : []),
      ...(!this.moduleConfig || total ? [{ label: total?.label ?? 'Total', value: this.total, isMoney: true }] : []),
    ];
  }

  private get total(): string | undefined {
    const currency = this.moduleConfig?.formatting['display_currency']?.value;
    return currency ? currency + (this.item?.price.formattedValue ?? '') : this.price;
  }

  protected onClickGoToTransactions(): Promise<void> {
    return this.afterSaleService.goToTransactions();
  }

  protected onClickGoToHome(): Promise<void> {
    return this.afterSaleService.goToSales();
  }

  /** The text is JSON with both parts; any other text is the explanation itself. */
  private readMessage(): ProgressMessage {
    const { value, formattedValue } = this.response?.result?.result_message ?? {};
    try {
      const parsed: unknown = JSON.parse(formattedValue ?? '');
      if (parsed && typeof parsed === 'object') return parsed;
    } catch {
      // Plain text.
    }
    return { message: 'Venta en proceso', description: formattedValue || value };
  }

  private report(): void {
    const { item } = this;
    const result = this.response?.result;
    if (!item) return;
    void this.analyticsService.track('Order Failed', {
      ...soldProduct(item),
      error_message: result?.result_message?.value,
      msisdn: this.utilsService.formatPhoneNumberWithIndicative(this.phone),
      error_id: result?.code,
      failure_reason: '',
      order_type: '',
      product_label: this.analyticsService.currentProductLabel,
    });
  }
}
