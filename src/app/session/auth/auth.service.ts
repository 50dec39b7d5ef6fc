import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import type { Auth0Client } from '@auth0/auth0-spa-js';
import { BehaviorSubject, firstValueFrom, timeout } from 'rxjs';

import { RolesService } from '@core/access/roles.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { LinkAccountError } from '@core/constants/constants';
import { BrowserService } from '@core/device/browser.service';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { ANSWER_LIMIT_MS } from '@core/http/no-answer';
import { RequestsUnderWay } from '@core/http/requests-under-way';
import { DataAnswer, withoutNulls } from '@core/http/response-envelope';
import { injectLate, injectLazy } from '@core/late';
import { whenBetweenCustomers } from '@core/modals/between-customers';
import { ModalsService } from '@core/modals/modals.service';
import { Identity } from '@core/ports/ports';
import { PointOfSaleAccount, UserProfile, expiringValue, isProfile, readExpiring } from '@core/ports/user-profile';
import { StorageKeys, TokenKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

import { ForegroundNotificationService } from './foreground-notification.service';
import { ValidatePinStatusService } from '../lock/validate-pin-status.service';
import { createIdentityClient, forgetClientSession, hasSession } from './identity-client';

/** A stored profile younger than this is not compared with the backend's. */
const FRESH_PROFILE_MS = 30000;

const errorCode = (error: unknown) => (error as { error?: string } | undefined)?.error;

/** The signed-in retailer's session at the identity provider, and their profile. */
@Injectable({ providedIn: 'root' })
export class AuthService implements Identity {
  /** Whether the landing page may start the login by itself. */
  canTriggerLogin = true;
  /** Handed to the associations landing after the PIN of a point-of-sale account changed. */
  pinReset = { status: false, message: '' };
  profileChange = false;
  readonly hasError$ = new BehaviorSubject<LinkAccountError | null>(null);

  private readonly http = inject(HttpClient);
  private readonly storageService = inject(StorageService);
  private readonly browserService = inject(BrowserService);
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);
  private readonly sharedService = inject(SharedService);
  private readonly analyticsService = injectLate(AnalyticsService);
  private readonly rolesService = injectLate(RolesService);
  private readonly foregroundNotification = inject(ForegroundNotificationService);
  private readonly accountLinkService = injectLazy(() =>
    import('../accounts/account-link.service').then((module) => module.AccountLinkService),
  );
  private readonly validatePinStatusService = injectLate(ValidatePinStatusService);

  private identityClient?: Promise<Auth0Client>;
  private readonly requests = new RequestsUnderWay();
  /** Whose data the screens show. In a browser, another tab of the app may sign someone else in. */
  private shownUser?: string;
  /** A sign-in that is being completed; until it has settled nobody is taken for signed in or out. */
  private signIn: Promise<void> = Promise.resolve();

  constructor() {
    this.sharedService.journey = 'Login';
  }

  async login(): Promise<void> {
    await this.foregroundNotification.start();
    try {
      const client = await this.client();
      await client.loginWithRedirect({
        appState: { target: '/landing' },
        authorizationParams: { country: environment.country.toLowerCase(), max_age: 0 },
        openUrl: (url) => this.browserService.open({ url, windowName: '_self' }),
      });
    } catch (error) {
      await this.foregroundNotification.stop();
      throw error;
    }
  }

  async isAuthenticated(): Promise<boolean> {
    await this.signIn.catch(() => undefined);
    if (!hasSession()) return false;
    try {
      const client = await this.client();
      if (await client.getTokenSilently({ cacheMode: 'cache-only' })) return true;
      await this.getAccessToken({ refreshToken: true });
      return true;
    } catch {
      return false;
    }
  }

  async getAccessToken({ refreshToken = false }: { refreshToken?: boolean } = {}): Promise<string> {
    const client = await this.client();
    try {
      const token = (await client.getTokenSilently({ cacheMode: refreshToken ? 'off' : 'on' })) ?? '';
      const claims = await client.getIdTokenClaims();
      this.shownUser ??= claims?.sub;
      if (claims && claims.sub !== this.shownUser) {
        location.replace('/');
        throw new Error('Another user has signed in');
      }
      // Remote components, which run in the same page, read both.
      localStorage.setItem(TokenKeys.accessToken, token);
      localStorage.setItem(TokenKeys.idToken, claims?.__raw ?? '');
      return token;
    } catch (error) {
      if (errorCode(error) === 'login_required') {
        await this.logout();
        await this.router.navigate(['/'], { replaceUrl: true });
      } else if (errorCode(error) === 'invalid_grant' || errorCode(error) === 'missing_refresh_token') {
        await this.endLapsedSession(client);
      }
      throw error;
    }
  }

  async getProfile(force = false): Promise<UserProfile> {
    const stored = force ? null : await this.getProfileFromStorage();
    return stored?.value ?? this.requests.join('profile', () => this.getProfileRequest());
  }

  async getProfileRequest(): Promise<UserProfile> {
    console.log('profile from request');
    const { epoch } = this.storageService;
    const call = this.http
      .get<DataAnswer<UserProfile>>(environment.endpoints.userProfile)
      .pipe(timeout(ANSWER_LIMIT_MS));
    const profile = withoutNulls(await firstValueFrom(call))?.response?.data;
    if (!isProfile(profile)) throw new Error('No profile in the answer');
    if (epoch === this.storageService.epoch) await this.setProfileToStorage(profile);
    return profile;
  }

  setProfileToStorage(profile: UserProfile): Promise<void> {
    return this.storageService.set({ key: StorageKeys.userProfile, value: JSON.stringify(expiringValue(profile)) });
  }

  /** Which of the connections that the app offers the user has, in the order of the offer. */
  async getConnections(available: { value?: string }[], force = false): Promise<string[]> {
    return this.connectionsAmong(available, await this.getProfile(force));
  }

  async getAllConnections(force = false): Promise<string[]> {
    return this.connectionsOf(await this.getProfile(force));
  }

  async getConnection(connection: string): Promise<Partial<PointOfSaleAccount>> {
    const { identities } = await this.getProfile();
    const identity = identities?.find((candidate) => candidate.connection === connection);
    return identity ?? this.getConnectionFromBackendInfo(connection);
  }

  async getConnectionFromBackendInfo(connection: string): Promise<Partial<PointOfSaleAccount>> {
    const accounts = (await this.getProfile()).user_metadata?.backend_info;
    return accounts?.find((account) => account.connection === connection) ?? {};
  }

  /** Starts the app over when the backend has changed the user's type or accounts. */
  async validateChangeInProfile(available: { value?: string }[]): Promise<void> {
    const stored = await this.getProfileFromStorage();
    if (!stored) return;
    const age = Date.now() - stored.saveTimestamp;
    console.log('difference profile', age, age < FRESH_PROFILE_MS);
    if (age < FRESH_PROFILE_MS) return;
    const summary = (profile: UserProfile) =>
      [profile.user_metadata?.user_type?.toLowerCase(), ...this.connectionsAmong(available, profile)].join();
    const before = summary(stored.value);
    if (summary(await this.getProfile(true)) === before) return;
    // An app that is closed before it has started over finds the change again.
    await this.storageService.set({ key: StorageKeys.userProfile, value: JSON.stringify(stored) });
    const { epoch } = this.storageService;
    await whenBetweenCustomers();
    if (epoch !== this.storageService.epoch) return;
    await this.modalsService.closeAll();
    this.profileChange = true;
    await this.storageService.clear();
    await this.router.navigate([''], { replaceUrl: true });
  }

  /** Completes a return from the identity provider; ignores every other address. */
  async handleCallback(address: string): Promise<void> {
    const isPrimary = address.startsWith(environment.auth.redirectUri('callback'));
    if (!isPrimary && !address.startsWith(environment.auth.redirectUri('pdv'))) return;
    const parameters = new URL(address).searchParams;
    const refusal = parameters.get('error');
    if (refusal !== null) {
      void this.foregroundNotification.stop();
      this.trackErrorPrimary(refusal);
      throw new Error(refusal);
    }
    if (!parameters.has('code')) throw new Error('No code in the return address');
    if (isPrimary) {
      // Begun before the overlay is there, so that a start which runs meanwhile waits for this sign-in.
      const returned = this.handleCallbackPrimary(address);
      await this.sharedService.whileLoading(() => returned);
    } else if (environment.native) {
      const accountLinkService = await this.accountLinkService();
      await this.sharedService.whileLoading(() => accountLinkService.handleCallbackLink(address));
    }
  }

  async handleCallbackPrimary(address: string): Promise<void> {
    void this.foregroundNotification.stop();
    try {
      this.signIn = this.completeSignIn(address);
      await this.signIn;
      const { user_id } = await this.getProfile();
      void this.analyticsService().track('Login Succeeded', { journey: 'Login' });
      void this.analyticsService().identify(user_id);
      // In a browser the start is under way already: it has been waiting for this sign-in.
      if (environment.native) await this.router.navigate([''], { replaceUrl: true });
      void this.validatePinStatusService()
        .getStatus()
        .catch(() => undefined);
    } catch (error) {
      this.trackErrorPrimary(error ?? 'Error');
      if (this.isTimeError(error)) return;
      await this.sharedService.presentFailure();
    }
  }

  /**
   * Ends the session here and at the provider, whose page takes the app's place. What is to be done before that comes
   * as `farewell`: by then the user's tokens and data are gone.
   */
  async logout(farewell?: () => Promise<void>): Promise<void> {
    this.canTriggerLogin = false;
    // Before the first wait: whatever fails or hangs now, nobody goes on as this user.
    this.forgetTokens();
    forgetClientSession();
    const client = await this.client();
    await client.logout({
      logoutParams: { returnTo: environment.auth.redirectUri('logout') },
      openUrl: async (url) => {
        this.forgetTokens();
        await this.storageService.clear();
        await farewell?.();
        await this.browserService.open({ url, windowName: '_self' });
      },
    });
  }

  /** Ends the session on this device alone, when the provider can't be reached. */
  forgetSession(): void {
    this.canTriggerLogin = false;
    this.identityClient = undefined;
    this.forgetTokens();
    forgetClientSession();
  }

  resetError(): void {
    this.hasError$.next(null);
  }

  trackErrorPrimary(error: unknown): void {
    this.trackError('Login Failed', error);
  }

  trackErrorLink(error: unknown): void {
    this.trackError('POA Login Failed', error);
  }

  /** The phone's clock is wrong: the associations landing explains it. */
  isTimeError(error: unknown): boolean {
    const isTimeError = !!(error as Error | undefined)?.message?.includes('Authentication Time (auth_time)');
    if (isTimeError) this.hasError$.next(LinkAccountError.timeError);
    return isTimeError;
  }

  private client(): Promise<Auth0Client> {
    return (this.identityClient ??= createIdentityClient({
      redirect_uri: environment.auth.redirectUri('callback'),
    }).catch((error) => {
      this.identityClient = undefined;
      throw error;
    }));
  }

  private async completeSignIn(address: string): Promise<void> {
    const client = await this.client();
    await client.handleRedirectCallback(address);
    this.shownUser = undefined;
    const user = await client.getUser();
    // The last session may have lapsed without a logout: nothing of its user may reach this one.
    const { value } = await this.storageService.get({ key: StorageKeys.userProfile });
    const last = value ? (JSON.parse(value) as { value?: UserProfile } | null)?.value?.user_id : undefined;
    if (last !== user?.sub) await this.storageService.clear();
    await this.storageService.remove({ key: StorageKeys.userProfile });
    await this.storageService.remove({ key: this.rolesService().keyStorage });
  }

  /** The provider takes the refresh token no more, or another tab has signed out. The store stays, for the same user's next sign-in. */
  private async endLapsedSession(client: Auth0Client): Promise<void> {
    await client.logout({ openUrl: false });
    this.forgetTokens();
    if (!/^\/(tabs|landing-associations|maintenance-mode)/.test(this.router.url)) return;
    await this.modalsService.closeAll();
    await this.router.navigate([''], { replaceUrl: true });
  }

  private forgetTokens(): void {
    Object.values(TokenKeys).forEach((key) => localStorage.removeItem(key));
  }

  private async getProfileFromStorage() {
    const { value } = await this.storageService.get({ key: StorageKeys.userProfile });
    const stored = readExpiring<UserProfile>(value);
    return isProfile(stored?.value) ? stored : null;
  }

  private connectionsOf({ identities = [], user_metadata }: UserProfile): string[] {
    const accounts = [...identities, ...(user_metadata?.backend_info ?? [])];
    return [...new Set(accounts.map(({ connection }) => connection))];
  }

  private connectionsAmong(available: { value?: string }[], profile: UserProfile): string[] {
    const own = this.connectionsOf(profile);
    return available.flatMap(({ value }) => (value && own.includes(value) ? [value] : []));
  }

  private trackError(event: string, error: unknown): void {
    const error_message = (error as Error | undefined)?.message;
    void this.analyticsService().track(event, { journey: 'Login', error_message, error_raw: error });
  }
}
