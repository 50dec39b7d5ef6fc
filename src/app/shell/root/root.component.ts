/*
 * Holds the router outlet and sets going what runs alongside the screens: deep links, the clearing
 * of errors after a navigation, and either the native status bar or the watch for new versions.
 * The constructor starts these without waiting for them. finishStart() then works in the
 * background and waits for the splash service before it defines the overlay elements. The native
 * splash screen is hidden through onReadyStateChanged(), which both the document event and the
 * constructor call.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { SwUpdate } from '@angular/service-worker';
import { SplashScreen } from '@capacitor/splash-screen';
import { StatusBar } from '@capacitor/status-bar';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';

import { whenIdle } from '@core/after-paint';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { define, defineAll } from '@core/overlays/elements';

import { SplashService } from '@session/entry/splash.service';
import { DeeplinksService } from '../links/deeplinks.service';
import { keepBackInApp, keepPageUnderScreens } from '../returns/back-stays';
import { NewVersionService } from '../start/new-version.service';

@Component({
  selector: 'kv-root',
  imports: [IonApp, IonRouterOutlet],
  // The start goes through several pages: it shouldn't wait for their transitions.
  template: '<ion-app><ion-router-outlet [animated]="false" /></ion-app>',
  host: { '(document:readystatechange)': 'onReadyStateChanged()' },
})
export class RootComponent {
  private readonly deeplinksService = inject(DeeplinksService);
  private readonly newVersionService = inject(NewVersionService);
  private readonly router = inject(Router);
  private readonly sharedService = inject(SharedService);
  private readonly splashService = inject(SplashService);
  private readonly updates = inject(SwUpdate);
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    this.deeplinksService.listener();
    if (environment.pwa) {
      keepPageUnderScreens();
      keepBackInApp(this.router);
    }
    // NavigationEnd follows a navigation that succeeded, so a cancelled or failed one leaves the
    // errors as they are.
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationEnd) this.sharedService.clearErrors();
    });
    this.setBarColor();
    void this.finishStart();
    // The document may have been complete before the app was.
    this.onReadyStateChanged();
  }

  /**
   * Three conditions must hold together: the native app, a complete document and a falsy
   * splashService.enter. Otherwise the call does nothing, so calling it repeatedly does no harm.
   */
  protected onReadyStateChanged(): void {
    if (environment.native && document.readyState === 'complete' && !this.splashService.enter) {
      void SplashScreen.hide();
    }
  }

  /** What every screen needs soon, but none needs first. */
  private async finishStart(): Promise<void> {
    // The order matters from here on, and a failed define() is swallowed so that the later steps
    // still run.
    await this.splashService.whenStarted();
    // First of all: a message that something couldn't be fetched must not have to be fetched.
    await define('toast').catch(() => undefined);
    await whenIdle();
    document.documentElement.classList.add('kv-typeface');
    await defineAll().catch(() => undefined);
  }

  /**
   * Outside the native app there is no bar to colour, and the watch for new versions starts from
   * here instead.
   */
  private setBarColor(): void {
    if (environment.native) void StatusBar.setBackgroundColor({ color: '#00377D' });
    else this.checkUpdateAvailablePWA();
  }

  private checkUpdateAvailablePWA(): void {
    this.newVersionService.watch();
    const subscription = this.updates.versionUpdates.subscribe((event) => {
      if (event.type === 'VERSION_READY') void this.updatePWA();
    });
    this.destroyRef.onDestroy(() => subscription.unsubscribe());
  }

  private updatePWA(): Promise<void> {
    // The install step runs when the offer is taken up. activateUpdate() resolves to false if
    // there was nothing to activate, and then the page isn't reloaded.
    return this.newVersionService.offer(async () => {
      if (await this.updates.activateUpdate()) location.reload();
    });
  }
}
