/*
 * Decides where a start leads while the splash covers the screen. It first initializes what needs
 * no session, then checks the session: a user with a point of sale goes home, one without goes to
 * the page for linking accounts, and one without a session goes to the landing page or, in a
 * browser, perhaps to another domain. What the decision needs is awaited, and its errors lead to
 * the global error page. The rest runs through beside(), whose failures are dropped.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';

import { RolesService } from '@core/access/roles.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { BrazeService } from '@core/analytics/braze.service';
import { environment } from '@core/environment/environment';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';
import { injectLazy } from '@core/late';
import { UserProfile } from '@core/ports/user-profile';
import { forgetSignature } from '@core/storage/signature-store';
import { StorageService } from '@core/storage/storage.service';

import { AuthService } from '@session/auth/auth.service';
import { hasSession } from '@session/auth/identity-client';
import { NoConecctionService } from '../maintenance/no-conecction.service';
import { UpdaterService } from './updater.service';
import { AssociationsService, ConnectionOption } from '@session/accounts/associations.service';
import { SplashService } from '@session/entry/splash.service';

/** Checks running beside the start never stop it. */
function beside(...tasks: Promise<unknown>[]): void {
  // The tasks are already running when they get here, started by the caller's own argument list.
  // This only handles their rejections, and nobody waits for the results.
  for (const task of tasks) task.catch(() => undefined);
}

