import { Component, ElementRef, OnInit, effect, inject, viewChild } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ConfiguredIcon, KeyValue } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { SharedService } from '@core/feedback/shared.service';
import { maskAmount } from '@core/format/masks';
import { MoneyFormat, formatMoney } from '@core/format/money';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { OneAtATime } from '@core/one-at-a-time';
import { AutomationInputComponent } from '@kit/automation-input/automation-input.component';
import { FitComponent } from '@kit/fit/fit.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TagComponent } from '@kit/tag/tag.component';
import { AuthService } from '@session/auth/auth.service';
import { BalanceComponent } from '@session/balance/balance.component';
import { CashinCtrFlowService } from './cashin-ctr-flow.service';
import { CashinAmountEntry, CashinBalanceLimits, frontendOf } from './cashin-records';
import { CashinService } from './cashin.service';

/** A limit of the amount field, with what it says when it is broken. */
interface Limit extends KeyValue {
  error?: { message?: string; icon?: ConfiguredIcon };
}

const cashIn = { journey: 'cash-in', product_category: 'cash-in' };

/** How much balance to buy: one of the amounts on offer, or any other. */
@Component({
  selector: 'kv-cash-in',
  imports: [
    AutomationInputComponent,
    FitComponent,
    BalanceComponent,
    IonButton,
    IonContent,
    LoadFailedComponent,
    ReactiveFormsModule,
    SkeletonComponent,
    TagComponent,
  ],
  templateUrl: './cash-in.page.html',
  styleUrl: './cash-in.page.scss',
})
export class CashInPage implements OnInit {
  protected readonly config = new Loading(() => this.load());
  protected readonly amount = new FormControl('', { nonNullable: true });
  protected amountsCatalog: CashinAmountEntry[] = [];
  protected selectCardIndex?: number;
  protected amountMax = NaN;
  protected amountMin = NaN;
  protected amountMaxMessage = '';

  private configPaymentMethods?: MappedModule;
  private validateBalance?: CashinBalanceLimits;
  private inputData?: CashinAmountEntry;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly cashinCtrFlowService = inject(CashinCtrFlowService);
  private readonly cashinService = inject(CashinService);
  private readonly modalsService = inject(ModalsService);
  private readonly sharedService = inject(SharedService);
  private readonly utilsService = inject(UtilsService);
  private readonly amountInput = viewChild<ElementRef<HTMLInputElement>>('amountInput');
  private readonly taps = new OneAtATime();

  constructor() {
    effect(() => {
      const input = this.amountInput()?.nativeElement;
      if (input) maskAmount(input, { ...this.moneyFormat, prefix: this.currency });
    });
    this.amount.valueChanges.subscribe((value) => this.onTyped(value));
  }

  ngOnInit(): void {
    void this.open();
  }

  protected async open(): Promise<void> {
    const config = await this.config.load();
    if (!config) return;
    void this.canPurchaseBalance();
    this.reportList(config);
  }

  protected get currency(): string {
    return this.config.value?.formatting.display_currency?.value ?? '';
  }

  protected characteristic(key: string): Limit | undefined {
    return this.utilsService.findGeneralCharacteristics(this.config.value?.forms.topup_textbox, key);
  }

  /** What is wrong with the typed amount, as far as the retailer can't see it. */
  protected get problem(): { icon?: ConfiguredIcon; message?: string } | undefined {
    const value = Number(this.amount.value || NaN);
    if (value > this.amountMax) {
      return { icon: this.characteristic('amount_max')?.error?.icon, message: this.amountMaxMessage };
    }
    return value < this.amountMin ? this.characteristic('amount_min')?.error : undefined;
  }

  protected async buyTyped(): Promise<void> {
    if (this.amount.valid) await this.buy(this.inputData);
  }

  /** Without an index the amount was typed. */
  protected async buy(entry: CashinAmountEntry | undefined, index?: number): Promise<void> {
    if (!entry) return;
    await this.taps.run(async () => {
      if (!(await this.canPurchaseBalance())) return;
      this.selectCardIndex = index;
      void this.reportClick(entry, index === undefined);
      const methods = Object.values(this.configPaymentMethods?.actions ?? {}).filter(({ show }) => show);
      const packageCashin = { package: entry };
      if (methods.length > 1) {
        await this.modalsService.open({
          id: 'Cash-In-Menu-Options-Page',
          load: () => import('./menu-options.page').then((m) => m.CashInMenuOptionsPage),
          componentProps: { packageCashin },
        });
      } else if (methods.length) {
        await this.cashinCtrFlowService.onOpenFlow(
          this.utilsService.findCharacteristics(methods[0], 'flow'),
          packageCashin,
        );
      }
    });
  }

