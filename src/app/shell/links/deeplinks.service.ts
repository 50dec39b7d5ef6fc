/*
 * Takes each address that opens the app and leads it to a tab, a catalog, a checkout, or the
 * service that ends a login, signature or payment. On devices every address is offered to several
 * handlers at once, and each picks out its own. A link into the app first waits for the start and
 * the lock, then checks that the user may still enter, and only then navigates. Of several waiting
 * links only the newest goes on, and it alone gives the splash free again.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { SplashScreen } from '@capacitor/splash-screen';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { DeepLinkPath } from '@core/constants/constants';
import { AppLinksService } from '@core/device/app-links.service';
import { openedAddress } from '@core/device/opened-address';
import { environment } from '@core/environment/environment';
import { injectLazy } from '@core/late';
import { ModalsService } from '@core/modals/modals.service';

import { AuthService } from '@session/auth/auth.service';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import { SplashService } from '@session/entry/splash.service';
import { BiometricService } from '@session/lock/biometric.service';

/** Tells whether the link led somewhere. */
type Target = () => Promise<boolean>;

/**
 * Tested against the path anywhere, so `auth/callback-mfs` counts as a return. Such paths are left
 * to the other handlers and aren't reported as malformed links.
 */
const signInReturn = /callback|pdv/;
/** Pages outside of the signed-in app, which no link may pass by. */
const outside = /^\/(landing|maintenance-mode|global-error)/;

