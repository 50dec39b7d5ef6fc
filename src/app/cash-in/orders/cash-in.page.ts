/*
 * Offers amounts of balance and leads the chosen one to a way of paying. Loading fetches the
 * payment methods, then the catalog and, where the catalog's text box asks for it, the store's
 * purchase limits; these decide which amounts are offered and up to what maximum. Buying checks
 * the limits again, then opens a menu of methods or goes straight into the only one. Analytics
 * calls are not awaited, so they do not hold up the purchase.
 */
import { Component, OnInit, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { SharedService } from '@core/feedback/shared.service';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ScreenTaps } from '@core/modals/screen-taps';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { AuthService } from '@session/auth/auth.service';
import { BalanceComponent } from '@session/balance/balance.component';
import { AmountChoiceComponent, ChosenAmount } from './amount-choice.component';
import { CashInExitService } from './cash-in-exit.service';
import { CashinCtrFlowService } from './cashin-ctr-flow.service';
import { CashinAmountEntry, CashinBalanceLimits, frontendOf } from './cashin-records';
import { CashinService } from './cashin.service';

const cashIn = { journey: 'cash-in', product_category: 'cash-in' };

/** How much balance to buy: one of the amounts on offer, or any other. */
@Component({
  selector: 'kv-cash-in',
  imports: [AmountChoiceComponent, BalanceComponent, IonContent, LoadFailedComponent, SkeletonComponent],
  templateUrl: './cash-in.page.html',
  styleUrl: './cash-in.page.scss',
})
export class CashInPage implements OnInit {
  protected readonly config = new Loading(() => this.load());
  protected amountsCatalog: CashinAmountEntry[] = [];
  /**
   * Undefined when the amount was typed, as no card belongs to it.
   */
  protected selectCardIndex?: number;
  /**
   * NaN means that no maximum is known. Every comparison with NaN is false, so filterCatalog would
   * let no amount through against it.
   */
  protected amountMax = NaN;

  private configPaymentMethods?: MappedModule;
  /**
   * Undefined when the configuration asks for no check, which canPurchaseBalance takes as
   * permission.
   */
  private validateBalance?: CashinBalanceLimits;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly cashInExitService = inject(CashInExitService);
  private readonly cashinCtrFlowService = inject(CashinCtrFlowService);
  private readonly cashinService = inject(CashinService);
  private readonly modalsService = inject(ModalsService);
  private readonly sharedService = inject(SharedService);
  private readonly utilsService = inject(UtilsService);
  private readonly taps = new ScreenTaps();

  ngOnInit(): void {
    void this.open();
  }

  /**
   * Ends here when loading gave no configuration, so neither the warning nor the list event goes
   * out.
   */
  protected async open(): Promise<void> {
    const config = await this.config.load();
    if (!config) return;
    // Called for its warning alone; the result is dropped because buy asks again.
    void this.canPurchaseBalance();
    this.reportList(config);
  }

  protected async buy({ entry, index }: ChosenAmount): Promise<void> {
    await this.taps.run(async () => {
      // Comes first, so that a refused purchase neither marks a card nor reports a click.
      if (!(await this.canPurchaseBalance())) return;
      this.selectCardIndex = index;
      void this.reportClick(entry, index === undefined);
      // Only methods marked to be shown count. Several open the menu, a single one starts its flow
      // directly, and with none nothing opens.
      const methods = Object.values(this.configPaymentMethods?.actions ?? {}).filter(({ show }) => show);
      const packageCashin = { package: entry };
      if (methods.length > 1) {
        await this.modalsService.open({
          id: 'Cash-In-Menu-Options-Page',
          load: () => import('./cash-in-menu-options.page').then((m) => m.CashInMenuOptionsPage),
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

  protected reportProblem(message: string): void {
    void this.analyticsService.track('Message Displayed', { event_type: message, message, ...cashIn });
  }

  protected close(): void {
    void this.cashInExitService.close('cash-in-page');
  }

  /**
   * The requests run one after another, and a failure in any of them rejects the whole load.
   */
  private async load(): Promise<MappedModule> {
    this.configPaymentMethods = await this.cashinService.getMainMenuConfig();
    const config = await this.cashinService.getCatalogCashinConfig();
    const textbox = config.forms.topup_textbox;
    const isChecked = this.utilsService.findParameters(textbox, 'validate_balance_amount');
    this.validateBalance = isChecked ? await this.cashinService.getValidateBalance() : undefined;
    // Required limits that are missing must fail the load: left undefined, they would read as
    // permission in canPurchaseBalance.
    if (isChecked && !this.validateBalance) throw new Error('The answer has no limits');
    const configured = this.utilsService.findCharacteristics(textbox, 'amount_max');
    // The backend's maximum wins unless it is missing, zero or not a number. With 500 from the
    // backend and 1000 configured the result is 500; with 0 from the backend it is 1000.
    this.amountMax = Number(this.validateBalance?.max_funds_to_add?.value) || Number(configured);
    // Has to follow the two assignments above, because filterCatalog reads both the limits and the
    // maximum.
    this.amountsCatalog = this.filterCatalog(frontendOf<CashinAmountEntry[]>(config) ?? []);
    return config;
  }

  /** What the backend lets the store buy decides over the amounts' own state. */
  private filterCatalog(entries: CashinAmountEntry[]): CashinAmountEntry[] {
    // The maximum itself is excluded: at 500, an entry of 200 stays and one of 500 goes. Without
    // limits, or when buying is not allowed, the entries' own active status decides.
    return this.validateBalance?.can_purchase_balance?.value
      ? entries.filter(({ amount }) => Number(amount.value) < this.amountMax)
      : entries.filter(({ status }) => status?.value === 'active');
  }

  /**
   * Gives true when there are no limits to check. Otherwise it waits until the warning is on
   * screen before answering false.
   */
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

  /**
   * Falls back to an empty string, so that joined labels do not begin with 'undefined'.
   */
  private get currency(): string {
    return this.config.value?.formatting.display_currency?.value ?? '';
  }

  /**
   * Reads the entries from the configuration again, before filtering, so the event can list
   * amounts that the screen leaves out. It needs the loaded configuration for the currency as
   * well.
   */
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
    // A failed profile lookup is swallowed, so the click is still reported.
    const profile = await this.authService.getProfile().catch(() => undefined);
    const msisdn = this.utilsService.formatPhoneNumberWithIndicative(profile?.phone_number);
    // The id and name carry the formatted text, the price the plain number: for 1000 shown as
    // '1,000.00', product_id is '1,000.00' and product_price is 1000.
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
