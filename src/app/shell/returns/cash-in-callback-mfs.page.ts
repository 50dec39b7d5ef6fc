/*
 * Resumes a cash-in payment from the address the wallet's login page returned to. With a session,
 * it prepares the app as a start would, goes home, opens the cash-in screen and hands over the
 * address. Without one, it tries the same address on the main host if this one carries the
 * configured prefix. Failing that, and after any error, it goes to the root route.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { openedAddress } from '@core/device/opened-address';
import { environment } from '@core/environment/environment';
import { injectLazy } from '@core/late';
import { ModalsService } from '@core/modals/modals.service';
import { IconComponent } from '@kit/icon/icon.component';

import { AuthService } from '@session/auth/auth.service';
import { SplashService } from '@session/entry/splash.service';

/** Takes up the payment of balance again in a browser, where the wallet's login page had taken the app's place. */
@Component({
  selector: 'kv-cash-in-callback-mfs',
  imports: [IconComponent, IonContent],
  templateUrl: './return.page.html',
  styleUrl: './return.page.scss',
})
export class CashInCallbackMfsPage {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly cashinKuvoMoneyService = injectLazy(() =>
    import('@cash-in/orders/cashin-kuvo-money.service').then((module) => module.CashinKuvoMoneyService),
  );
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);
  private readonly splashService = inject(SplashService);

  constructor() {
    void this.complete(openedAddress());
  }

  private async complete(address: string): Promise<void> {
    try {
      // The inner await matters: without it, a rejection in resume would bypass the catch below
      // and the root route would not be reached.
      if (await this.authService.isAuthenticated()) return await this.resume(address);
      // The session may belong to the deployment's main address.
      const alternative = environment.webHostPrefix && `https://${environment.webHostPrefix}`;
      if (alternative && address.startsWith(alternative)) {
        // With the prefix "alt.", the host "alt.shop" becomes "shop", while path and query stay
        // for the page to read there. The new address no longer starts with the prefix, so the
        // move isn't repeated.
        location.replace(address.replace(alternative, 'https://'));
        return;
      }
    } catch (error) {
      console.warn(error);
    }
    await this.router.navigate([''], { replaceUrl: true });
  }

  private async resume(address: string): Promise<void> {
    void this.analyticsService.initialize();
    const profile = await this.authService.getProfile(true);
    // Needs the profile, hence the order; if either call fails, the splash is not yet marked as
    // initialized.
    await this.splashService.initializations(profile);
    // Only now: a return that fails must still pass through the start.
    this.splashService.setInitialized();
    await this.splashService.goToHome();
    this.splashService.setStarting(false);
    void this.analyticsService.track('Payment Selected', { journey: 'cash-in', product_category: 'cash-in' });
    // Opened after the home tab is reached, so that tab lies beneath the screen.
    await this.modalsService.openScreen('cash-in-page', () =>
      import('@cash-in/orders/cash-in.page').then((module) => module.CashInPage),
    );
    // Last, since the step that reads the address belongs on top of the open cash-in screen.
    await (await this.cashinKuvoMoneyService()).handleRedirectOtpModal(address);
  }
}
