/*
 * Turns the outcome of a sale into the page that tells of it. A success opens its page directly; a
 * failure is first sorted by purchaseFailure, whose kind decides between the associations, the
 * progress page and the error page. All pages open through one private method, so they share the
 * same modal options.
 */
import { Injectable, Type, inject } from '@angular/core';

import { ModalsService } from '@core/modals/modals.service';
import { AuthService } from '@session/auth/auth.service';
import { AssociationsService } from '@session/accounts/associations.service';
import { StatusService } from '@session/auth/status.service';
import { CatalogProduct } from '../catalog/catalog-product';
import { ProductPurchaseErrorPage } from './product-purchase-error.page';
import { ProductPurchaseInProgressPage } from './product-purchase-in-progress.page';
import { ProductPurchaseSuccessPage } from './product-purchase-success.page';
import { purchaseFailure } from './purchase-failure';
import { Sale, SaleTicket } from './sale-ticket';

/** Shows how a sale ended, over the checkout. */
@Injectable({ providedIn: 'root' })
export class PurchaseResultsService {
  private readonly associationsService = inject(AssociationsService);
  private readonly authService = inject(AuthService);
  private readonly modalsService = inject(ModalsService);
  private readonly statusService = inject(StatusService);

  /**
   * Resolves once the page is open, not when it closes, unlike the failures that open a page.
   */
  async showSuccess(res: SaleTicket, item: CatalogProduct): Promise<void> {
    await this.open(ProductPurchaseSuccessPage, 'successPage', { res, item });
  }

  /** Resolves when the checkout beneath is to be used again, which it never is while nobody knows of the sale. */
  async showFailure(
    sent: Parameters<typeof purchaseFailure>[0],
    { item, receiver: phone, price }: Sale,
  ): Promise<void> {
    const failure = purchaseFailure(sent);
    switch (failure.kind) {
      case 'pinReset':
        // Opens no result page: StatusService takes over with the backend's message, which is
        // empty text if none came.
        return this.statusService.goAssociations(failure.message);
      case 'inProgress': {
        const { response, showDetail } = failure;
        return this.showProgress({ phone, response, showDetail, item, price });
      }
      case 'unknown':
        // No response is passed, which makes the page use its text for an unknown sale. The ticket
        // shows, so that the sale can be looked up.
        return this.showProgress({ phone, showDetail: true, item, price });
      case 'failed': {
        const { result } = failure;
        const errorMessage = result.result_message?.value;
        const properties = { item, errorMessage, serverError: result, phone };
        const page = await this.open(ProductPurchaseErrorPage, 'errorPage', properties);
        // Runs beside the open page and isn't awaited, so a slow check can't hold up the closing.
        // It catches its own errors, so nothing is left unhandled.
        void this.checkProfile();
        await page.onWillDismiss();
      }
    }
  }

  private async showProgress(properties: object): Promise<void> {
    const page = await this.open(ProductPurchaseInProgressPage, 'product-purchase-in-progress', properties);
    await page.onDidDismiss();
  }

  private open(component: Type<unknown>, id: string, componentProps: object): Promise<HTMLIonModalElement> {
    // The pages say themselves what the back key does.
    return this.modalsService.open({
      id,
      // The component is already imported here; the async function only gives it the form of a
      // lazy load, which `load` is also used for elsewhere.
      load: async () => component,
      componentProps: { ...componentProps },
      backdropDismiss: false,
    });
  }

  /** The sale may have failed because the retailer's account has changed. */
  private async checkProfile(): Promise<void> {
    try {
      const { data } = await this.associationsService.getConfig({ showToast: false });
      await this.authService.validateChangeInProfile(data);
    } catch {
      // The next failure asks again.
    }
  }
}
