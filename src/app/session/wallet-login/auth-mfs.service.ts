import { Injectable, inject } from '@angular/core';
import { Subject, firstValueFrom } from 'rxjs';

import { ConfigurationDocument } from '@core/config/configuration-document';
import { MapperConfigService } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { BrowserService } from '@core/device/browser.service';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { HttpService } from '@core/http/http.service';
import { isAccepted, isAnswered } from '@core/http/response-envelope';
import { injectLate } from '@core/late';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

import { ForegroundNotificationService } from '../auth/foreground-notification.service';
import { AfterLoginService } from '../entry/after-login.service';

interface SoldItem {
  id?: { value?: unknown };
  type?: { value?: unknown };
}

/** A sale that waits for the wallet login while its page has taken the app's place. */
export interface PendingMfsSale<T extends SoldItem = SoldItem> {
  item: T;
  /** The customer's number or TV code, as typed. */
  phone_number?: string;
  /** `phone_number` is a TV code. */
  isCode?: boolean;
  type?: string;
}

export interface MfsLoginOptions {
  /** The tab to open after the login. */
  route?: string;
  /** On devices the screen that asked carries on by itself. */
  skipFlow?: boolean;
  fromSalePwa?: PendingMfsSale;
  fromReports?: boolean;
  fromUsersRoles?: boolean;
}

/** The short-lived login at the mobile wallet, which some retailers sell from. */
@Injectable({ providedIn: 'root' })
export class AuthMfsService {
  /** How the last login ended. */
  readonly hasJustLoggedIn$ = new Subject<boolean>();

  /** A login has succeeded since the app started. */
  hasLoggedIn = false;

  private readonly afterLoginService = injectLate(AfterLoginService);
  private readonly browserService = inject(BrowserService);
  private readonly foregroundNotification = inject(ForegroundNotificationService);
  private readonly httpService = inject(HttpService);
  private readonly mapperConfigService = inject(MapperConfigService);
  private readonly sharedService = inject(SharedService);
  private readonly storageService = inject(StorageService);
  private readonly utilsService = inject(UtilsService);

  private afterLoginRoute?: string;
  private skipAfterLoginFlow = false;
  /** The sale whose login has just succeeded: the only one that may go on without a tap. */
  private confirmedSale?: PendingMfsSale;

  async login({ route, skipFlow = false, ...origin }: MfsLoginOptions = {}): Promise<void> {
    try {
      await this.sharedService.whileLoading(async () => {
        await this.foregroundNotification.start();
        const { url } = await this.processLogin({ redirect_uri: this.redirectUri('callback-mfs') });
        if (!url) throw new Error('No login address');
        this.afterLoginRoute = route;
        this.skipAfterLoginFlow = skipFlow;
        await this.rememberOrigin(origin);
        await this.write(StorageKeys.mfsBegun, 'true');
        await this.browserService.open({ url, windowName: '_self' });
      });
    } catch (error) {
      console.log('MFS Login: ', error);
      void this.foregroundNotification.stop().catch(() => undefined);
      // Callers begin to wait when this call is over.
      setTimeout(() => this.hasJustLoggedIn$.next(false));
    }
  }

  /**
   * Logs in for a screen that then waits for the end. Every earlier wait ends with a no, so that one screen at
   * most goes on. An abandoned login never ends by itself.
   */
  async loginFor(options: MfsLoginOptions = {}): Promise<{ succeeded: Promise<boolean> }> {
    this.hasJustLoggedIn$.next(false);
    await this.login({ skipFlow: true, ...options });
    return { succeeded: firstValueFrom(this.hasJustLoggedIn$) };
  }

  /** Ends a login by its return address, and tells whether it succeeded. Other addresses are ignored. */
  async handleCallback(url: string, showLoading = true): Promise<boolean> {
    void this.foregroundNotification.stop();
    if (!url.startsWith(this.redirectUri('callback-mfs'))) return false;
    // Anyone can make a link with a code of their own wallet: only a login that was begun here is completed, once.
    if (!(await this.read(StorageKeys.mfsBegun))) return false;
    await this.write(StorageKeys.mfsBegun);
    const code = new URL(url).searchParams.get('code');
    if (!code) {
      console.log('No code found');
      this.hasJustLoggedIn$.next(false);
      return false;
    }
    const complete = async () => {
      await this.processLogin({ code });
      await this.setTTL();
      this.hasLoggedIn = true;
      if (!environment.native || !this.skipAfterLoginFlow) await this.initAfterLoginFlow();
    };
    let succeeded = false;
    try {
      await (showLoading ? this.sharedService.whileLoading(complete) : complete());
      succeeded = true;
    } catch (error) {
      console.log('MFS Callback: ', (error as Error | undefined)?.name);
    }
    this.hasJustLoggedIn$.next(succeeded);
    return succeeded;
  }

