/*
 * Runs the whole sign-out, from the question in a modal to the landing page. `ask` opens the
 * confirmation modal, whose main button calls `logout` with a callback that closes it. `logout`
 * first reads who the user is, then signs out through AuthService, which is given the analytics
 * cleanup as a callback. If anything in that path throws, the local state is cleared here instead
 * and the user still lands on the landing page.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { ModalController } from '@ionic/angular/modal-controller';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { BrazeService } from '@core/analytics/braze.service';
import { MedalliaService } from '@core/analytics/medallia.service';
import { environment } from '@core/environment/environment';
import { inTime } from '@core/http/no-answer';
import { ModalsService } from '@core/modals/modals.service';
import { OneAtATime } from '@core/one-at-a-time';
import { script } from '@core/scripts';
import { StorageService } from '@core/storage/storage.service';

import { AuthService } from './auth.service';
import { BiometricService } from '../lock/biometric.service';

/**
 * Must stay equal to the id that ConfirmationModalComponent passes to `dismiss`.
 */
const MODAL = 'confirmationModal';
/**
 * Upper limit in milliseconds, used once for reading the user and once for the farewell report and
 * reset together.
 */
const ANALYTICS_MS = 1000;

/** Signs out, leaving nothing of the user behind. */
@Injectable({ providedIn: 'root' })
export class LogoutService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly biometricService = inject(BiometricService);
  private readonly brazeService = inject(BrazeService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly modalController = inject(ModalController);
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);
  private readonly storageService = inject(StorageService);
  private readonly questions = new OneAtATime();

  /** Asks first. The method is reported with the logout. */
  ask(method?: string): Promise<void> {
    return this.questions.run(() => this.openQuestion(method));
  }

  /** `close` closes the screen that the logout was begun on. */
  async logout(close: () => Promise<unknown>, method?: string): Promise<void> {
    // Spreading a missing or empty method adds no key: 'menu' gives { journey: 'Login',
    // logout_method: 'menu' }, no method gives just the journey.
    const properties = { journey: 'Login', ...(method && { logout_method: method }) };
    // Who signs out, and of which store, can't be told any more once they have.
    const user = await inTime(this.analyticsService.getGlobalProperties(), ANALYTICS_MS).catch(() => undefined);
    // Passes the user read above with each event, because two of the three events are sent after
    // the sign-out was tried.
    const report = (event: string, more?: EventProperties) =>
      this.analyticsService.track(event, { ...properties, ...more }, user);
    // A failure of any awaited step in this block leads to the catch below.
    try {
      // In a browser the provider's page then takes the app's place: nothing after this may be needed.
      await this.authService.logout(() => this.forgetInAnalytics(report));
      void report('Logout Succeeded');
      this.biometricService.stopIdleAndClearSubscription();
      // On a device the app itself has to go to the landing page; in a browser the modal is closed
      // and the navigation is left to the provider.
      await this.closeAndRedirect(close, environment.native);
    } catch {
      // The failure may have come before `forgetInAnalytics` was called, so Braze and analytics
      // are dealt with again here, along with the session and the storage.
      this.authService.forgetSession();
      this.biometricService.stopIdleAndClearSubscription();
      this.brazeService.disableSdk();
      await this.storageService.clear();
      void this.analyticsService.reset();
      void report('Logout Failed', { error_id: '', error_message: '', error_type: '' });
      // Redirects in a browser too, since after a failure the app can't count on the provider's
      // page taking over.
      await this.closeAndRedirect(close, true);
    }
  }

  /** Nobody waits for analytics that don't answer. */
  private async forgetInAnalytics(report: (event: string) => Promise<void>): Promise<void> {
    this.brazeService.disableSdk();
    // One function for both steps, so that a single limit covers them: a report that takes 700 ms
    // leaves 300 ms for the reset. The report goes first, before the reset drops what analytics
    // knows.
    const forget = async () => {
      await report('Logout Attempted');
      await this.analyticsService.reset();
    };
    // Swallows a failure, so that analytics can't turn a sign-out into a failed one.
    await inTime(forget(), ANALYTICS_MS).catch(() => undefined);
  }

  private async openQuestion(method?: string): Promise<void> {
    // Loaded on demand. The component imports this service, so a static import here would make the
    // two files depend on each other in a circle.
    const { ConfirmationModalComponent } = await script(import('./confirmation-modal.component'));
    const modal = await this.modalController.create({
      component: ConfirmationModalComponent,
      id: MODAL,
      cssClass: 'confirmation-modal',
      componentProps: {
        message: '¿Estás seguro de cerrar sesión?',
        description: 'Si cierras sesión, no tendrás acceso a todos los servicios de Kalvora',
        icon: 'assets/icons/exit.svg',
        mainButton: 'Cerrar sesión',
        secondaryButton: 'Cancelar',
        method,
      },
    });
    // Resolves once the modal is on screen, not once it is answered, so `ask` settles before the
    // user has chosen.
    await modal.present();
  }

  private async closeAndRedirect(close: () => Promise<unknown>, redirect: boolean): Promise<void> {
    // A screen that fails to close must not keep the user from being redirected.
    await close().catch(() => undefined);
    this.medalliaService.clear();
    if (!redirect) return;
    await this.modalsService.closeAll();
    // Replaces the current history entry, so that going back doesn't return to the screen the user
    // signed out on.
    await this.router.navigateByUrl('/landing?disableRedirect=true', { replaceUrl: true });
  }
}
