/*
 * Finishes an account link from the address the browser was opened with. Analytics is made ready
 * first, then the splash is marked as initialized, and only then does the link service get the
 * address. A failure in any of these steps leads to the root route.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { openedAddress } from '@core/device/opened-address';
import { IconComponent } from '@kit/icon/icon.component';

import { AccountLinkService } from '@session/accounts/account-link.service';
import { SplashService } from '@session/entry/splash.service';

/** Completes the sign-in of an account that is being linked, in a browser. */
@Component({
  selector: 'kv-callback-account-link',
  imports: [IconComponent, IonContent],
  templateUrl: './return.page.html',
  styleUrl: './return.page.scss',
})
export class CallbackAccountLinkPage {
  private readonly accountLinkService = inject(AccountLinkService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly router = inject(Router);
  private readonly splashService = inject(SplashService);

  constructor() {
    // A constructor can't wait, so this runs on by itself; complete catches the failures of its
    // steps.
    void this.complete(openedAddress());
  }

  private async complete(address: string): Promise<void> {
    try {
      await this.analyticsService.initialize();
      // Only now: a link that fails must still pass through the start.
      this.splashService.setInitialized();
      await this.accountLinkService.handleCallbackLink(address);
    } catch {
      await this.router.navigate([''], { replaceUrl: true });
    }
  }
}