  protected close(): void {
    void this.modalsService.closeModal('cash-in-page');
  }

  private async load(): Promise<MappedModule> {
    this.configPaymentMethods = await this.cashinService.getMainMenuConfig();
    const config = await this.cashinService.getCatalogCashinConfig();
    const textbox = config.forms.topup_textbox;
    const limit = (key: string): Limit | undefined => this.utilsService.findGeneralCharacteristics(textbox, key);
    const isChecked = this.utilsService.findParameters(textbox, 'validate_balance_amount');
    this.validateBalance = isChecked ? await this.cashinService.getValidateBalance() : undefined;
    this.amountMax = Number(this.validateBalance?.max_funds_to_add?.value) || Number(limit('amount_max')?.value);
    this.amountMin = Number(limit('amount_min')?.value);
    const message = limit('amount_max')?.error?.message ?? '';
    this.amountMaxMessage = message.replace('{amount}', () => String(this.amountMax));
    this.amountsCatalog = this.filterCatalog(frontendOf<CashinAmountEntry[]>(config) ?? []);
    // A limit that is no number checks nothing.
    this.amount.setValidators([
      Validators.required,
      Validators.min(this.amountMin),
      Validators.max(this.amountMax),
      Validators.pattern('^[0-9]*$'),
    ]);
    this.amount.updateValueAndValidity({ emitEvent: false });
    return config;
  }

  /** What the backend lets the store buy decides over the amounts' own state. */
  private filterCatalog(entries: CashinAmountEntry[]): CashinAmountEntry[] {
    return this.validateBalance?.can_purchase_balance?.value
      ? entries.filter(({ amount }) => Number(amount.value) < this.amountMax)
      : entries.filter(({ status }) => status?.value === 'active');
  }

  private async canPurchaseBalance(): Promise<boolean> {
    if (!this.validateBalance || this.validateBalance.can_purchase_balance?.value) return true;
    const toast = await this.sharedService.createToast({
      message: this.config.value?.forms.can_purchase_balance_message?.label ?? '',
      type: 'warning',
      showIcon: true,
    });
    await toast.present();
    return false;
  }

  private get moneyFormat(): MoneyFormat {
    const formatting = this.config.value?.formatting;
    return {
      decimals: formatting?.decimals_quantity?.value,
      decimalSeparator: formatting?.decimals_separator?.value,
      thousandSeparator: formatting?.thousand_separator?.value,
    };
  }

  private onTyped(value: string): void {
    const formattedValue = formatMoney(value, this.moneyFormat);
    this.inputData = { amount: { show: true, label: '', value, formattedValue } };
    const message = this.problem?.message;
    if (message) void this.analyticsService.track('Message Displayed', { event_type: message, message, ...cashIn });
  }

  private reportList(config: MappedModule): void {
    const products = (frontendOf<CashinAmountEntry[]>(config) ?? []).map(({ amount }) => {
      const label = this.currency + amount.formattedValue;
      return {
        product_id: amount.formattedValue,
        sku: label,
        product_label: label,
        name: label,
        price: label,
        category: 'cash-in',
        variant: 'cash-in',
      };
    });
    void this.analyticsService.track('Product List Viewed', {
      ...cashIn,
      plan_type: 'hybrid',
      list_id: 'topsales',
      products,
      currency: this.currency,
    });
  }

  private async reportClick({ amount }: CashinAmountEntry, isTyped: boolean): Promise<void> {
    const profile = await this.authService.getProfile().catch(() => undefined);
    const msisdn = this.utilsService.formatPhoneNumberWithIndicative(profile?.phone_number);
    await this.analyticsService.track('Product Clicked', {
      ...cashIn,
      plan_type: 'hybrid',
      product_id: amount.formattedValue,
      product_label: 'others',
      msisdn,
      product_name: this.currency + amount.formattedValue,
      product_variant: 'cash-in',
      manual_input: isTyped,
      menu_category: 'Top Sellers',
      currency: this.currency,
      product_price: Number(amount.value),
      destination_msisdn: msisdn,
    });
  }
}
