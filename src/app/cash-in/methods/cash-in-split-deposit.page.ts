/*
 * Splits a deposit over three amounts and finishes it once they add up to the package's amount.
 * The typed texts are the only state of the split: the remainder, the single amounts and the
 * permission to continue are worked out from them on each read. Sums are compared in whole cents.
 * On continuing, the formatted amounts are left on the bank transfer service first, because
 * finishDeposit() is given no arguments.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';

import { AmountMask } from '@core/format/amount-input';
import { decimalsOf, formatMoney } from '@core/format/money';
import { Loading } from '@core/loading';
import { StepFrameComponent } from '@journey/step-frame.component';
import { AmountMaskDirective } from '@kit/form/amount-mask.directive';
import { IconComponent } from '@kit/icon/icon.component';
import { CashinBankTransferService } from '../orders/cashin-bank-transfer.service';
import { CashinPackage, DepositSplitAmounts } from '../orders/cashin-records';
import { CashinService } from '../orders/cashin.service';
import { MethodScreen } from './method-screen';

type Part = keyof DepositSplitAmounts;

/** In whole cents, or thirds of a sum would never add up to it again. What is no number counts as 0. */
const cents = (text: unknown): number => Math.round(parseFloat(String(text)) * 100) || 0;

/** Shares a deposit between the store's balance, its wallet and its credits. */
@Component({
  selector: 'kv-cash-in-split-deposit',
  imports: [AmountMaskDirective, IconComponent, IonButton, IonInput, StepFrameComponent],
  templateUrl: './cash-in-split-deposit.page.html',
  styleUrl: './cash-in-split-deposit.page.scss',
})
export class CashInSplitDepositPage extends MethodScreen implements OnInit {
  @Input() package?: CashinPackage;

  protected readonly id = 'Cash-In-Split-Deposit-Page';
  /**
   * The mask is set before the config is returned, so whatever waits for the config finds the
   * separators in place.
   */
  protected readonly config = new Loading(async () => {
    const config = await this.cashinService.getSplitDepositConfig();
    const { display_currency, decimals_separator, thousand_separator } = config.formatting;
    this.optionsMask = {
      prefix: display_currency?.value,
      decimals: 2,
      decimalSeparator: decimals_separator?.value,
      thousandSeparator: thousand_separator?.value,
    };
    return config;
  });
  /**
   * The order matters: onContinue() takes the amounts out by position.
   */
  protected readonly parts: { name: Part; action: string }[] = [
    { name: 'voltEna', action: 'amount_volt_eno' },
    { name: 'kuvoMoney', action: 'amount_kuvo_money_wallet' },
    { name: 'payCredit', action: 'amount_pay_credit' },
  ];
  /** As typed, without the mask. */
  protected subtraction: Record<Part, string> = { voltEna: '', kuvoMoney: '', payCredit: '' };
  protected optionsMask: AmountMask = {};

  private readonly cashinBankTransferService = inject(CashinBankTransferService);
  private readonly cashinService = inject(CashinService);

  ngOnInit(): void {
    void this.config.load();
  }

  /** What is left to place; below 0 when it is too much. */
  protected get remainder(): number {
    // For a deposit of 100.10, parts of 33.37, 33.37 and 33.36 make 3337 + 3337 + 3336 = 10010
    // cents, which leaves exactly 0. A part left empty counts as 0.
    const placed = this.parts.reduce((sum, { name }) => sum + cents(this.subtraction[name]), 0);
    return (cents(this.package?.package.amount.value) - placed) / 100;
  }

  protected get isPlaced(): boolean {
    // The sum alone isn't enough: 120, -20 and 0 also add up to 100, but the negative part is
    // turned down.
    return this.remainder === 0 && this.parts.every(({ name }) => this.amount(name) >= 0);
  }

  protected amount(name: Part): number {
    return cents(this.subtraction[name]) / 100;
  }

  protected getRestAmount(amount: number): string {
    // Takes the prefix and separators from the mask, but lets the amount itself decide its
    // decimals instead of the mask's fixed 2.
    return formatMoney(amount, { ...this.optionsMask, decimals: decimalsOf(amount) });
  }

  protected async onContinue(): Promise<void> {
    if (!this.isPlaced) return;
    await this.taps.run(async () => {
      const [voltEna, kuvoMoney, payCredit] = this.parts.map(({ name }) => this.amount(name));
      // Must be set before finishDeposit() is called below.
      this.cashinBankTransferService.amounts = {
        voltEna: this.getRestAmount(voltEna),
        kuvoMoney: this.getRestAmount(kuvoMoney),
        payCredit: this.getRestAmount(payCredit),
      };
      // Analytics gets plain numbers, not the formatted texts.
      this.cashinBankTransferService.bankDepositCashInSegment('Payment Split Confirmed', {
        amounts: [{ voltanza: voltEna }, { kuvomoney: kuvoMoney }, { credito: payCredit }],
      });
      await this.cashinBankTransferService.finishDeposit();
    });
  }
}
