/*
 * Greets a user without a session and leads to the login. In the native production app the login
 * opens by itself as the page appears, unless AuthService's canTriggerLogin forbids it; elsewhere
 * the user has to tap. Both ways go through login(), which shows a failure and doesn't throw it.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { OneAtATime } from '@core/one-at-a-time';

import { AuthService } from '@session/auth/auth.service';

@Component({
  selector: 'kv-landing',
  imports: [IonButton, IonContent, IonFooter],
  templateUrl: './landing.page.html',
  styleUrl: './landing.page.scss',
})
export class LandingPage {
  protected readonly text = environment.auth.text;
  /**
   * Public to the template, and shared by the tap and the automatic login so that both go through
   * the same gate.
   */
  protected readonly taps = new OneAtATime();

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly sharedService = inject(SharedService);

  async ionViewDidEnter(): Promise<void> {
    void this.analyticsService.pageOrScreen('Landing Page');
    try {
      // Someone who sets canTriggerLogin to false holds back the automatic login for one entry:
      // the finally block turns it on again, whether or not a login ran.
      if (environment.production && this.authService.canTriggerLogin && !environment.pwa) await this.login();
    } finally {
      this.authService.canTriggerLogin = true;
    }
  }

  protected login(): Promise<void> {
    return this.taps.run(async () => {
      void this.analyticsService.track('Login Clicked', { remember_login: false, journey: 'Login' });
      // The catch keeps a failed login from rejecting, so ionViewDidEnter() ends normally and the
      // user stays on the page.
      try {
        await this.authService.login();
      } catch {
        await this.sharedService.presentFailure();
      }
    });
  }
}
