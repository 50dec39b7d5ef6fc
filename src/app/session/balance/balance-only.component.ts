import { Component, EventEmitter, Input, OnInit, Output, inject } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import { BackgroundComponent } from '@kit/background/background.component';
import { IconComponent } from '@kit/icon/icon.component';
import { BalanceAmountComponent } from './balance-amount.component';
import { BalanceConfig, BalanceService } from './balance.service';
import { WalletBalanceService } from './wallet-balance.service';

/** The balance to read, with a way back and nothing else. */
@Component({
  selector: 'kv-balance-only',
  imports: [
    BackgroundComponent,
    BalanceAmountComponent,
    IconComponent,
    IonBackButton,
    IonButton,
    IonButtons,
    IonHeader,
    IonToolbar,
  ],
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar color="primary">
        <ion-buttons slot="start">
          @if (showBackButton) {
            <ion-button id="back-botton" aria-label="Volver" (click)="backOnPress.emit()">
              <kv-icon slot="icon-only" src="assets/icons/short-arrow-back.svg" />
            </ion-button>
          } @else {
            <ion-back-button
              icon="assets/icons/short-arrow-back.svg"
              text=""
              aria-label="Volver"
              [defaultHref]="backHref"
            />
          }
        </ion-buttons>
        <kv-balance-amount class="after-button" [config]="config" [failed]="failed" />
      </ion-toolbar>
    </ion-header>
    @if (background) {
      <kv-background />
    }
  `,
  styleUrl: './header.scss',
})
export class BalanceOnlyComponent implements OnInit {
  /** The header's own button, whose tap the screen answers; else one that goes back in the history. */
  @Input() showBackButton = false;
  @Input() background = true;
  /** Where to go back to without a history. */
  @Input() backHref?: string;
  @Output() readonly backOnPress = new EventEmitter<void>();

  protected config?: BalanceConfig;
  /** Nobody knows how to write the balance. */
  protected failed = false;

  private readonly balanceService = inject(BalanceService);
  private readonly walletBalanceService = inject(WalletBalanceService);

  async ngOnInit(): Promise<void> {
    try {
      this.config = await this.balanceService.getConfig();
      const fromWallet = this.walletBalanceService.isUsed(this.config);
      await (fromWallet ? this.walletBalanceService.load() : this.balanceService.getBalance());
    } catch {
      // The header shows that there is no balance.
      this.failed = !this.config;
    }
  }
}
