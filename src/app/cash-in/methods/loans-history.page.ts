/*
 * Lists the store's credits and lets the retailer tick the ones to pay by bank transfer. Loading
 * fetches the configuration and the history together, then copies the history from
 * `LoanCreditBannerService` and splits it into settled credits and the rest. The choice itself
 * lives in `LoansHistoryService`, which outlasts the screen, so it is emptied on opening and read
 * through a getter from then on. Paying adds up the chosen credits, reports them and opens the
 * cash-in flow with the total.
 */
import { Component, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { dataObject } from '@core/config/document-view';
import { MappedModule } from '@core/config/mapper-config.service';
import { LoanHistoryKind, LoanStatus } from '@core/constants/constants';
import { decimalsOf, formatMoney, sumAmounts } from '@core/format/money';
import { Loading } from '@core/loading';
import { BadgeComponent } from '@kit/badge/badge.component';
import { FitComponent } from '@kit/fit/fit.component';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { CashInExitService } from '../orders/cash-in-exit.service';
import { CashinCtrFlowService } from '../orders/cashin-ctr-flow.service';
import { LoanCredit, LoanCreditBannerService } from './loan-credit-banner.service';
import { LoansHistoryService } from './loans-history.service';

/** How the configuration names the states of a credit. */
type StatusName = 'DUE_TODAY' | 'OVERDUE' | 'SETTLED' | 'ACTIVE';
/**
 * `undefined` stands for a credit that is neither overdue nor due today, and gets no colour.
 */
type StatusColor = 'danger' | 'warning' | undefined;

/** For a configuration without them: a paid credit must never be offered for payment. */
const usualStatuses: Record<StatusName, string> = {
  DUE_TODAY: LoanStatus.VENCE_HOY,
  OVERDUE: LoanStatus.VENCIDO,
  SETTLED: LoanStatus.SALDADO,
  ACTIVE: LoanStatus.ACTIVO,
};
/** The second half of a double tap on the banner must not choose a credit. */
const SETTLE_MS = 150;

/** The store's credits as they are now, and the choice of those to pay. */
@Component({
  selector: 'kv-loans-history',
  imports: [
    BadgeComponent,
    FitComponent,
    IconComponent,
    IonButton,
    IonCheckbox,
    IonContent,
    IonFooter,
    LoadFailedComponent,
    SkeletonComponent,
    TitleHeaderComponent,
  ],
  templateUrl: './loans-history.page.html',
  styleUrl: './loans-history.page.scss',
})
export class LoansHistoryPage implements OnInit {
  protected readonly config = new Loading(() => this.initialize());
  /**
   * These five fields are copies taken by `initialize`. When the banner service fetches a newer
   * history it replaces its own fields, and this screen keeps what it has until `initialize` runs
   * again.
   */
  protected availableCredit: LoanCreditBannerService['availableCredit'];
  protected creditInUse: LoanCreditBannerService['creditInUse'];
  protected credits: LoanCredit[] = [];
  protected active: LoanCredit[] = [];
  protected settled: LoanCredit[] = [];

  /**
   * Starts with the usual names so that `hasStatus` can be called before the configuration is
   * there.
   */
  private statuses = usualStatuses;

  private readonly cashInExitService = inject(CashInExitService);
  private readonly cashinCtrFlowService = inject(CashinCtrFlowService);
  private readonly loanCreditBannerService = inject(LoanCreditBannerService);
  private readonly loansHistoryService = inject(LoansHistoryService);

  ngOnInit(): void {
    // The service is one for the whole app, so the choice of an earlier visit would otherwise
    // still be ticked and counted in the sum.
    this.loansHistoryService.setCreditToPayment = [];
    void this.config.load();
  }

  protected get title(): string | undefined {
    const title = this.config.value?.forms.title;
    return title?.show ? title.label : undefined;
  }

  protected get currency(): string | undefined {
    return this.config.value?.formatting.display_currency?.value;
  }

  protected get creditToPayment(): LoanCredit[] {
    return this.loansHistoryService.getCreditToPayment;
  }

  protected hasStatus({ status }: LoanCredit, name: StatusName): boolean {
    // Upper and lower case don't matter. A credit without a status matches no name, so it ends up
    // in `active`, not in `settled`.
    return status?.value?.toLowerCase() === this.statuses[name].toLowerCase();
  }

  protected colorOf(credit: LoanCredit): StatusColor {
    if (this.hasStatus(credit, 'OVERDUE')) return 'danger';
    return this.hasStatus(credit, 'DUE_TODAY') ? 'warning' : undefined;
  }

  /** The credit in use has the colour of its worst credit. */
  protected validateColorStatus(): StatusColor {
    const colors = this.active.map((credit) => this.colorOf(credit));
    // One overdue credit decides, wherever it stands in the list. Without one, the first colour
    // found can only be the warning: no colour, warning, danger gives danger; no colour, warning
    // gives warning; an empty list gives none.
    return colors.includes('danger') ? 'danger' : colors.find(Boolean);
  }

  protected cssColor(color: StatusColor): string | undefined {
    // No colour passes through as `undefined` instead of becoming the name of a variable that
    // doesn't exist.
    return color && `var(--ion-color-${color})`;
  }

  protected isChosen(credit: LoanCredit): boolean {
    // Compared by transaction and not by object, since a newly fetched history holds new objects
    // for the same credits.
    return this.creditToPayment.some((chosen) => isSame(chosen, credit));
  }

  protected onSelectCredit(credit: LoanCredit): void {
    // A second tap takes the credit out again. With A and B chosen, a tap on A leaves B, and one
    // more gives B, A. The service gets a new array each time; the one it held is not changed.
    this.loansHistoryService.setCreditToPayment = this.isChosen(credit)
      ? this.creditToPayment.filter((chosen) => !isSame(chosen, credit))
      : [...this.creditToPayment, credit];
  }

  protected async onRedirectToPaymentCredits(): Promise<void> {
    const sum = this.summaCreditsValue();
    // With a sum of 0 there is nothing to pay, so neither the event nor the flow starts.
    if (!sum) return;
    // The event lists the credits one by one, which the package below doesn't: that carries only
    // their total and where it came from. The credits themselves stay in `loansHistoryService`.
    this.loanCreditBannerService.mixpanelCreditLoanHistoryTrack(this.creditToPayment);
    await this.cashinCtrFlowService.onOpenFlow('bank_transfer', {
      package: {
        amount: { show: true, label: '', value: String(sum), formattedValue: this.maskAmount(sum) },
        origin: LoanHistoryKind.CREDIT_HISTORY,
      },
    });
  }

  protected onNavigateToRequestLoan(): Promise<void> {
    // Goes straight to the loan page, without the click event that `onRedirectFlow` sends for the
    // banner.
    return this.loanCreditBannerService.redirectAvailableFlow();
  }

  protected onBackButton(): Promise<void> {
    // Has to be the id under which `redirectExpiresAndDefeatedFlow` opens this screen.
    return this.cashInExitService.close('Loans-History-Page');
  }

  private async initialize(): Promise<MappedModule> {
    // Neither request needs the other, so they run side by side. If one fails, nothing below is
    // assigned. `updateHistory` asks for nothing when `salesTabRedirect` has only just fetched the
    // history.
    const [config] = await Promise.all([
      this.loansHistoryService.getLoansCreditHistoryConfig(),
      this.loanCreditBannerService.updateHistory(),
    ]);
    const backend = dataObject<{ loan_statuses?: Partial<Record<StatusName, string>> }>('backend')({
      dataObjects: config.dataObject,
    });
    // Has to come before the two filters below, which compare through `hasStatus`. A configuration
    // may name just some of the states: with only `SETTLED` given, the other three keep their
    // usual names.
    this.statuses = { ...usualStatuses, ...backend?.loan_statuses };
    // Read only now, because `updateHistory` may have replaced all three while it was awaited.
    const { availableCredit, creditInUse, credits } = this.loanCreditBannerService;
    this.availableCredit = availableCredit;
    this.creditInUse = creditInUse;
    this.credits = credits?.attributes ?? [];
    this.active = this.credits.filter((credit) => !this.hasStatus(credit, 'SETTLED'));
    // Only the settled credits are cut short, in the order received: of five, the first two stay
    // when the configuration sets no maximum. The active ones are all kept, as each can still have
    // to be paid.
    this.settled = this.credits
      .filter((credit) => this.hasStatus(credit, 'SETTLED'))
      .slice(0, Number(config.formatting.max_list_items?.value ?? 2));
    // Comes on top of the requests, so even a load whose answers are there at once takes this long
    // to end.
    await new Promise((resolve) => setTimeout(resolve, SETTLE_MS));
    return config;
  }

  private summaCreditsValue(): number {
    return sumAmounts(this.creditToPayment.map(({ amount }) => amount?.value));
  }

  /** With as many decimals as the amount has. */
  private maskAmount(amount: number): string {
    // Before the configuration has loaded there are no separators to pass on, hence the empty
    // object.
    const { decimals_separator, thousand_separator } = this.config.value?.formatting ?? {};
    return formatMoney(amount, {
      decimals: decimalsOf(amount),
      decimalSeparator: decimals_separator?.value,
      thousandSeparator: thousand_separator?.value,
    });
  }
}

/**
 * May stand below the class because it is called only from methods, long after the module has been
 * evaluated. It relies on each credit having an id of its own.
 */
const isSame = (one: LoanCredit, other: LoanCredit) => one.id_transaction.value === other.id_transaction.value;
