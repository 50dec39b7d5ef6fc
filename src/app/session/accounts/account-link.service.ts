/*
 * Links a second account in two halves, with the provider's page between them. `loginLink` stores
 * where the user is to land and leaves for the provider; the return address then reaches
 * `handleCallbackLink`, which learns the second account's id, asks the backend to join it to the
 * signed-in user's id and hands over to the after-login flow. The stored redirect path carries the
 * landing from one half to the other. Each half uses a client made by `createClient`, apart from
 * the one in `AuthService`, which supplies the signed-in user's profile and connections.
 */
import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import type { Auth0Client } from '@auth0/auth0-spa-js';
import { firstValueFrom } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { LinkAccountError } from '@core/constants/constants';
import { BrowserService } from '@core/device/browser.service';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { unlessDone } from '@core/http/done-after-all';
import { Unproven, isAccepted, refusalIn, resultOf } from '@core/http/response-envelope';
import { injectLate } from '@core/late';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

import { AuthService } from '../auth/auth.service';
import { createIdentityClient } from '../auth/identity-client';
import { ForegroundNotificationService } from '../auth/foreground-notification.service';
import { AfterLoginService } from '../entry/after-login.service';
import type { ConnectionOption } from './associations.service';
import { ValidatePinStatusService } from '../lock/validate-pin-status.service';

/**
 * Serves as the error's message, by which `explain` tells this case from other failures.
 */
const SAME_IDS = 'link_account_same_ids';

/** Links a point-of-sale account to the signed-in user, by a sign-in of that account. */
@Injectable({ providedIn: 'root' })
export class AccountLinkService {
  private readonly afterLoginService = injectLate(AfterLoginService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = injectLate(AuthService);
  private readonly browserService = inject(BrowserService);
  private readonly foregroundNotification = inject(ForegroundNotificationService);
  private readonly http = inject(HttpClient);
  private readonly router = inject(Router);
  private readonly sharedService = inject(SharedService);
  private readonly storageService = inject(StorageService);
  private readonly utilsService = inject(UtilsService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);

  /** Opens the provider's page for the option's connection; the app comes back to "pdv". */
  async loginLink(option: ConnectionOption, redirectPath?: string): Promise<void> {
    try {
      await this.foregroundNotification.start();
      // Has to be stored before the provider's page opens. A call without a path removes one left
      // by an earlier attempt, which would otherwise decide the landing.
      await this.setRedirectAfterLoginPath(redirectPath);
      const client = await this.createClient();
      await client.loginWithRedirect({
        authorizationParams: {
          scope: 'openid',
          display_form: this.utilsService.findParameters(option, 'display_form'),
          exclude: this.utilsService.findParameters(option, 'exclude'),
          connections: option.value,
          redirect_uri: environment.auth.redirectUri('pdv'),
          country: environment.country.toLowerCase(),
        },
        openUrl: (url) => this.browserService.open({ url, windowName: '_self' }),
      });
    } catch {
      // A failing stop is swallowed, so that the message below appears either way.
      void this.foregroundNotification.stop().catch(() => undefined);
      await this.sharedService.presentFailure();
    }
  }

  async handleCallbackLink(address: string): Promise<void> {
    void this.foregroundNotification.stop();
    try {
      const client = await this.createClient();
      await client.handleRedirectCallback(address);
      const linked = (await client.getUser())?.sub ?? '';
      const { user_id } = await this.authService().getProfile();
      if (linked === user_id) throw new Error(SAME_IDS);
      const before = await this.authService().getAllConnections();
      // The second function tells whether the link exists, whatever became of the answer: it
      // fetches a fresh profile and looks for a connection that `before` lacks. With ['a'] before
      // and ['a', 'b'] now, 'b' proves it; with ['a'] again nothing does.
      await unlessDone(
        () => this.accountLink(user_id, linked),
        async () => (await this.authService().getAllConnections(true)).some((name) => !before.includes(name)),
      );
      await this.initAfterLoginFlow();
    } catch (error) {
      this.authService().trackErrorLink(error);
      await this.explain(error);
      // Rethrown, so that the caller's promise rejects and the success event below isn't sent.
      throw error;
    }
    void this.analyticsService.track('POA Login Succeeded', {
      journey: 'Login',
      poa_sales_type: this.analyticsService.currentPoaSalesType,
    });
    void this.validatePinStatusService.getStatus().catch(() => undefined);
  }

  /**
   * An answer without an HTTP error is not yet a link: the body has to pass `isAccepted` too, or
   * its refusal is thrown.
   */
  async accountLink(mainUser: string, userPdv: string): Promise<void> {
    const answer = await firstValueFrom(this.http.post(environment.endpoints.postLinkAccount, { mainUser, userPdv }));
    if (!isAccepted(answer)) throw new Unproven(refusalIn(answer));
  }

  async initAfterLoginFlow(): Promise<void> {
    await this.afterLoginService().enter(await this.getRedirectAfterLoginPath());
  }

  async getRedirectAfterLoginPath(): Promise<string | null> {
    return (await this.storageService.get({ key: StorageKeys.redirectAfterLoginPath })).value;
  }

  async setRedirectAfterLoginPath(value?: string): Promise<void> {
    const key = StorageKeys.redirectAfterLoginPath;
    await (value ? this.storageService.set({ key, value }) : this.storageService.remove({ key }));
  }

  /** A client of its own: its tokens must not take the place of the signed-in user's. */
  private createClient(): Promise<Auth0Client> {
    // `max_age: 0` has the provider ask for a sign-in again, rather than answer from a session it
    // already has.
    return createIdentityClient({ max_age: 0 }, 'memory');
  }

  /**
   * Picks what the user gets to see. A clock error needs no message here, because `isTimeError`
   * publishes it on `hasError$` while testing for it; other failures show the text from the
   * backend's result where the error carries one.
   */
  private async explain(error: unknown): Promise<void> {
    const authService = this.authService();
    if ((error as Error | undefined)?.message === SAME_IDS) {
      // Fetches the profile anew; if that fails, the way home is still taken.
      await authService.getProfile(true).catch(() => undefined);
      await this.router.navigate(['']);
      // The start forgets errors when it leads home; the landing gets to show this one.
      setTimeout(() => authService.hasError$.next(LinkAccountError.linkAccountSameUsersIdsError), 1000);
    } else if (!authService.isTimeError(error)) {
      await this.sharedService.presentFailure(resultOf(error)?.result_message?.value);
    }
  }
}
