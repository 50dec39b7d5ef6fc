import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { DocumentsService } from '@core/config/documents.service';
import { MappedModule, MapperConfigService } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { LoanStatus } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { formatShort, sumAmounts } from '@core/format/money';
import { HttpService } from '@core/http/http.service';
import { ResponseEnvelope, refusalIn } from '@core/http/response-envelope';
import { ModalsService } from '@core/modals/modals.service';
import { StorageService } from '@core/storage/storage.service';
import { BalanceService } from '@session/balance/balance.service';

/** This report alone writes its display texts as `formatValue`. */
export interface LoanValue<T = string> {
  value?: T;
  formatValue?: string;
}

/** One credit. Kept as received: the ones chosen for payment go back to the backend whole. */
export interface LoanCredit {
  id_transaction: LoanValue;
  amount?: LoanValue<number | string>;
  /** `LoanStatus` */
  status?: LoanValue;
  due_date?: LoanValue;
  payment_date?: LoanValue;
}

export interface LoanCreditHistory {
  available_credit?: LoanValue<number | string>;
  credit_in_use?: LoanValue<number | string>;
  credits?: { attributes?: LoanCredit[] };
}

type LoanLabel = 'Credit_available' | 'Credit_pending' | 'Credit_overdue';

const payment = { journey: 'Payment', product_category: 'Payment', payment_method: 'bank_transfer' };

type HistoryAnswer = ResponseEnvelope<{ data?: LoanCreditHistory }>;

/** A store without credits may get null, but a refusal doesn't say that it has none. */
const holdsHistory = (answer: unknown) =>
  (answer as HistoryAnswer | null)?.response?.data !== undefined && !refusalIn(answer);

/**
 * The store's credit with the operator, as last fetched, and what the retailer is told about it. What it tells
 * holds after the configuration, the history and `validationBalance`, in this order.
 */
@Injectable({ providedIn: 'root' })
export class LoanCreditBannerService {
  configBanner?: MappedModule;
  availableCredit?: LoanCreditHistory['available_credit'];
  creditInUse?: LoanCreditHistory['credit_in_use'];
  credits?: LoanCreditHistory['credits'];
  /** The store may borrow and has little balance left. */
  available = false;
  /** A credit is due today. */
  expires = false;
  /** Credits are overdue. */
  defeated = false;
  amountBanner?: string;
  /** What the retailer is told may have changed. */
  readonly renewed$ = new Subject<void>();

  /** The list of credits opens with the history that has just come. */
  private opensWithHistory = false;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly balanceService = inject(BalanceService);
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly mapperConfigService = inject(MapperConfigService);
  private readonly modalsService = inject(ModalsService);
  private readonly sharedService = inject(SharedService);
  private readonly utilsService = inject(UtilsService);

  constructor() {
    this.balanceService.balanceChange$.subscribe(() => this.tellAnew());
    // The next user of this phone may be of another store.
    inject(StorageService).cleared$.subscribe(() => {
      this.availableCredit = this.creditInUse = this.credits = this.amountBanner = undefined;
      this.available = this.expires = this.defeated = false;
    });
  }

  async getLoanCreditBannerConfig(): Promise<MappedModule> {
    const document = await this.documentsService.read(environment.endpoints.sales.getLoanCreditBannerConfig);
    this.configBanner = await this.mapperConfigService.getModule(document);
    return this.configBanner;
  }

  async getLoanCreditHistory(showToast = true): Promise<LoanCreditHistory> {
    const answer: HistoryAnswer = await this.httpService.get(environment.endpoints.sales.getCreditHistory, {
      showToast,
      proof: holdsHistory,
    });
    const { data = {} } = answer.response;
    this.availableCredit = data.available_credit;
    this.creditInUse = data.credit_in_use;
    this.credits = data.credits ?? {};
    return data;
  }

  /** For the list of credits, which may open long after the banner. */
  async updateHistory(): Promise<void> {
    const { opensWithHistory } = this;
    this.opensWithHistory = false;
    if (!opensWithHistory) await this.getLoanCreditHistory(false);
  }

  /** For after a loan or a repayment. Whoever has been told nothing yet isn't now. */
  async renew(): Promise<void> {
    if (!this.configBanner) return;
    await this.getLoanCreditHistory(false).catch(() => undefined);
    // The balance has a part in it, and may still be on its way.
    if (this.balanceService.balance.data) this.tellAnew();
  }

  validationBalance(): void {
    try {
      this.expires = this.validateCreditExpires();
      this.defeated = this.validateCreditDefeated();
      this.available = this.validateCreditAvailable(this.availableCredit?.value);
      this.setAmountBannerValue();
    } catch {
      // A history that can't be read tells the retailer nothing.
      this.available = this.expires = this.defeated = false;
    }
  }

