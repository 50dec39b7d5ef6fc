/*
 * Holds the loading, leaving and deposit logic that screens for a payment's outcome can inherit.
 * `ngOnInit` starts `load`, which reads the configuration and the wallet flag, has the subclass
 * build its rows, adds the profile, builds the rows again and only then asks the subclass to
 * report. The subclass supplies the configuration, the rows and both reports, and can compose them
 * from the helpers here. The wallet's stored record is shared state: reports read it, and both
 * ways out delete it after leaving.
 */
import { Directive, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { PaymentMethodType } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { UserProfile } from '@core/ports/user-profile';
import { ResultExitsService } from '@journey/result-exits.service';
import { TicketRow } from '@kit/result/result.component';
import { amountOf, priceIn } from '@kit/result/amounts';
import { given, shown } from '@kit/result/summary-rows';
import { AuthService } from '@session/auth/auth.service';
import { CashInExitService } from './cash-in-exit.service';
import { CashinBankTransferService } from './cashin-bank-transfer.service';
import { CashinKuvoMoneyService } from './cashin-kuvo-money.service';
import { CashinConfirmData, CashinLabelOverrides, CashinPackage, CashinPaymentData } from './cashin-records';
import { CashinService } from './cashin.service';
import { CashinResponse, sellerId, toTransformNumber } from './result-screen';

/** What the receipt and the failure of a payment share. */
@Directive()
export abstract class PaymentResult implements OnInit {
  @Input() paymentData?: CashinPaymentData;
  @Input() confirmData?: CashinConfirmData;
  @Input() formObjects?: CashinLabelOverrides;
  @Input() response?: CashinResponse;
  @Input() packageCashin?: CashinPackage;

  protected rows: TicketRow[] = [];
  protected profile?: UserProfile;
  protected validateKuvoMoneyFlow = false;

  protected readonly analyticsService = inject(AnalyticsService);
  protected readonly cashinBankTransferService = inject(CashinBankTransferService);
  protected readonly cashinService = inject(CashinService);
  protected readonly utilsService = inject(UtilsService);

  private readonly authService = inject(AuthService);
  private readonly cashInExitService = inject(CashInExitService);
  private readonly cashinKuvoMoneyService = inject(CashinKuvoMoneyService);
  private readonly resultExitsService = inject(ResultExitsService);
  /**
   * One guard for both ways out, so that a tap on home and another on the transactions do not
   * start two departures.
   */
  private readonly leaving = new OneAtATime();

  /**
   * A subclass can set this as a field: it is first read in `ngOnInit`, after construction, when
   * the subclass's initializers have run.
   */
  protected abstract readonly config: Loading<MappedModule>;
  /**
   * Called twice per successful load, first without and then with the profile, so it must only
   * compute rows and have no side effects.
   */
  protected abstract buildRows(config: MappedModule): TicketRow[];
  protected abstract reportOutcome(config: MappedModule): Promise<void>;
  protected abstract reportHome(): Promise<void>;

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    // A wallet flag that cannot be read counts as false, and the ticket is then built as for a
    // payment outside the wallet.
    const [config, isWalletFlow] = await Promise.all([
      this.config.load(),
      this.cashinKuvoMoneyService.validateKuvoMoneyFlow().catch(() => false),
    ]);
    // With no configuration the rows stay as they were, the profile is not fetched and no outcome
    // is reported.
    if (!config) return;
    // A wallet payment that was left halfway says nothing about this one.
    this.validateKuvoMoneyFlow = isWalletFlow && this.paymentData?.paymentMethod === PaymentMethodType.KuvoMoney;
    // The ticket waits for no profile, which only adds the store's code to it.
    this.rows = this.buildRows(config);
    // A profile that fails to load becomes undefined, so the second build and the report still
    // happen.
    this.profile = await this.authService.getProfile().catch(() => undefined);
    this.rows = this.buildRows(config);
    // Comes after the profile so that the report can use it, and is not awaited because the ticket
    // is already complete.
    void this.reportOutcome(config);
  }

  protected readonly goToHome = (): Promise<void | undefined> =>
    this.leaving.run(async () => {
      // Begins to read the wallet's record, which is removed below.
      void this.reportHome();
      // If leaving rejects, the deletion below is skipped and the wallet's record survives.
      await this.cashInExitService.leave();
      await this.cashinKuvoMoneyService.deletePaymentData();
    });

  protected readonly goToTransactions = (): Promise<void | undefined> =>
    this.leaving.run(async () => {
      // Sends no report of its own, but follows the same order: leave first, then delete the
      // record.
      await this.resultExitsService.goToReports();
      await this.cashinKuvoMoneyService.deletePaymentData();
    });

  protected get isDeposit(): boolean {
    return this.paymentData?.paymentMethod === PaymentMethodType.bankDeposit;
  }

  protected headItem({ forms }: MappedModule): TicketRow {
    // The text handed over in `formObjects` goes before the configured description, even when it
    // is empty, since `??` passes over only null and undefined.
    return {
      label: forms.details?.label,
      value: this.formObjects?.detailResume ?? forms.details_description?.label,
    };
  }

  /** What the retailer declared. */
  protected depositRows({ forms, formatting }: MappedModule): TicketRow[] {
    // The figures come from the `confirmData` input, not from the response.
    const c = this.confirmData ?? {};
    const money = priceIn(formatting);
    const label = this.utilsService.findCharacteristics(forms.deposit_transfer_props_flow, 'amount_field');
    // A part of the deposit gets a row only if its text parses to more than zero, so a deposit put
    // wholly into one part shows one line, not three.
    const part = (name: string, text: string | null | undefined) =>
      (toTransformNumber(text) ?? 0) > 0 ? shown(forms[name], money(text)) : [];
    return [
      ...shown(forms.number_phone, c.phoneNumber),
      ...shown(forms.id_store, sellerId(this.profile)),
      ...shown(forms.bank_name, c.infoBank?.bankName),
      ...given(c.amount && label, { label, value: money(c.amount), isMoney: true }),
      ...part('volt_ena_credit', c.voltEnoCredit),
      ...part('kuvo_money_wallet_balance', c.kuvoMoneyWallet),
      ...part('payment_to_credit', c.payCredit),
    ];
  }

  /** The figures of a deposit's reports. */
  protected get depositFigures(): EventProperties {
    // Revenue and price are both the package's amount; the amount declared in `confirmData` plays
    // no role here.
    const price = amountOf(this.packageCashin?.package?.amount);
    return { revenue: price, discount: 0, product_price: price };
  }

  /**
   * Ready for a subclass to call from its `reportHome` when `isDeposit` holds; it does not test
   * that itself.
   */
  protected reportDepositHome(): void {
    this.cashinBankTransferService.bankDepositCashInSegment('Link Clicked', {
      journey: 'cash-in',
      flag: 'Volver al inicio',
      ...this.depositFigures,
      product_category: 'cash-in',
      payment_method: 'bank_transfer',
    });
  }

  protected async getStoredAmount() {
    // Call this before the first `await` in `reportHome`, or `goToHome` may already be on its way
    // to deleting the record.
    return (await this.cashinKuvoMoneyService.getPaymentData())?.package?.amount;
  }
}
