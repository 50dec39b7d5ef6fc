import { Component, Input, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { formatMask } from '@core/format/masks';
import { ResponseEnvelope } from '@core/http/response-envelope';
import { onBack } from '@core/modals/on-back';
import { BalanceService } from '@session/balance/balance.service';
import { CatalogProduct } from '../catalog/catalog-product';
import { PhoneNumberService } from '../phone-number/phone-number.service';
import { AfterSaleService, soldProduct } from './after-sale.service';
import { ProductPurchaseInProgressService } from './product-purchase-in-progress.service';

interface ProgressMessage {
  message?: string;
  description?: string;
}

@Component({
  selector: 'kv-product-purchase-in-progress',
  imports: [IonButton, IonContent, IonFooter],
  templateUrl: './product-purchase-in-progress.page.html',
  styleUrl: './purchase-result.scss',
})
export class ProductPurchaseInProgressPage implements OnInit {
  @Input() response?: ResponseEnvelope['response'];
  @Input() item?: CatalogProduct;
  /** The backend gave up waiting: the ticket helps to find the sale later. */
  @Input() showDetail = false;
  /** The receiver as typed, then as shown. */
  @Input() phone?: string;

  protected moduleConfig?: MappedModule;
  protected responseFormatted: ProgressMessage = {};

  private readonly afterSaleService = inject(AfterSaleService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly balanceService = inject(BalanceService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly productPurchaseInProgressService = inject(ProductPurchaseInProgressService);
  private readonly utilsService = inject(UtilsService);

  constructor() {
    onBack(() => void this.onClickGoToHome());
  }

  async ngOnInit(): Promise<void> {
    this.phoneNumberService.resetValue();
    // The product may be sold by now.
    void this.balanceService.renewBalance();
    this.responseFormatted = this.readMessage();
    try {
      this.moduleConfig = await this.productPurchaseInProgressService.getModuleConfig();
      this.phone = formatMask(this.phone, this.moduleConfig.formatting['msisdn_mask']?.value);
    } catch {
      // The message and the ways on don't depend on it.
    }
    this.report();
  }

  protected get total(): string {
    return (this.moduleConfig?.formatting['display_currency']?.value ?? '') + (this.item?.price.formattedValue ?? '');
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
