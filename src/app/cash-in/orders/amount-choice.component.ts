import { Component, ElementRef, EventEmitter, Input, OnInit, Output, effect, inject, viewChild } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';

import { ConfiguredIcon, KeyValue } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { maskAmount } from '@core/format/amount-input';
import { MoneyFormat, formatMoney } from '@core/format/money';
import { AutomationInputComponent } from '@kit/automation-input/automation-input.component';
import { FitComponent } from '@kit/fit/fit.component';
import { IconComponent } from '@kit/icon/icon.component';
import { TagComponent } from '@kit/tag/tag.component';
import { CashinAmountEntry } from './cashin-records';

/** A limit of the amount field, with what it says when it is broken. */
interface Limit extends KeyValue {
  error?: { message?: string; icon?: ConfiguredIcon };
}

/** Without an index the amount was typed. */
export interface ChosenAmount {
  entry: CashinAmountEntry;
  index?: number;
}

/** One of the amounts on offer, or any other within the limits. */
@Component({
  selector: 'kv-amount-choice',
  imports: [AutomationInputComponent, FitComponent, IconComponent, IonButton, ReactiveFormsModule, TagComponent],
  templateUrl: './amount-choice.component.html',
  styleUrl: './amount-choice.component.scss',
})
export class AmountChoiceComponent implements OnInit {
  @Input({ required: true }) config!: MappedModule;
  @Input({ required: true }) entries!: CashinAmountEntry[];
  @Input({ required: true }) amountMax!: number;
  @Input() selected?: number;
  /** A loan: no amount on offer goes above the maximum, and others can be typed only where a range is configured. */
  @Input() isLoan = false;
  @Output() readonly kvChoose = new EventEmitter<ChosenAmount>();
  /** What the screen says about the typed amount, with each change. */
  @Output() readonly kvProblem = new EventEmitter<string>();

  protected readonly amount = new FormControl('', { nonNullable: true });
  protected amountMin = NaN;

  private readonly utilsService = inject(UtilsService);
  private readonly amountInput = viewChild<ElementRef<HTMLInputElement>>('amountInput');

  constructor() {
    effect(() => {
      const input = this.amountInput()?.nativeElement;
      if (input) maskAmount(input, { ...this.moneyFormat, prefix: this.currency });
    });
    this.amount.valueChanges.subscribe(() => {
      const message = this.problem?.message;
      if (message) this.kvProblem.emit(message);
    });
  }

  ngOnInit(): void {
    const min = this.characteristic('amount_min')?.value;
    this.amountMin = Number(min || NaN);
    // A limit that is no number checks nothing.
    this.amount.setValidators([
      Validators.required,
      Validators.min(this.amountMin),
      Validators.max(this.amountMax),
      Validators.pattern('^[0-9]*$'),
    ]);
    this.amount.updateValueAndValidity({ emitEvent: false });
  }

  protected get currency(): string {
    return this.config.formatting.display_currency?.value ?? '';
  }

  protected characteristic(key: string): Limit | undefined {
    return this.utilsService.findGeneralCharacteristics(this.config.forms.topup_textbox, key);
  }

  protected isAboveMax({ amount }: CashinAmountEntry): boolean {
    return !(parseInt(String(amount.value), 10) <= this.amountMax);
  }

  /** What is wrong with the typed amount, as far as the retailer can't see it. */
  protected get problem(): { icon?: ConfiguredIcon; message?: string } | undefined {
    const value = Number(this.amount.value || NaN);
    if (value > this.amountMax) {
      const { icon, message = '' } = this.characteristic('amount_max')?.error ?? {};
      return { icon, message: message.replace('{amount}', () => String(this.amountMax)) };
    }
    return value < this.amountMin ? this.characteristic('amount_min')?.error : undefined;
  }

  protected get canType(): boolean {
    return !this.isLoan || this.amountMin < this.amountMax;
  }

  protected chooseTyped(): void {
    if (this.amount.invalid || !this.canType) return;
    const { value } = this.amount;
    const formattedValue = formatMoney(value, this.moneyFormat);
    this.kvChoose.emit({ entry: { amount: { show: true, label: '', value, formattedValue } } });
  }

  private get moneyFormat(): MoneyFormat {
    const { decimals_quantity, decimals_separator, thousand_separator } = this.config.formatting;
    return {
      decimals: decimals_quantity?.value,
      decimalSeparator: decimals_separator?.value,
      thousandSeparator: thousand_separator?.value,
    };
  }
}
