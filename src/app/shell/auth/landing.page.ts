/*
 * Shows the landing page and begins the login, either by itself on entry or through `login`.
 * Whether it may begin by itself hangs on a flag in the shared `AuthService`, which outlives this
 * page.
 */
import { Component, inject } from '@angular/core';
import { IonButton, IonContent } from '@ionic/angular';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { environment } from '@core/environment/environment';

import { AuthService } from './auth.service';

@Component({
  selector: 'kv-landing',
  imports: [IonButton, IonContent],
  templateUrl: './landing.page.html',
  styleUrl: './landing.page.scss',
})
export class LandingPage {
  protected readonly text = environment.auth.text;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);

  async ionViewDidEnter(): Promise<void> {
    void this.analyticsService.pageOrScreen('Landing Page');
    try {
      // In production outside of the PWA a login starts unasked, unless the flag was set to false
      // beforehand.
      if (environment.production && this.authService.canTriggerLogin && !environment.pwa) await this.login();
    } finally {
      // The flag holds back one entry only: it is set again even when no login began or the login
      // failed, so the next entry may start one.
      this.authService.canTriggerLogin = true;
    }
  }

  protected async login(): Promise<void> {
    void this.analyticsService.track('Login Clicked', { remember_login: false, journey: 'Login' });
    await this.authService.login();
  }
}