/** Every start and restart of the app begins here and ends on one of its entrances. */
@Component({
  selector: 'kv-splash',
  // The start page's own splash shows through.
  template: '',
})
export class SplashPage {
  private readonly router = inject(Router);
  private readonly splashService = inject(SplashService);
  private readonly authService = inject(AuthService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly associationsService = inject(AssociationsService);
  private readonly brazeService = inject(BrazeService);
  private readonly maintenanceModeService = inject(MaintenanceModeService);
  private readonly noConecctionService = inject(NoConecctionService);
  private readonly rolesService = inject(RolesService);
  private readonly webComponentService = injectLazy(() =>
    import('@kit/web-components/web-component.service').then((module) => module.WebComponentService),
  );
  private readonly storageService = inject(StorageService);
  private readonly updaterService = inject(UpdaterService);

  /**
   * Hidden once the view has left, not when the decision is made, so this page's empty template is
   * never uncovered.
   */
  ionViewDidLeave(): void {
    this.showSplash(false);
  }

  /**
   * The starting flag is lowered in the finally block, thus after the navigation has been awaited,
   * and also when handling an error fails.
   */
  async ionViewWillEnter(): Promise<void> {
    this.showSplash(true);
    this.splashService.setStarting(true);
    try {
      await this.initializeServicesWithoutAuth();
      await this.checkAuthenticationAndRedirect();
    } catch (error) {
      await this.handleError(error);
    } finally {
      this.splashService.setStarting(false);
    }
  }

  /**
   * The element lies outside this component, hence the lookup by id; if it is missing, nothing
   * happens. The argument is inverted, as showSplash(false) sets the hidden attribute.
   */
  private showSplash(shown: boolean): void {
    document.getElementById('splash')?.toggleAttribute('hidden', !shown);
  }

  private async initializeServicesWithoutAuth(): Promise<void> {
    this.splashService.setInitialized();
    beside(this.noConecctionService.ping(), forgetSignature(this.storageService));
    // Awaited so that the event below finds analytics initialized. A rejection here ends the start
    // on the error page, unlike the checks beside it.
    await this.analyticsService.initialize();
    beside(this.analyticsService.pageOrScreen('Application Loaded'));
  }

  private async checkAuthenticationAndRedirect(): Promise<void> {
    // Nearly every start with a session ends on the sales tab: its code comes while the session is checked.
    if (hasSession()) beside(import('../tabs/tabs.routes'), import('@sales/sales.routes'));
    // The answer here decides; hasSession() above merely decides whether code is fetched early.
    if (await this.authService.isAuthenticated()) await this.handleAuthenticatedUser();
    else await this.handleUnauthenticatedUser();
  }

  /**
   * The update and maintenance checks don't hold up the start, but maintenance may be noticed
   * before open() looks at it.
   */
  private async handleAuthenticatedUser(): Promise<void> {
    beside(this.updaterService.check(), this.maintenanceModeService.checkMaintenanceMode());
    const { options, profile, connections } = await this.fetchConnectionsAndProfile();
    // Any connection is enough. Without one, an assistant who hasn't been removed still goes home:
    // with user_type 'Assistant', no connection on offer and the pda connection present,
    // isRemoved() gives false. It is asked only in that case, which spares other users the
    // lookups.
    if (connections.length > 0 || (this.checkIfUserIsAssistant(profile) && !(await this.isRemoved()))) {
      await this.handleAssociatedUser(options, profile);
    } else {
      await this.handleUnassociatedUser(options);
    }
  }

  /**
   * The options must come first, because getConnections() takes them as its argument.
   */
  private async fetchConnectionsAndProfile() {
    const { data: options } = await this.associationsService.getConfig();
    const profile = await this.authService.getProfile();
    return { options, profile, connections: await this.authService.getConnections(options) };
  }

  /**
   * Ignores case, and a profile without metadata or user type counts as no assistant.
   */
  private checkIfUserIsAssistant(profile: UserProfile): boolean {
    return profile.user_metadata?.user_type?.toLowerCase() === 'assistant';
  }

  /** The owner has sent the assistant away: only a new invitation leads back in. */
  private async isRemoved(): Promise<boolean> {
    const connections = await this.authService.getAllConnections();
    // Both signs must be missing: the pda connection and a tab. The tab is looked up only when the
    // connection isn't there.
    return !connections.includes(environment.auth.connections.pda) && !(await this.splashService.getTab());
  }

  /**
   * Initialization with the profile has to finish before home opens. The checks below start after
   * that, so they neither delay home nor turn into a start error.
   */
  private async handleAssociatedUser(options: ConnectionOption[], profile: UserProfile): Promise<void> {
    this.authService.resetError();
    await this.splashService.initializations(profile);
    await this.splashService.goToHome();
    beside(
      this.authService.validateChangeInProfile(options),
      this.rolesService.validateChangeInRoles(),
      this.webComponentService().then((service) => service.preloadComponents()),
      this.brazeService.requestPushPermission(),
    );
  }

  /**
   * Goes through open(), so a maintenance notice isn't replaced, and compares the profile only
   * afterwards.
   */
  private async handleUnassociatedUser(options: ConnectionOption[]): Promise<void> {
    await this.open('/landing-associations');
    beside(this.authService.validateChangeInProfile(options));
  }

  /**
   * Here the update check is awaited, so it is done before the user reaches the login; if it
   * rejects, the start ends on the error page.
   */
  private async handleUnauthenticatedUser(): Promise<void> {
    await this.updaterService.check();
    // The browser is already leaving for the other domain, so no route is opened any more.
    if (this.redirectToFinalDomainIfMatch()) return;
    await this.router.navigateByUrl('/landing', { replaceUrl: true });
  }

  /**
   * Returns true only when it has started the move. It applies to the browser version, to a
   * country that has an entry in webOrigins, and to an origin that the entry's source includes.
   */
  private redirectToFinalDomainIfMatch(): boolean {
    // The keys are lower case, so a country given as 'CO' finds the entry 'co'.
    const move = environment.pwa && environment.webOrigins[environment.country.toLowerCase()];
    if (!move || !move.source.includes(location.origin)) return false;
    // assign() doesn't stop the running code, so the caller needs the true below to know that it
    // must.
    location.assign(move.target);
    return true;
  }

  /**
   * Whatever was thrown is logged and tracked, even if it isn't an Error; the message is then
   * simply missing or whatever that value holds.
   */
  private async handleError(error: unknown): Promise<void> {
    console.error('Splash ERROR:', error);
    void this.analyticsService.track('Splash Error', { error: (error as Error)?.message, raw: error });
    await this.open('/global-error');
  }

  /** The notice of maintenance, which may have come up meanwhile, stays: its end starts the app over. */
  private async open(address: string): Promise<void> {
    if (!this.maintenanceModeService.maintenanceMode) await this.router.navigateByUrl(address, { replaceUrl: true });
  }
}
