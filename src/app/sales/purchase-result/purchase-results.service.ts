import { Injectable, Type, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

import { ModalsService } from '@core/modals/modals.service';
import { AuthService } from '@session/auth/auth.service';
import { AssociationsService } from '@session/accounts/associations.service';
import { StatusService } from '@session/auth/status.service';
import { CatalogProduct } from '../catalog/catalog-product';
import { ProductPurchaseErrorPage } from './product-purchase-error.page';
import { ProductPurchaseInProgressPage } from './product-purchase-in-progress.page';
import { ProductPurchaseSuccessPage } from './product-purchase-success.page';
import { purchaseFailure } from './purchase-failure';
import { SaleTicket } from './sale-ticket';

/** Shows how a sale ended, over the checkout. */
@Injectable({ providedIn: 'root' })
export class PurchaseResultsService {
  private readonly associationsService = inject(AssociationsService);
  private readonly authService = inject(AuthService);
  private readonly modalController = inject(ModalController);
  private readonly modalsService = inject(ModalsService);
  private readonly statusService = inject(StatusService);

  showSuccess(res: SaleTicket, item: CatalogProduct): Promise<void> {
    return this.open(ProductPurchaseSuccessPage, 'successPage', { res, item });
  }

  async showFailure(error: unknown, item: CatalogProduct, phone: string): Promise<void> {
    const failure = purchaseFailure(error);
    switch (failure.kind) {
      case 'pinReset':
        return this.statusService.goAssociations(failure.message);
      case 'inProgress': {
        const { response, showDetail } = failure;
        const properties = { phone, response, showDetail, item };
        return this.open(ProductPurchaseInProgressPage, 'product-purchase-in-progress', properties);
      }
      case 'failed': {
        const { result, unanswered } = failure;
        const errorMessage = result?.result_message?.value;
        const properties = { item, errorMessage, serverError: result, phone, unanswered };
        await this.open(ProductPurchaseErrorPage, 'errorPage', properties);
        void this.checkProfile();
      }
    }
  }

  private async open(component: Type<unknown>, id: string, componentProps: object): Promise<void> {
    // The pages say themselves what the back key does.
    const modal = await this.modalController.create({
      component,
      id,
      componentProps: { ...componentProps },
      backdropDismiss: false,
    });
    this.modalsService.addModal(id);
    await modal.present();
  }

  /** The sale may have failed because the retailer's account has changed. */
  private async checkProfile(): Promise<void> {
    try {
      const { data } = await this.associationsService.getConfig();
      await this.authService.validateChangeInProfile(data);
    } catch {
      // The next failure asks again.
    }
  }
}
