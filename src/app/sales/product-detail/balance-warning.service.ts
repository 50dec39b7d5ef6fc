import { ElementRef, Injectable, OnDestroy, inject } from '@angular/core';
import { ToastController } from '@ionic/angular/toast-controller';

import { afterPaint } from '@core/after-paint';
import { SharedService } from '@core/feedback/shared.service';
import { BalanceService } from '@session/balance/balance.service';

/** Tells one checkout that the price is above the store's balance. It only warns: the backend decides. */
@Injectable()
export class BalanceWarningService implements OnDestroy {
  lowBalance = false;

  private readonly checkout = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly balanceService = inject(BalanceService);
  private readonly sharedService = inject(SharedService);
  private readonly toastController = inject(ToastController);
  private over = false;

  async validateBalance(price: number | undefined): Promise<void> {
    try {
      const { data } = await this.balanceService.getBalance();
      this.lowBalance = !!data && Number(price) > Number(data.value);
    } catch {
      return;
    }
    // The number, below which it stands, may only just have come.
    if (this.lowBalance) await afterPaint();
    // Too late, it would be taken for the next product's, or for the sale's result.
    if (!this.lowBalance || this.over) return;
    await this.sharedService.presentToast({
      id: 'saldo',
      message: 'Saldo insuficiente para realizar la compra.',
      type: 'warning',
      showIcon: true,
      below: this.checkout.querySelector('kv-phone-number'),
    });
  }

  /** The sale is on its way: the warning has been read, and would lie over the result. */
  dismiss(): void {
    this.over = true;
    this.toastController.dismiss(undefined, undefined, 'saldo').catch(() => undefined);
  }

  ngOnDestroy(): void {
    this.dismiss();
  }
}
