import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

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

/** The kind of product as events name it. */
export function productVariant(item: CatalogProduct): string {
  return item.type.formattedValue === ProductKind.recharge ? 'top ups' : 'packages';
}
