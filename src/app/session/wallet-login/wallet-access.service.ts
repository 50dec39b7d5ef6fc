import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { environment } from '@core/environment/environment';
import { isBetweenCustomers, topScreen, typedText } from '@core/modals/between-customers';
import { AuthMfsService, MfsLoginOptions } from './auth-mfs.service';

export interface WalletAccess extends MfsLoginOptions {
  /** False where the last login is not enough, such as for a high price. */
  lastLoginCounts?: boolean;
}

/**
 * The road of every screen that needs the mobile wallet's own login: selling, reports, buying balance, reversals.
 *
 *     const login = await this.walletAccessService.enter({ fromReports: true });
 *     if (await login.succeeded) …
 *
 * The first wait ends when the provider's page is open: a button is free again then, since the retailer may abandon
 * the login, which never ends by itself. In a browser the app leaves for that page and starts anew.
 */
@Injectable({ providedIn: 'root' })
export class WalletAccessService {
  private readonly authMfsService = inject(AuthMfsService);
  private readonly router = inject(Router);

  /** Whether a document's `login_type` asks for it. */
  isNeeded(loginType: string | undefined): boolean {
    return loginType?.toLowerCase() === 'mfs';
  }

  /**
   * For a login that an answer calls for: ask this before the call, and what it gives after it. In a browser the login
   * takes the page away, so it begins only on the tab that needs it, with no sale open and nothing typed; after a tap
   * that asked for it, wherever that tap was, unless the retailer has gone on meanwhile.
   */
  watchPlace({ isTapped }: { isTapped: boolean }): () => boolean {
    const [address, screen, text] = [this.router.url, topScreen(), typedText()];
    const isFree = () => (isTapped ? screen === topScreen() && text === typedText() : isBetweenCustomers());
    return () => environment.native || (address === this.router.url && isFree());
  }

  async enter({ lastLoginCounts = true, ...login }: WalletAccess = {}): Promise<{ succeeded: Promise<boolean> }> {
    if (lastLoginCounts && (await this.authMfsService.getInTTL())) return { succeeded: Promise.resolve(true) };
    return this.authMfsService.loginFor(login);
  }
}
