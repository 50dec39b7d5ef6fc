import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { afterPaint, whenIdle } from '@core/after-paint';
import { DoubleTapService } from '@core/modals/double-tap.service';
import { ModalsService, ScreenOptions } from '@core/modals/modals.service';
import { OneAtATime } from '@core/one-at-a-time';
import { CatalogProduct } from './catalog/catalog-product';

/** "edit": the retailer wants another product; "closeModal": the product is sold. */
export type CheckoutResult = 'edit' | 'closeModal' | undefined;
export type CatalogSection = 'packages' | 'recharges';

const loadProductDetail = () => import('./product-detail/product-detail.page').then((m) => m.ProductDetailPage);
const loadCatalog = () => import('./catalog/catalog.page').then((m) => m.CatalogPage);

/** Opens the checkout and the catalogue over the current screen. A second tap opens nothing more. */
@Injectable({ providedIn: 'root' })
export class SaleScreensService {
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);
  private readonly taps = new OneAtATime();

  constructor() {
    // The checkout asks it about the tap that opened it.
    inject(DoubleTapService);
    // Fetched ahead, so that the first tap is as quick as the next.
    void whenIdle()
      .then(() => Promise.all([loadProductDetail(), loadCatalog()]))
      .catch(() => undefined);
  }

  /** Resolves when the checkout begins to close. `idProduct` tells a checkout from another one beneath it. */
  async openProductDetail(item: CatalogProduct, options = {}): Promise<CheckoutResult> {
    const modal = await this.showProductDetail(item, options);
    return (await modal?.onWillDismiss<CheckoutResult>())?.data;
  }

  /** Resolves when the checkout is there. */
  showProductDetail(
    item: CatalogProduct,
    { idProduct = '', fromNBO = false } = {},
  ): Promise<HTMLIonModalElement | undefined> {
    // It says itself what the back key does.
    return this.open({
      id: `productDetail${idProduct}`,
      load: loadProductDetail,
      componentProps: { item, idProduct, fromNBO },
      backdropDismiss: false,
    });
  }

  async openCatalog(selected: CatalogSection): Promise<void> {
    await this.open({ id: 'catalog', load: loadCatalog, componentProps: { selected } });
  }

  /** Closes the screen that the element is; one that was opened by its address goes back to the sales tab. */
  async close(element: Element, result?: CheckoutResult): Promise<void> {
    const modal = element.closest('ion-modal');
    if (modal) await modal.dismiss(result);
    else await this.router.navigateByUrl('/tabs/sales');
  }

  private open(screen: ScreenOptions): Promise<HTMLIonModalElement | undefined> {
    return this.taps.run(async () => {
      await afterPaint();
      try {
        return await this.modalsService.open(screen);
      } catch (error) {
        // The retailer has been told.
        console.warn(error);
        return undefined;
      }
    });
  }
}
