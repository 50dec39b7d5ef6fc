import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';

import { WrappedValue } from '@core/config/configuration-document';
import { DocumentView, action, formObject, formatting } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { StorageService } from '@core/storage/storage.service';

/** What the store can still sell. */
export type Balance = WrappedValue<number>;

export interface HeldBalance {
  /** Until then a refresh gives the held balance; null when nothing limits it. */
  date: number | null;
  /** Null during a fetch and after a failed one. */
  data: Balance | null;
}

const view = {
  form: {
    balanceLabel: formObject('balance_label'),
    balance: formObject('balance'),
    currency: formObject('currency'),
    hiddenCharset: formObject('hidden_charset'),
  },
  actions: {
    refresh: action('refresh'),
    hide: action('hide'),
    show: action('show'),
    notification: action('notification'),
    notificationAlert: action('notification_alert'),
  },
  formatting: {
    cacheSecs: formatting('balance_cache_expiration_secs'),
    refreshSecs: formatting('balance_refresh_min_secs'),
  },
};
export type BalanceConfig = DocumentView<typeof view>;

/** When money was last about to move, while nobody knows that it has. */
const MOVING_KEY = 'balance_moving';
/** What was sent before the app was closed may be booked only after its next start. */
const DOUBT_MS = 5 * 60_000;

/** The one holder of the retailer's balance, and of the choice to hide it. */
@Injectable({ providedIn: 'root' })
export class BalanceService {
  readonly balanceChange$ = new Subject<void>();

  private readonly httpService = inject(HttpService);
  private readonly documentsService = inject(DocumentsService);
  private readonly utilsService = inject(UtilsService);
  private readonly storageService = inject(StorageService);
  private readonly address = environment.endpoints.sales.getBalance;
  private readonly key = this.utilsService.getPath(this.address);
  private readonly held: HeldBalance = { date: null, data: null };
  private config?: BalanceConfig;
  private visible = true;
  private epoch = this.storageService.epoch;
  /** Grows when money moves, so that an answer from before isn't held after. */
  private moves = 0;
  private fetches = 0;

  /** Whether one is on its way; without one held it has failed, or nobody may ask yet. */
  get fetching(): boolean {
    return this.fetches > 0;
  }

  get show(): boolean {
    return this.visible;
  }

  get balance(): HeldBalance {
    // The store was cleared: whoever is signed in now is not the one whose balance this was.
    if (this.epoch !== this.storageService.epoch) {
      this.epoch = this.storageService.epoch;
      this.held.date = null;
      this.held.data = null;
    }
    return this.held;
  }

  toggleShow(): void {
    this.visible = !this.visible;
  }

  async getConfig(): Promise<BalanceConfig> {
    this.config ??= await this.documentsService.view(environment.endpoints.sales.getBalanceConfig, view);
    return this.config;
  }

  /**
   * The held balance; fetches one when none is held. With `refresh` it asks the backend anew, but not again
   * within the configured time.
   */
  async getBalance(refresh = false): Promise<HeldBalance> {
    const { balance } = this;
    if (balance.data && !(refresh && Date.now() > (balance.date ?? 0))) return balance;

    const { epoch, moves } = this;
    balance.data = null;
    balance.date = this.refreshLimit(refresh);
    this.fetches++;
    let data: Balance;
    try {
      const isInDoubt = await this.isInDoubt();
      const answer = await this.httpService.getCache<{ data: { balance: Balance } }>(this.address, {
        key: this.key,
        cacheTime: isInDoubt ? 0 : Number(this.config?.formatting.cacheSecs ?? 0),
        force: refresh || isInDoubt,
        showToast: false,
      });
      data = answer.response.data.balance;
    } finally {
      this.fetches--;
    }
    if (epoch !== this.storageService.epoch) return this.balance;
    if (moves !== this.moves) {
      // Kept by now, although it is from before.
      await this.forgetStored();
      return this.balance;
    }
    balance.data = data;
    balance.date = this.refreshLimit(refresh);
    this.balanceChange$.next();
    return balance;
  }

  /** Money is about to move: should the app be closed before the end is known, its next start asks anew. */
  async expectMove(): Promise<void> {
    this.moves++;
    await this.forgetStored();
    await this.storageService.set({ key: MOVING_KEY, value: String(Date.now()) });
  }

  /** The backend has said how it ended. */
  async endMove(): Promise<void> {
    await this.storageService.remove({ key: MOVING_KEY });
    await this.renewBalance();
  }

  /**
   * For after a sale and whatever else moves the store's money: asks the backend anew however recent the balance is.
   * Where that fails no balance is held, and the next call asks again.
   */
  async renewBalance(): Promise<void> {
    this.moves++;
    await this.forgetStored();
    this.balance.date = null;
    await this.getBalance(true).catch(() => undefined);
  }

  private async isInDoubt(): Promise<boolean> {
    const { value } = await this.storageService.get({ key: MOVING_KEY });
    return Date.now() - Number(value ?? -Infinity) < DOUBT_MS;
  }

  private forgetStored(): Promise<void> {
    return this.storageService.remove({ key: this.key });
  }

  private refreshLimit(refresh: boolean): number | null {
    return refresh ? Date.now() + this.utilsService.toSecsToMs(Number(this.config?.formatting.refreshSecs ?? 0)) : null;
  }
}