  initAfterLoginFlow(): Promise<void> {
    return this.afterLoginService().enter(this.afterLoginRoute);
  }

  /** Whether the last login still counts. */
  async getInTTL(): Promise<boolean> {
    return Date.now() < Number(await this.read(StorageKeys.mfsTtl));
  }

  async setTTL(): Promise<void> {
    const seconds = await this.getSeconds('ttl', 3600);
    await this.write(StorageKeys.mfsTtl, String(Date.now() + this.utilsService.toSecsToMs(seconds)));
  }

  async setIsFromSalePwa(data: PendingMfsSale): Promise<void> {
    const seconds = await this.getSeconds('max_time_after_login', 300);
    const dueDate = Date.now() + this.utilsService.toSecsToMs(seconds);
    await this.write(StorageKeys.mfsFromSalePwa, JSON.stringify({ dueDate, data }));
  }

  async getFromSalePwa(): Promise<{ sell: boolean; product?: PendingMfsSale }> {
    const text = await this.read(StorageKeys.mfsFromSalePwa);
    const sale = text ? (JSON.parse(text) as { dueDate: number; data: PendingMfsSale }) : undefined;
    return sale && Date.now() < sale.dueDate ? { sell: true, product: sale.data } : { sell: false };
  }

  clearFromSalePwa(): Promise<void> {
    return this.storageService.remove({ key: StorageKeys.mfsFromSalePwa });
  }

  /** The retailer confirmed this sale before the login, and the login succeeded: it may be bought at once. */
  confirmSale(sale: PendingMfsSale): void {
    this.confirmedSale = sale;
  }

  /** Whether the product is the one of the confirmed sale. Whatever the answer, that sale is over. */
  async takeConfirmedSale({ id, type }: SoldItem): Promise<boolean> {
    const sold = this.confirmedSale?.item;
    this.confirmedSale = undefined;
    const { sell } = await this.getFromSalePwa();
    await this.clearFromSalePwa();
    return sell && !!sold && sold.id?.value === id?.value && sold.type?.value === type?.value;
  }

  async getFromReports(): Promise<boolean> {
    return !!(await this.read(StorageKeys.mfsFromReports));
  }

  async getFromUsersRoles(): Promise<boolean> {
    return !!(await this.read(StorageKeys.mfsFromUsersRoles));
  }

  /** Read anew each time: its limits must hold from the moment they change. */
  async getConfig() {
    const address = environment.endpoints.auth.getProcessLoginConfig;
    const answer = await this.httpService.get<{ config: ConfigurationDocument }>(address);
    return this.mapperConfigService.getModule(answer.response.config);
  }

  /** With a return address it gives the provider's page, with a code it ends the login. */
  async processLogin(params: { code: string } | { redirect_uri: string }): Promise<{ url?: string }> {
    const answer = await this.httpService.get<{ data?: { url?: string } }>(environment.endpoints.auth.processLogin, {
      options: { params },
      proof: 'code' in params ? isAccepted : isAnswered,
    });
    return answer.response.data ?? {};
  }

  redirectUri(path: string): string {
    return `${environment.native ? `${environment.config.appId}:/` : location.origin}/auth/${path}`;
  }

  private async rememberOrigin({ fromSalePwa, fromReports, fromUsersRoles }: MfsLoginOptions): Promise<void> {
    await (fromSalePwa ? this.setIsFromSalePwa(fromSalePwa) : this.clearFromSalePwa());
    await this.write(StorageKeys.mfsFromReports, fromReports ? 'true' : undefined);
    await this.write(StorageKeys.mfsFromUsersRoles, fromUsersRoles ? 'true' : undefined);
  }

  private async getSeconds(name: string, otherwise: number): Promise<number> {
    const { forms } = await this.getConfig();
    return Number(this.utilsService.findParameters(forms[name], 'value')) || otherwise;
  }

  private async read(key: string): Promise<string | null> {
    return (await this.storageService.get({ key })).value;
  }

  private write(key: string, value?: string): Promise<void> {
    return value ? this.storageService.set({ key, value }) : this.storageService.remove({ key });
  }
}
