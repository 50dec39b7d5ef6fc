/*
 * Shows the buttons for buying balance, by cash-in or by credit loan, and raises a toast when the
 * balance is low. On init it loads the button configuration, from which the template draws, and
 * the same load goes on to the warning if the configuration asks for one. The toast's button leads
 * to the same screen as the cash-in card. The toast has one fixed id, by which it is dismissed
 * before a new one is created and again on destroy.
 */
import { Component, ElementRef, Input, OnDestroy, OnInit, inject } from '@angular/core';

import { LoanCreditBannerService } from '@cash-in/methods/loan-credit-banner.service';
import { CashinService } from '@cash-in/orders/cashin.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { ModalsService } from '@core/modals/modals.service';
import { IconComponent } from '@kit/icon/icon.component';
import { ToastService } from '@kit/toast/toast.service';
import { AuthMfsService } from '@session/wallet-login/auth-mfs.service';
import { BalanceService } from '@session/balance/balance.service';

/** One warning at a time: the tab is built anew with each generation of the configuration. */
const WARNING = 'low-balance';
/**
 * Spread into the balance event and passed whole to the click events, so they all report the same
 * journey and category.
 */
const journey = { journey: 'cash-in', product_category: 'cash-in' };

/** Where the store buys balance; also warns when little is left. */
@Component({
  selector: 'kv-cashin-btn',
  imports: [IconComponent],
  template: `
    @if (enableCashIn && actions?.cashin?.show) {
      <button type="button" class="kv-card" (click)="showCashIn()">
        <kv-icon [src]="actions?.cashin?.icon?.url" />
        <span class="kv-grow">{{ actions?.cashin?.label }}</span>
        @if (!offersLoan) {
          <kv-icon src="assets/icons/short-arrow-forward.svg" />
        }
      </button>
    }
    @if (offersLoan) {
      <button type="button" class="kv-card" (click)="showCashInCreditLoan()">
        <kv-icon [src]="actions?.credit_load_cashin?.icon?.url" />
        <span class="kv-grow">{{ actions?.credit_load_cashin?.label }}</span>
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--kv-space-3);
    }
    button {
      display: flex;
      flex: 1;
      align-items: center;
      gap: var(--kv-space-2);
      min-height: 56px;
      padding: var(--kv-space-2) var(--kv-space-3);
      font-size: 15px;
      font-weight: 600;
      line-height: 1.2;
    }
    kv-icon {
      width: 24px;
      height: 24px;
    }
  `,
})
export class CashinBtnComponent implements OnInit, OnDestroy {
  /**
   * Works together with the configured cashin.show: the button needs both.
   */
  @Input() enableCashIn = false;
  @Input() enableCreditLoan = false;

  protected configBtnCash?: MappedModule;
  /**
   * True only when no configuration was obtained. An error in the balance check leaves it false,
   * because the buttons are already there.
   */
  private failed = false;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authMfsService = inject(AuthMfsService);
  private readonly balanceService = inject(BalanceService);
  private readonly cashinService = inject(CashinService);
  private readonly loanCreditBannerService = inject(LoanCreditBannerService);
  private readonly modalsService = inject(ModalsService);
  private readonly toastService = inject(ToastService);
  private readonly utilsService = inject(UtilsService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngOnInit(): void {
    void this.load();
  }

  /**
   * The toast is placed in the parent element, outside this component's own view, so it has to be
   * removed here.
   */
  ngOnDestroy(): void {
    this.toastService.dismiss(WARNING);
  }

  /**
   * Once the configuration has arrived this does nothing, so a warning that failed is not tried
   * again this way.
   */
  async loadIfFailed(): Promise<void> {
    if (this.failed) await this.load();
  }

  private async load(): Promise<void> {
    // Cleared before the first await, so a call to loadIfFailed during a running load does not
    // start another.
    this.failed = false;
    try {
      // Assigned before the balance is looked at, so the buttons need not wait for the warning.
      this.configBtnCash = await this.cashinService.getButtonCashinConfig();
      // Awaited so that a rejection in the balance check reaches the catch below instead of going
      // unhandled.
      if (this.configBtnCash.forms.low_balance_message?.show) await this.showToast(this.configBtnCash);
    } catch {
      // No buttons, or no warning: the retailer sells on.
      this.failed = !this.configBtnCash;
    }
  }

  protected get actions() {
    return this.configBtnCash?.actions;
  }

  /**
   * Shows the loan button and also takes the arrow off the cash-in button beside it.
   */
  protected get offersLoan(): boolean {
    return this.enableCreditLoan && !!this.actions?.credit_load_cashin?.show;
  }

  /**
   * The argument changes just the event name; the screen opened is the same.
   */
  async showCashIn(fromToast = false): Promise<void> {
    void this.analyticsService.track(fromToast ? 'Balance Message Clicked' : 'Payment Selected', journey);
    await this.modalsService.openScreen('cash-in-page', () =>
      import('@cash-in/orders/cash-in.page').then((m) => m.CashInPage),
    );
  }

  /**
   * Leaves the whole flow to the banner service and, unlike showCashIn, tracks nothing itself.
   */
  async showCashInCreditLoan(): Promise<void> {
    await this.loanCreditBannerService.redirectAvailableFlow();
  }

  /** Warns when the balance is below the configured amount. */
  private async showToast({ forms, actions, formatting }: MappedModule): Promise<void> {
    const threshold = this.utilsService.findParameters(forms.low_balance_message, 'min_amount');
    const { form } = await this.balanceService.getConfig();
    // Reading the balance would ask for the wallet's login.
    if (this.utilsService.findParameters(form.balance, 'login_type') && !(await this.authMfsService.getInTTL())) return;
    // Reached only if no login_type is configured or getInTTL gave a truthy result.
    const { data } = await this.balanceService.getBalance();
    // Written as a negated less-than because a missing balance or threshold becomes NaN, and
    // comparing with NaN is false, so no warning appears. With a threshold of 100, a balance of 99
    // warns and one of 100 does not.
    if (!(Number(data?.value) < Number(threshold))) return;
    void this.analyticsService.track('Balance Message Displayed', {
      core_balance: `${formatting.display_currency?.value ?? ''}${data?.formattedValue}`,
      ...journey,
    });
    // Removes a warning still standing under this id, so that two are not shown at once.
    this.toastService.dismiss(WARNING);
    const toast = await this.toastService.create({
      id: WARNING,
      message: forms.low_balance_message.label ?? '',
      type: 'warning',
      // It pushes the whole page down, and covers neither balance nor number.
      inside: this.element.parentElement ?? undefined,
      buttons: [
        {
          text: actions.buy_message?.label ?? '',
          // Refers to toast before it is assigned, which works because a tap can come only after
          // create has resolved.
          handler: async () => {
            // Awaited first, so the warning is dismissed before the cash-in screen opens.
            await toast.dismiss();
            await this.showCashIn(true);
          },
        },
      ],
    });
    await toast.present();
  }
}
