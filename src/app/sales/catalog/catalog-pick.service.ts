import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { ModalsService } from '@core/modals/modals.service';
import { PhoneNumberService } from '../phone-number/phone-number.service';
import { SaleScreensService } from '../sale-screens.service';
import { CatalogProduct } from './catalog-product';
import { ListedKind, listedProducts } from './list-events';

/** What a tap on a product of the catalogue does, in either section. */
@Injectable({ providedIn: 'root' })
export class CatalogPickService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly modalsService = inject(ModalsService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly saleScreensService = inject(SaleScreensService);
  private readonly utilsService = inject(UtilsService);

  async openConfirmation(
    item: CatalogProduct,
    currency: string | undefined,
    manualInput = false,
    _validityLabel?: string,
  ): Promise<void> {
    const phone = this.phoneNumberService.phone?.value;
    this.analyticsService.currentProductLabel = 'catalog';
    void this.analyticsService.track('Product Clicked', {
      journey: 'sales',
      product_id: item.id.value,
      product_category: item.category_product.value,
      product_name: item.name.value,
      product_label: 'catalog',
      currency,
      product_price: item.price.formattedValue,
      msisdn: phone ? this.utilsService.formatPhoneNumberWithIndicative(phone) : '',
      manual_input: manualInput,
    });
    const result = await this.saleScreensService.openProductDetail(item);
    if (result === 'closeModal') await this.modalsService.closeModal('catalog');
  }

  reportList(kind: ListedKind, products: CatalogProduct[], currency: string | undefined): void {
    void this.analyticsService.track('Product List Viewed', {
      journey: 'sales',
      list_id: kind,
      product_variant: kind,
      products: listedProducts(products, kind === 'packages' ? 'packages' : 'topups'),
      currency,
    });
  }
}
