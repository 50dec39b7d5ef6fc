/*
 * Loads the balance for a screen's header, renews it on request and reports both to analytics. The
 * first load reads the configuration, which tells whether the balance comes from the wallet or
 * from BalanceService. A later refresh renews only the balance, unless the configuration is still
 * missing; then the whole load runs again. The amount and its visibility live in BalanceService,
 * so this component keeps just the configuration and its own progress flags.
 */
import { Component, EventEmitter, Input, OnInit, Output, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { OneAtATime } from '@core/one-at-a-time';
import { BackgroundComponent } from '@kit/background/background.component';
import { IconComponent } from '@kit/icon/icon.component';
import { NotificationBell } from '@kit/title-header/notification-bell';
import { BalanceAmountComponent } from './balance-amount.component';
import { BalanceConfig, BalanceService } from './balance.service';
import { WalletBalanceService } from './wallet-balance.service';

/** The header of the screens that sell: the store's balance, and what can be done with it. */
@Component({
  selector: 'kv-balance',
  imports: [BackgroundComponent, BalanceAmountComponent, IconComponent, IonButton, IonButtons, IonHeader, IonToolbar],
  providers: [NotificationBell],
  templateUrl: './balance.component.html',
  styleUrl: './header.scss',
})
export class BalanceComponent implements OnInit {
  @Input() showBackButton = false;
  /** Off where the screen draws its own. */
  @Input() background = true;
  @Input() showNotifications = true;
  @Output() readonly backOnPress = new EventEmitter<void>();

  protected config?: BalanceConfig;
  /**
   * Set only when the configuration is missing. If just the balance failed, the amount component
   * draws dashes by itself.
   */
  protected failed = false;
  protected refreshing = false;
  protected readonly balanceService = inject(BalanceService);
  protected readonly bell = inject(NotificationBell);

  private readonly analyticsService = inject(AnalyticsService);
  private readonly walletBalanceService = inject(WalletBalanceService);
  /**
   * Shared by the first load, `loadIfFailed` and a refresh without configuration, which can
   * overlap; `renew` doesn't go through it.
   */
  private readonly loads = new OneAtATime();

  ngOnInit(): void {
    void this.load();
  }

  /** For a screen that is entered again: reads what has failed. */
  async loadIfFailed(): Promise<void> {
    // The data is also null during a fetch, so this may call `load` while one is still running.
    if (!this.config || !this.balanceService.balance.data) await this.load();
  }

  async refresh(): Promise<void> {
    // The configuration stands for a load that got at least that far; without it there is no
    // telling which source to renew.
    if (this.config) await this.renew();
    else await this.load();
  }

  /**
   * Flips the same flag as `hideBalance`, so it must be offered only while the balance is hidden.
   */
  showBalance(): void {
    this.track('Balance Show Clicked');
    this.balanceService.toggleShow();
  }

  hideBalance(): void {
    this.track('Balance Hide Clicked');
    this.balanceService.toggleShow();
  }

  private load(): Promise<void> {
    return this.loads.run(() => this.read()) as Promise<void>;
  }

  private async read(): Promise<void> {
    this.failed = false;
    try {
      this.config = await this.balanceService.getConfig();
      // `fromWallet` reads the configuration, so the line above has to come first.
      await (this.fromWallet ? this.walletBalanceService.load() : this.balanceService.getBalance());
    } catch {
      // The header shows that there is no balance; a refresh asks again.
      this.failed = !this.config;
      // Skips the event and the bell, which belong to a load that succeeded.
      return;
    }
    // Reports the amount that BalanceService holds, also when the wallet was loaded; it is
    // undefined if none is held.
    this.track('Balance Updated', { core_balance: this.coreBalance });
    this.bell.verifyUnreadNotifications();
  }

  /**
   * Within the configured minimum time `getBalance(true)` gives back the held balance, and that
   * too is reported as completed.
   */
  private async renew(): Promise<void> {
    this.track('Balance Refresh Started');
    this.refreshing = true;
    try {
      // A wallet may ask for its login first: the header doesn't wait for that.
      if (this.fromWallet) void this.walletBalanceService.refresh();
      else await this.balanceService.getBalance(true);
    } catch {
      this.track('Balance Refresh Failed');
      // The `finally` block still runs after this return, so `refreshing` is reset while the
      // completed event is skipped.
      return;
    } finally {
      this.refreshing = false;
    }
    this.track('Balance Refresh Completed', {
      core_balance: this.coreBalance,
      last_update_balance_date: new Date().toISOString(),
    });
  }

  /**
   * Worked out on each read, because the configuration arrives only after the component was
   * created.
   */
  private get fromWallet(): boolean {
    return this.walletBalanceService.isUsed(this.config);
  }

  private get coreBalance(): string | undefined {
    return this.balanceService.balance.data?.formattedValue;
  }

  /**
   * Not awaited, so analytics can't hold up the header. Properties given by the caller win over
   * the default journey.
   */
  private track(event: string, properties: Record<string, unknown> = {}): void {
    void this.analyticsService.track(event, { journey: 'balance', ...properties });
  }
}
