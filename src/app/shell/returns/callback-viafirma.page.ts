import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { injectLazy } from '@core/late';
import { IconComponent } from '@kit/icon/icon.component';
import { AuthService } from '@session/auth/auth.service';
import { SplashService } from '@session/entry/splash.service';

/** Where a browser comes back to after a contract was signed on the outside page. */
@Component({
  selector: 'kv-callback-viafirma',
  imports: [IconComponent, IonContent],
  templateUrl: './return.page.html',
  styleUrl: './return.page.scss',
})
export class CallbackViafirmaPage {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly router = inject(Router);
  private readonly signatureReturnService = injectLazy(() =>
    import('@activations/order/result/signature-return.service').then((module) => module.SignatureReturnService),
  );
  private readonly splashService = inject(SplashService);

  constructor() {
    void this.initApp();
  }

  private async initApp(): Promise<void> {
    const signatureReturnService = await this.signatureReturnService();
    try {
      void this.analyticsService.initialize();
      // The session may have ended while the customer was reading. Asked for here, that is settled before the start.
      await this.authService.getAccessToken({ refreshToken: true });
      const profile = await this.authService.getProfile(true);
      await this.splashService.initializations(profile);
      // Only now: whoever is signed out must still pass through the start.
      this.splashService.setInitialized();
      await signatureReturnService.completeInBrowser();
    } catch {
      await this.router.navigate([''], { replaceUrl: true });
    } finally {
      await signatureReturnService.forget();
    }
  }
}
