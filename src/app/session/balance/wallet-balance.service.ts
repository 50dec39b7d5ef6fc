import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { AuthMfsService } from '../wallet-login/auth-mfs.service';
import { WalletAccessService } from '../wallet-login/wallet-access.service';
import { BalanceConfig, BalanceService } from './balance.service';

/** The balance of a store that pays from a mobile wallet: it can be read while the wallet's own login is valid. */
@Injectable({ providedIn: 'root' })
export class WalletBalanceService {
  private readonly authMfsService = inject(AuthMfsService);
  private readonly balanceService = inject(BalanceService);
  private readonly utilsService = inject(UtilsService);
  private readonly walletAccessService = inject(WalletAccessService);

  isUsed(config?: BalanceConfig): boolean {
    return this.utilsService.findParameters(config?.form.balance, 'login_type')?.toLowerCase() === 'mfs';
  }

  /** For a screen that opens: reads the balance if that needs no login. */
  async load(): Promise<void> {
    if (await this.authMfsService.getInTTL()) await this.fetch({ refresh: false });
  }

  /** For a retailer who asks for it: logs in first where the login has lapsed. */
  async refresh(): Promise<void> {
    await this.fetch({ refresh: true, relogin: !(await this.authMfsService.getInTTL()) });
  }

  private async fetch({ refresh, relogin = false }: { refresh: boolean; relogin?: boolean }): Promise<void> {
    const isFree = this.walletAccessService.watchPlace({ isTapped: refresh });
    try {
      if (relogin && !(await (await this.authMfsService.loginFor()).succeeded)) return;
      await this.balanceService.getBalance(refresh);
    } catch (error) {
      const isRefused = error instanceof HttpErrorResponse && error.status === 403;
      // In a browser the login starts the app anew: one that is refused all the same must not lead to the next.
      const mayLogIn = !relogin && (environment.native || refresh || !this.authMfsService.hasLoggedIn);
      if (isRefused && mayLogIn && isFree()) await this.fetch({ refresh, relogin: true });
    }
  }
}
