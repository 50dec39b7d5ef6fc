/*
 * Checks which loan banner the service shows, and what a tap on it reports and opens. A table
 * drives the first test: each row changes a few inputs and names the resulting flags, amount,
 * label and screen. The collaborators are stubs, so the service sees only the row's data. Config
 * and history are loaded before the balance is validated, and the state is read after that. The
 * second test covers a history that can't be fetched.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { DocumentsService } from '@core/config/documents.service';
import { MapperConfigService } from '@core/config/mapper-config.service';
import { SharedService } from '@core/feedback/shared.service';
import { HttpService } from '@core/http/http.service';
import { ModalsService } from '@core/modals/modals.service';
import { BalanceService } from '@session/balance/balance.service';
import { LoanCreditBannerService } from './loan-credit-banner.service';

/**
 * What a row leaves out of its given part falls back to the defaults of the test function. What it
 * leaves out of the expected part must not happen: no amount, no event, no screen.
 */
type Case = [
  name: string,
  given: { balance?: number; credit?: number; limits?: Record<string, string>; credits?: [string, number][] },
  expected: { flags: string; amount?: string; tap?: string; screen?: string },
];

const loan = { tap: 'Credit_available', screen: 'Cash-In-Credit-LoanPage' };
const history = 'Loans-History-Page';

describe('LoanCreditBannerService', () => {
  // The defaults, a balance of 500 and a credit of 100001, just earn an offer; a balance of 20000
  // or a credit of 100000 doesn't. The row with 90000 against '100000' catches a comparison of
  // texts, in which '90000' would be the greater. The mixed spellings of the statuses check that
  // case is ignored.
  it.each<Case>([
    ['offers a loan within the usual limits', {}, { flags: 'available', amount: 'credit', ...loan }],
    ['offers none at the balance limit', { balance: 20000 }, { flags: '' }],
    ['offers none at the credit limit', { credit: 100000 }, { flags: '' }],
    ['compares limits as numbers', { credit: 90000, limits: { maximum_limit: '100000' } }, { flags: '' }],
    ['offers none without a held balance', { balance: NaN }, { flags: '' }],
    [
      'names the first credit due today',
      {
        credits: [
          ['vence hoy', 700],
          ['VENCE HOY', 900],
        ],
      },
      { flags: 'available expires', amount: '=700', tap: 'Credit_pending', screen: history },
    ],
    [
      'sums what is overdue without stray decimals',
      {
        credits: [
          ['VENCIDO', 1000.1],
          ['Vencido', 0.2],
          ['PAGADO', 5],
        ],
      },
      { flags: 'available defeated', amount: '1,000.30', tap: 'Credit_overdue', screen: history },
    ],
    [
      'shows what is overdue and reports what is due when both are there',
      {
        credits: [
          ['VENCE HOY', 700],
          ['VENCIDO', 1500],
          ['VENCIDO', 2000],
        ],
      },
      { flags: 'expires defeated', amount: '3,500', tap: 'Credit_pending', screen: history },
    ],
  ])('%s', async (_, { balance = 500, credit = 100001, limits = {}, credits = [] }, { flags, amount, tap, screen }) => {
    // NaN gets through to the service, because a default replaces only undefined.
    const track = vi.fn();
    const openScreen = vi.fn();
    // Turns a row's limits into the key and value pairs of the config. An empty list leaves the
    // service with its usual limits.
    const characteristics = Object.entries(limits).map(([key, value]) => ({ key, value }));
    const formatting = { decimals_separator: { value: '.' }, thousand_separator: { value: ',' } };
    // The '=' marks a text that came with the data. An expected '=700' therefore means that the
    // credit's own text was shown, while '3,500' has to be summed from 1500 and 2000 and formatted
    // by the service.
    const data = {
      available_credit: { value: credit, formatValue: 'credit' },
      credits: {
        attributes: credits.map(([value, sum]) => ({
          status: { value },
          amount: { value: sum, formatValue: `=${sum}` },
        })),
      },
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: AnalyticsService, useValue: { track } },
        { provide: BalanceService, useValue: { balance: { data: { value: balance } }, balanceChange$: EMPTY } },
        { provide: DocumentsService, useValue: { read: async () => ({}) } },
        { provide: HttpService, useValue: { get: async () => ({ response: { data } }) } },
        {
          provide: MapperConfigService,
          useValue: { getModule: async () => ({ forms: { loan_banner_available: { characteristics } }, formatting }) },
        },
        { provide: ModalsService, useValue: { openScreen } },
        { provide: SharedService, useValue: {} },
      ],
    });
    const service = TestBed.inject(LoanCreditBannerService);
    await service.getLoanCreditBannerConfig();
    await service.getLoanCreditHistory();
    service.validationBalance();
    // The expected flags are written in this order, since the active ones are joined into a single
    // text.
    const states = ['available', 'expires', 'defeated'] as const;
    expect(states.filter((state) => service[state]).join(' ')).toBe(flags);
    // The banner has to show exactly when at least one flag is set.
    expect(service.validateBannerUseCase()).toBe(flags !== '');
    expect(service.amountBanner).toBe(amount);

    await service.onRedirectFlow();
    // Comparing whole lists also proves the negative: without a tap label the list must be empty,
    // so track was never called.
    expect(track.mock.calls.map(([, properties]) => properties.product_label)).toEqual(tap ? [tap] : []);
    expect(openScreen.mock.calls.map(([id]) => id)).toEqual(screen ? [screen] : []);
  });

  it('opens no history that could not be fetched', async () => {
    const track = vi.fn();
    const openScreen = vi.fn();
    // The request rejects and whileLoading just runs the work it is given, so the failure reaches
    // the service's own code.
    TestBed.configureTestingModule({
      providers: [
        { provide: AnalyticsService, useValue: { track } },
        { provide: BalanceService, useValue: { balance: {}, balanceChange$: EMPTY } },
        { provide: DocumentsService, useValue: { read: async () => ({}) } },
        { provide: HttpService, useValue: { get: () => Promise.reject(new Error('no answer')) } },
        { provide: MapperConfigService, useValue: { getModule: async () => ({ forms: {}, formatting: {} }) } },
        { provide: ModalsService, useValue: { openScreen } },
        { provide: SharedService, useValue: { whileLoading: (work: () => Promise<void>) => work() } },
      ],
    });
    // The call itself has to resolve: a rejection here would fail the test before the checks
    // below.
    await TestBed.inject(LoanCreditBannerService).salesTabRedirect();
    expect(openScreen).not.toHaveBeenCalled();
    expect(track).not.toHaveBeenCalled();
  });
});
