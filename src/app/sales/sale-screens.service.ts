import { Injectable, Type, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

import { afterPaint, whenIdle } from '@core/after-paint';
import { DoubleTapService } from '@core/modals/double-tap.service';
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
  private readonly modalController = inject(ModalController);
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
    return this.open(loadProductDetail, `productDetail${idProduct}`, { item, idProduct, fromNBO });
  }

  async openCatalog(selected: CatalogSection): Promise<void> {
    await this.open(loadCatalog, 'catalog', { selected });
  }

  private open(
    load: () => Promise<Type<unknown>>,
    id: string,
    componentProps: Record<string, unknown>,
  ): Promise<HTMLIonModalElement | undefined> {
    return this.taps.run(async () => {
      await afterPaint();
      const modal = await this.modalController.create({ component: await load(), id, componentProps });
      await modal.present();
      return modal;
    });
  }
}
