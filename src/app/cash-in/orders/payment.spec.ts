/*
 * Runs the confirm, success and failed pages of a cash-in as bare class instances and checks what
 * they submit, show and report. Order calls, modals, analytics and the profile are mocks, while
 * the stub of `StoreOrdersService` sends through the imported `sendOnce`, so repeated submissions
 * are held back by that code and not by a mock. A test fills the page's input fields, calls
 * `confirmPay` or `load`, then looks at `rows` or at the calls that the mocks recorded. The mocks
 * are shared by the tests and start afresh before each one.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { ElementRef, Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { sendOnce } from '@core/http/send-once';
import { ModalsService } from '@core/modals/modals.service';
import { AuthService } from '@session/auth/auth.service';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { LoanCreditBannerService } from '../methods/loan-credit-banner.service';
import { CashinBankTransferService } from './cashin-bank-transfer.service';
import { CashinKuvoMoneyService } from './cashin-kuvo-money.service';
import { CashinService } from './cashin.service';
import { CashInPaymentConfirmPage } from './cash-in-payment-confirm.page';
import { CashInPaymentFailedPage } from './cash-in-payment-failed.page';
import { CashInPaymentSuccessPage } from './cash-in-payment-success.page';

/** Has a form or action of every name, each shown under its own name. */
const everything = new Proxy({}, { get: (_, name) => ({ label: String(name), show: true }) });
/**
 * The detail, success and failed screens all get this configuration. It shows whatever is asked
 * for, so a row is missing in a test because the page left it out, not because the configuration
 * hid it.
 */
const config = async () => ({ forms: everything, actions: everything, formatting: {}, dataObject: [] });
/**
 * `money(7)` gives the value 7 with the text `7.00`.
 */
const money = (value: number) => ({ value, formattedValue: `${value}.00`, show: true });