/** Takes in the addresses that the app is opened with. */
@Injectable({ providedIn: 'root' })
export class DeeplinksService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly appLinksService = inject(AppLinksService);
  private readonly authService = inject(AuthService);
  private readonly authMfsService = injectLazy(() =>
    import('@session/wallet-login/auth-mfs.service').then((module) => module.AuthMfsService),
  );
  private readonly biometricService = inject(BiometricService);
  private readonly cashinKuvoMoneyService = injectLazy(() =>
    import('@cash-in/orders/cashin-kuvo-money.service').then((module) => module.CashinKuvoMoneyService),
  );
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);
  private readonly splashService = inject(SplashService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);
  private readonly linkedProductsService = injectLazy(() =>
    import('@sales/linked-products.service').then((module) => module.LinkedProductsService),
  );
  private readonly signatureReturnService = injectLazy(() =>
    import('@activations/order/result/signature-return.service').then((module) => module.SignatureReturnService),
  );
  /** The last link that came: it takes the place of one that still waits. */
  private newest?: object;

  /**
   * In a browser only the address the page was opened with is looked at, once, and only for a
   * sign-in. On devices the listener hears each address that comes.
   */
  listener(): void {
    const warn = (error: unknown) => console.warn(error);
    if (!environment.native) {
      this.authService.handleCallback(openedAddress()).catch(warn);
      return;
    }
    // The handlers run side by side, each with its own `catch`, so one that fails doesn't keep the
    // address from the others.
    this.appLinksService.listen((url) => {
      this.executeDeeplink(url).catch(warn);
      this.authService.handleCallback(url).catch(warn);
      this.authMfsService()
        .then((service) => service.handleCallback(url))
        .catch(warn);
      this.resumePayment(url).catch(warn);
    });
  }

  /**
   * Without a login the link is dropped silently. Otherwise a known target wins over a signature
   * return, and whatever is left is reported as malformed.
   */
  async executeDeeplink(url: string): Promise<void> {
    const path = this.pathOf(url);
    const isSigned = path.includes(DeepLinkPath.viafirma);
    const target = this.findTarget(path);
    // A signature's return address may contain "callback" too, so it is exempted here.
    if (!target && !isSigned && signInReturn.test(path)) return;
    if (!(await this.authService.isAuthenticated())) return;
    // Comes before any of the branches, since each of them may report to analytics.
    await this.analyticsService.initialize();
    if (target) await this.follow(url, target);
    else if (isSigned) await this.endSignature();
    else this.report('Deep Link Failed', { failure_reason: 'malformed_url', url });
  }

  /** The wallet sends a payment of balance back. */
  private async resumePayment(url: string): Promise<void> {
    // Only a path that begins this way counts. An address with a foreign scheme keeps it in
    // `pathOf` and so never fits.
    if (!this.pathOf(url).startsWith('cash-in/')) return;
    await this.whenReady();
    if (await this.authService.isAuthenticated()) await (await this.cashinKuvoMoneyService()).handleCallback(url);
  }

  private pathOf(url: string): string {
    return [`${environment.config.appId}://`, 'kalvora://'].reduce((rest, scheme) => rest.split(scheme).at(-1)!, url);
  }

  private findTarget(path: string): Target | undefined {
    const { sales, salesPackages, salesTopups, salesPackage, salesTopup, reports, account } = DeepLinkPath;
    // Whole paths are compared first. The checks below only ask whether a path contains the
    // product prefix, and pass on what remains without it as the parameter.
    switch (path) {
      case sales:
      case reports:
      case account:
        return () => this.openTab(path);
      case salesPackages:
        return () => this.openCatalog('packages');
      case salesTopups:
        return () => this.openCatalog('recharges');
    }
    if (path.includes(salesPackage)) return () => this.sell('findPackage', path.replace(salesPackage, ''));
    if (path.includes(salesTopup)) return () => this.sell('findTopUp', path.replace(salesTopup, ''));
    return undefined;
  }

  private async follow(url: string, target: Target): Promise<void> {
    // A fresh object serves as the mark, as it equals only itself: the same address opened twice
    // still makes two links.
    const link = (this.newest = {});
    this.splashService.enter = true;
    let opened = false;
    try {
      await this.whenReady();
      // Asked after the wait, when a newer link, a logout or a PIN change may have come in
      // between. The `finally` below runs on this return too, with `opened` still false.
      if (this.newest !== link || !(await this.mayEnter())) return;
      opened = await target();
      if (opened) this.report('Deep Link Opened', { url });
      else this.report('Deep Link Failed', { failure_reason: 'invalid_parameter', url });
    } finally {
      // An overtaken link leaves the splash alone, because the newer one still needs it held and
      // will release it itself.
      if (this.newest === link) {
        this.splashService.enter = false;
        await this.splashService.endLink(opened);
        await SplashScreen.hide();
      }
    }
  }

  /** Nothing opens over a start that still runs, nor over the lock. */
  private async whenReady(): Promise<void> {
    await this.splashService.whenStarted();
    // Must come before `isLocked` is read, so that a lock that is only now due counts as well.
    this.biometricService.lockIfIdle();
    if (!this.biometricService.isLocked) return;
    // The lock needs the user, who couldn't answer it behind the splash; waiting first would never
    // end.
    await SplashScreen.hide();
    await this.biometricService.whenUnlocked();
  }

  /** The wait may have ended with a logout, or the start outside of the app. */
  private async mayEnter(): Promise<boolean> {
    // A refused link ends quietly: neither an opened nor a failed one is reported.
    if (outside.test(this.router.url) || this.validatePinStatusService.isBlocked) return false;
    return this.authService.isAuthenticated();
  }

  private async openTab(tab: string): Promise<boolean> {
    await this.modalsService.closeAll();
    await this.goToTab(tab);
    return true;
  }

  private async goToTab(tab: string): Promise<void> {
    // Nobody goes back to the splash.
    await this.router.navigateByUrl(`/tabs/${tab}`, { replaceUrl: this.router.url === '/' });
  }

  private async openCatalog(selected: 'packages' | 'recharges'): Promise<boolean> {
    // Loaded before the tab changes, so a failed load leaves the user where they were.
    const products = await this.linkedProductsService();
    await this.goToTab('sales');
    await products.openCatalog(selected);
    return true;
  }

  private async sell(find: 'findPackage' | 'findTopUp', parameter: string): Promise<boolean> {
    const products = await this.linkedProductsService();
    const product = await products[find](parameter);
    // An unknown product navigates nowhere, and `follow` reports it as an invalid parameter.
    if (!product) return false;
    await this.goToTab('sales');
    await products.openCheckout(product);
    return true;
  }

  private async endSignature(): Promise<void> {
    await this.whenReady();
    // Asked again, as the user may have signed out at the lock since `executeDeeplink` checked.
    if (await this.authService.isAuthenticated()) await (await this.signatureReturnService()).complete();
  }

  private report(event: string, properties: object): void {
    // The given properties are spread last and so win over the journey and country set here.
    void this.analyticsService.track(event, { journey: 'core', country: environment.country, ...properties });
  }
}
