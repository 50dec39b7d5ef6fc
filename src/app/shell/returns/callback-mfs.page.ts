/*
 * Handles the address a wallet login came back with, then picks the next screen by two facts:
 * whether a sale was pending and whether the login succeeded. A pending sale is taken up again
 * either way, but confirmed only after a success. Without a sale, a success leads on to the
 * reports or the account tab if the login was begun there, and a failure leads to the root route,
 * as does any error on the way.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ProductKind } from '@core/constants/constants';
import { openedAddress } from '@core/device/opened-address';
import { SharedService } from '@core/feedback/shared.service';
import { injectLazy } from '@core/late';
import { IconComponent } from '@kit/icon/icon.component';

import { AfterLoginService } from '@session/entry/after-login.service';
import { AuthMfsService, PendingMfsSale } from '@session/wallet-login/auth-mfs.service';
import { SplashService } from '@session/entry/splash.service';

/**
 * Used as a type only, so it vanishes at build time and the service still loads on demand.
 */
type SaleScreens = import('@sales/sale-screens.service').SaleScreensService;

/** Completes the wallet login in a browser, and goes on with what the retailer was doing. */
@Component({
  selector: 'kv-callback-mfs',
  imports: [IconComponent, IonContent],
  templateUrl: './return.page.html',
  styleUrl: './return.page.scss',
})
export class CallbackMfsPage {
  private readonly afterLoginService = inject(AfterLoginService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly authMfsService = inject(AuthMfsService);
  private readonly ownerValidationService = injectLazy(() =>
    import('@account/users-roles/owner-validation.service').then((module) => module.OwnerValidationService),
  );
  private readonly phoneNumberService = injectLazy(() =>
    import('@sales/phone-number/phone-number.service').then((module) => module.PhoneNumberService),
  );
  private readonly router = inject(Router);
  private readonly saleScreensService = injectLazy(() =>
    import('@sales/sale-screens.service').then((module) => module.SaleScreensService),
  );
  private readonly sharedService = inject(SharedService);
  private readonly splashService = inject(SplashService);

  constructor() {
    void this.complete(openedAddress());
  }

  private async complete(address: string): Promise<void> {
    try {
      await this.analyticsService.initialize();
      this.splashService.setInitialized();
      // Fetched ahead of the callback, because the sale has to be known whichever way the login
      // ends.
      const { product: sale } = await this.authMfsService.getFromSalePwa();
      const succeeded = await this.authMfsService.handleCallback(address, false);
      // Else the start that follows says so.
      if (sale || succeeded) this.splashService.setStarting(false);
      if (sale && succeeded) {
        await this.resumeSale(sale, true);
      } else if (sale) {
        // The login itself would have ended on the home tab. A tap meant for that must not confirm the sale.
        await this.sharedService.whileLoading(async () => {
          await this.afterLoginService.goHome();
          await this.resumeSale(sale, false);
        });
      } else if (!succeeded) {
        // The other screens would ask for the login again at once, and who has no store yet has no home tab.
        await this.router.navigate([''], { replaceUrl: true });
      } else if (await this.authMfsService.getFromReports()) {
        // Reports are asked about first and win if both origins are set; with neither, no
        // navigation follows here.
        await this.router.navigate(['tabs/reports']);
      } else if (await this.authMfsService.getFromUsersRoles()) {
        await this.router.navigate(['tabs/account']);
        // The form waits for the navigation, so it opens with the account tab already in place.
        await (await this.ownerValidationService()).openForm();
      }
    } catch {
      await this.router.navigate([''], { replaceUrl: true });
    }
  }

  private async resumeSale(sale: PendingMfsSale, confirmed: boolean): Promise<void> {
    // Other kinds of product have no screen to resume here, so nothing is set or opened for them.
    if (sale.type !== ProductKind.package && sale.type !== ProductKind.recharge) return;
    const phoneNumberService = await this.phoneNumberService();
    // The number's validity is measured by its configuration.
    await phoneNumberService.getConfig();
    // A missing number becomes an empty string, and isCode decides whether the value is taken as a
    // code or as a phone number.
    phoneNumberService.setValue(sale.phone_number ?? '', sale.isCode ? 'code' : 'phone');
    // Comes before the detail opens. After a failed login the same detail opens without this call.
    if (confirmed) this.authMfsService.confirmSale(sale);
    await (
      await this.saleScreensService()
    ).showProductDetail(sale.item as Parameters<SaleScreens['showProductDetail']>[0]);
  }
}