  /** Whether there is something to tell. */
  validateBannerUseCase(): boolean {
    return this.available || this.expires || this.defeated;
  }

  validateCreditAvailable(credit: number | string | undefined): boolean {
    const limit = (name: string, usual: number) =>
      Number(this.utilsService.findCharacteristics(this.configBanner?.forms.loan_banner_available, name) ?? usual);
    return (
      Number(this.balanceService.balance.data?.value) < limit('minimum_limit', 20000) &&
      Number(credit) > limit('maximum_limit', 100000) &&
      !(this.validateCreditExpires() && this.validateCreditDefeated())
    );
  }

  validateCreditExpires(): boolean {
    return this.findSomeStatusCredit(LoanStatus.VENCE_HOY);
  }

  validateCreditDefeated(): boolean {
    return this.findSomeStatusCredit(LoanStatus.VENCIDO);
  }

  findSomeStatusCredit(status: string): boolean {
    return this.creditsOf(status).length > 0;
  }

  findCreditByStatus(status: string): string | undefined {
    return this.creditsOf(status)[0]?.amount?.formatValue;
  }

  /** What is overdue in all. */
  summaryCreditDefeated(): string {
    const amounts = this.creditsOf(LoanStatus.VENCIDO).map(({ amount }) => amount?.value);
    return this.formattingAmount(String(sumAmounts(amounts)));
  }

  formattingAmount(amount: string): string {
    const { decimals_separator, thousand_separator } = this.configBanner?.formatting ?? {};
    return formatShort(amount, {
      decimalSeparator: decimals_separator?.value,
      thousandSeparator: thousand_separator?.value,
    });
  }

  /** What a tap on the credit banner does. */
  async onRedirectFlow(): Promise<void> {
    const click = (label: LoanLabel) => this.mixpanelTrack('Promotion Clicked', label);
    if (this.offersLoan) {
      click('Credit_available');
      await this.redirectAvailableFlow();
    } else if (this.expires || this.defeated) {
      click(this.expires ? 'Credit_pending' : 'Credit_overdue');
      await this.redirectExpiresAndDefeatedFlow();
    }
  }

  redirectAvailableFlow(): Promise<void> {
    return this.modalsService.openScreen('Cash-In-Credit-LoanPage', () =>
      import('./cash-in-credit-loan.page').then((m) => m.CashInCreditLoanPage),
    );
  }

  redirectExpiresAndDefeatedFlow(): Promise<void> {
    return this.modalsService.openScreen('Loans-History-Page', () =>
      import('./loans-history.page').then((m) => m.LoansHistoryPage),
    );
  }

  /** Opens the loans history from elsewhere, with a fresh history. */
  async salesTabRedirect(): Promise<void> {
    try {
      await this.sharedService.whileLoading(async () => {
        await this.getLoanCreditBannerConfig();
        await this.getLoanCreditHistory();
        this.validationBalance();
        this.opensWithHistory = true;
        await this.redirectExpiresAndDefeatedFlow();
      });
    } catch {
      // The toast has said so.
      return;
    }
    this.mixpanelTrack('Loan History Selected');
  }

  mixpanelTrack(event: string, label?: LoanLabel): void {
    void this.analyticsService.track(event, {
      ...payment,
      ...(label && { product_label: label }),
      ...this.debtProperties,
    });
  }

  mixpanelCreditLoanHistoryTrack(credits: readonly LoanCredit[]): void {
    void this.analyticsService.track('Credit Payment Split', {
      ...payment,
      amounts: credits.map(({ id_transaction, amount, status }) => ({
        invoiceNumber: id_transaction.value,
        amount: amount?.value,
        status: status?.value,
      })),
      ...this.debtProperties,
    });
  }

  private tellAnew(): void {
    if (!this.credits) return;
    this.validationBalance();
    this.renewed$.next();
  }

  /** A loan is offered only to a store that has nothing to pay now. */
  private get offersLoan(): boolean {
    return this.available && !this.expires && !this.defeated;
  }

  private get debtProperties() {
    return { debt: this.creditInUse?.value, credit_available: this.availableCredit?.value };
  }

  private creditsOf(status: string): LoanCredit[] {
    return (this.credits?.attributes ?? []).filter(
      (credit) => credit.status?.value?.toLowerCase() === status.toLowerCase(),
    );
  }

  private setAmountBannerValue(): void {
    if (this.offersLoan) this.amountBanner = this.availableCredit?.formatValue;
    else if (this.defeated) this.amountBanner = this.summaryCreditDefeated();
    else if (this.expires) this.amountBanner = this.findCreditByStatus(LoanStatus.VENCE_HOY);
  }
}
