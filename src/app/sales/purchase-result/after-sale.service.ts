import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { EventProperties } from '@core/analytics/analytics.service';
import { ProductKind } from '@core/constants/constants';
import { ModalsService } from '@core/modals/modals.service';
import { CatalogProduct } from '../catalog/catalog-product';

/** The ways on from a result page. Each closes the whole sale, so that no live checkout stays beneath. */
@Injectable({ providedIn: 'root' })
export class AfterSaleService {
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);

  async goToSales(): Promise<void> {
    await this.modalsService.closeAll();
    await this.router.navigateByUrl('/tabs/sales');
  }

  async goToTransactions(): Promise<void> {
    await this.modalsService.closeAll();
    await this.router.navigateByUrl('/tabs/reports');
  }
}

/** The product as the events of every result name it. */
export function soldProduct(item: CatalogProduct): EventProperties {
  return {
    journey: 'sales',
    product_name: item.name.formattedValue,
    product_id: item.id.value,
    product_category: item.category_product.formattedValue,
    product_variant: item.type.formattedValue === ProductKind.recharge ? 'top ups' : 'packages',
    promotion_name: item.offer_type?.formattedValue,
    currency: item.currency?.formattedValue,
    product_price: item.price.value,
    promotion_trace_id: item.promotion_trace_id?.formattedValue,
  };
}