describe('paying', () => {
  const setPaymentOrder = vi.fn();
  const open = vi.fn();
  const track = vi.fn();
  const getProfile = vi.fn();

  /** A wallet payment has been left halfway. */
  beforeEach(() => {
    // Has to come before the next line, as it would wipe that rejection too.
    vi.resetAllMocks();
    // Unless a test sets something else, the pages have to cope without a profile.
    getProfile.mockRejectedValue(new Error('No profile'));
    const provide = <T>(token: Type<T>, useValue: object) => ({ provide: token, useValue });
    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular(),
        provide(AnalyticsService, { track }),
        provide(AuthService, { getProfile }),
        provide(ElementRef, new ElementRef(document.createElement('div'))),
        provide(StoreOrdersService, { send: sendOnce }),
        provide(LoanCreditBannerService, {}),
        provide(CashinBankTransferService, { bankDepositCashInSegment: track }),
        provide(CashinKuvoMoneyService, { validateKuvoMoneyFlow: async () => true, getPaymentData: async () => ({}) }),
        provide(CashinService, {
          setPaymentOrder,
          getTransactionDetailCashinConfig: config,
          getTransactionSuccessCashinConfig: config,
          getTransactionFailedCashinConfig: config,
        }),
        provide(ModalsService, { open }),
        provide(WaitingService, { during: (work: () => unknown) => work() }),
      ],
    });
  });

  // Without its template; what a template may do, a test may too.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  const create = (page: Type<unknown>): any => TestBed.runInInjectionContext(() => new page());

  // The last column counts the submissions after three calls of `confirmPay`, two at once and one
  // later. The pair makes one submission. The third call adds another only after the 422 with a
  // `result`, a refusal by the backend that leaves nothing booked: 1 + 1 = 2. After the other
  // endings the money may have moved, so the count stays at 1.
  it.each([
    ['accepted', () => Promise.resolve({ response: { data: { number_order: money(7) } } }), 1],
    ['answered without a receipt', () => Promise.resolve({ response: { data: {} } }), 1],
    ['unanswered', () => Promise.reject(new HttpErrorResponse({ status: 0 })), 1],
    ['refused', () => Promise.reject(new HttpErrorResponse({ status: 422, error: { response: { result: {} } } })), 2],
  ])('an order that was %s', async (_, answer, submissions) => {
    // Passes the function and not a promise, so a rejection comes into being only when the order
    // is submitted and each submission gets its own.
    setPaymentOrder.mockImplementation(answer);
    const page = create(CashInPaymentConfirmPage);
    page.paymentData = { paymentMethod: 'credit_card' };
    // Both calls start before an answer is there, like a double tap, and together they may open
    // one screen only.
    await Promise.all([page.confirmPay(), page.confirmPay()]);
    expect(open).toHaveBeenCalledTimes(1);
    await page.confirmPay();
    expect(setPaymentOrder).toHaveBeenCalledTimes(submissions);
  });

  // The parts stand in the order credit, wallet, repayment. With `.` between thousands the comma
  // marks decimals: `600` is shown as `600,00` and `1.000` as `1.000,00`. A part of zero or null
  // gets no row, but `0,50` keeps its own although its whole part is 0. Without a configured
  // separator, `1,000.00` is read with the comma between thousands.
  it.each([
    [{ thousand_separator: { value: '.' } }, ['600', '299,50', '100,50'], ['600,00', '299,50', '100,50']],
    [{ thousand_separator: { value: '.' } }, ['1.000', '0,00', '0,50'], ['1.000,00', '0,50']],
    [{}, ['1,000.00', '0', null], ['1,000.00']],
  ])('with %j a deposit split into %j is confirmed as %j', async (formatting, parts, shown) => {
    const getTransactionDetailCashinConfig = async () => ({ ...(await config()), formatting });
    // Changes the stub before the page is created. `beforeEach` builds a new stub for each test,
    // so the formatting doesn't reach the next one.
    Object.assign(TestBed.inject(CashinService), { getTransactionDetailCashinConfig });
    const page = create(CashInPaymentConfirmPage);
    const [voltEnoCredit, kuvoMoneyWallet, payCredit] = parts;
    page.paymentData = { paymentMethod: 'bank_deposit', infoClient: {} };
    page.confirmData = { voltEnoCredit, kuvoMoneyWallet, payCredit };
    await page.load();
    expect(page.rows.map(({ value }: { value: string }) => value)).toEqual(shown);
  });

  it('a receipt waits for no profile', async () => {
    // Never settles, so a page that awaited the profile before filling its rows would run into the
    // timeout below.
    getProfile.mockReturnValue(new Promise(() => undefined));
    const page = create(CashInPaymentSuccessPage);
    page.response = { success: { amount_collect: money(100) } };
    // Not awaited, since `load` itself may stay pending together with the profile.
    void page.load();
    await vi.waitFor(() => expect(page.rows).toContainEqual(expect.objectContaining({ value: '100.00' })));
  });

  it('a failed loan is reported with its figure, which the screen has as a text', async () => {
    const page = create(CashInPaymentFailedPage);
    page.paymentData = { paymentMethod: 'loan' };
    page.packageCashin = { package: { amount: { value: '1500', formattedValue: '1,500.00' } } };
    page.response = { confirmData: { amount: '1,500.00', paymentMethod: 'loan' } };
    await page.load();
    // The inputs hold the amount as texts only, but the report needs numbers. Parsing `1,500.00`
    // as it stands would stop at the comma and give 1.
    const figures = { revenue: 1500, product_price: 1500 };
    await vi.waitFor(() => expect(track).toHaveBeenCalledWith('Order Failed', expect.objectContaining(figures)));
  });

  // Both payments get the same receipt below, so the method alone decides about the rows. The
  // names are those of the configuration, which differ from the receipt's: `autorization` there,
  // `authorization` here.
  it.each([
    ['credit_card', ['autorization', 'amount', 'discount', 'taxes', 'balance_credited'], ['total_deposited']],
    ['kuvo_money', ['total_deposited'], ['autorization', 'amount', 'discount', 'taxes', 'balance_credited']],
  ])('the receipt of a payment by %s has its own rows', async (paymentMethod, present, absent) => {
    const page = create(CashInPaymentSuccessPage);
    page.paymentData = { paymentMethod };
    // The tax is zero on purpose: a card receipt still has its `taxes` row, unlike the zero parts
    // of a deposit.
    const success = { authorization: money(7), amount_collect: money(100), discount: money(3), tax: money(0) };
    page.response = { success: { ...success, amount_to_be_credited: money(103) } };
    await page.load();
    const labels = page.rows.map(({ label }: { label: string }) => label);
    expect(labels).toEqual(expect.arrayContaining(present));
    // `arrayContaining` lets additional rows pass, so the unwanted ones are looked for separately.
    expect(labels.filter((label: string) => absent.includes(label))).toEqual([]);
  });
});
