/*
 * Checks which result screen OrderOutcomeService opens for each kind of answer, and when it goes
 * on to the signing page. Its collaborators are stubs, except that orders pass through the real
 * `sendOnce`, so the sorting into taken, refused and unanswered is tested too. The stub screens
 * write their name and argument into `shown`, and the tests compare that whole list, which also
 * proves that no second screen opened.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { BrowserService } from '@core/device/browser.service';
import { sendOnce } from '@core/http/send-once';
import { ActivationsService } from '@journey/activations.service';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { ReportActionService } from '@session/report-action.service';
import { ActivationResultsService } from '../result/activation-results.service';
import { SignatureContextService } from '../result/signature-context.service';
import { OrderAnswer } from './activation-detail.service';
import { OrderOutcomeService } from './order-outcome.service';
import { SignContractService } from './sign-contract.service';

/**
 * Has no `order`, so the service asks for the signing page with three undefined values; the stub
 * answers all the same.
 */
const data = { transaction_id: { formattedValue: 'T-1' } };
/**
 * Serves both as the body of an HTTP error and as an ordinary answer: either way the message must
 * reach `showFailed`.
 */
const refusal = { response: { result: { status: 'ERROR', result_message: { value: 'Chip usado' } } } };

describe('an activation order', () => {
  const shown: [string, unknown][] = [];
  const open = vi.fn();
  const getSignContract = vi.fn();
  let leave!: () => void;

  beforeEach(() => {
    shown.length = 0;
    // Also drops what a test made `getSignContract` return, so no answer leaks into the next test.
    vi.resetAllMocks();
    // One promise for all screens of a test. It stays pending, which means the screen is still
    // open, until a test calls `leave`.
    const willDismiss = new Promise<void>((resolve) => (leave = resolve));
    // Records the first argument only: the wallet flag that `showSuccess` gets as its second is
    // not compared.
    const screen = (name: string) => async (given?: unknown) => {
      shown.push([name, given]);
      return { onWillDismiss: () => willDismiss };
    };
    const names = ['showProcessing', 'showUnanswered', 'showDigitalCash', 'showSuccess', 'showFailed'];
    TestBed.configureTestingModule({
      providers: [
        { provide: ActivationResultsService, useValue: Object.fromEntries(names.map((name) => [name, screen(name)])) },
        { provide: ActivationsService, useValue: {} },
        { provide: AnalyticsService, useValue: { track: vi.fn(), currentPropertiesActivation: () => ({}) } },
        { provide: BrowserService, useValue: { open } },
        { provide: ReportActionService, useValue: { setReportAction: vi.fn() } },
        { provide: SignatureContextService, useValue: { saveDataInStorage: vi.fn() } },
        { provide: SignContractService, useValue: { getSignContract } },
        { provide: StoreOrdersService, useValue: { send: sendOnce } },
      ],
    });
  });

  // Stands here and not in the test with the fake clock, so that the clock is restored even when
  // that test fails.
  afterEach(() => vi.useRealTimers());

  const send = (post: () => Promise<unknown>, signContract?: boolean) =>
    TestBed.inject(OrderOutcomeService).send(post as () => Promise<OrderAnswer>, { signContract: signContract });
  const answers = (response: object) => async () => ({ response });
  // The rejection is created when the order is posted. Created earlier, it could be reported as
  // unhandled.
  const fails = (status: number, error?: unknown) => () => Promise.reject(new HttpErrorResponse({ status, error }));

  // Each row holds the title, the post, the expected screen and its argument. The same refusal
  // body fails the order under 409 but leaves it unanswered under 504.
  it.each([
    ['was taken', answers({ status: 'SUCCESS', data }), 'showSuccess', data],
    ['is under way, without further words', answers({ status: 'IN_PROGRESS' }), 'showProcessing', undefined],
    ['has to be paid in advance', answers({ status: 'PAYMENT_ADVANCE', data }), 'showDigitalCash', data],
    ['was refused', fails(409, refusal), 'showFailed', expect.objectContaining({ errorMessage: 'Chip usado' })],
    ['was refused with a success', async () => refusal, 'showFailed', expect.anything()],
    ['got an empty answer', answers({}), 'showUnanswered', undefined],
    ['got lost at a gateway', fails(504, refusal), 'showUnanswered', undefined],
  ])('that %s', async (_, post, screen, given) => {
    await send(post);
    expect(shown).toEqual([[screen, given]]);
  });

  // Both orders ask for a signature, yet the service returns for these outcomes before it looks at
  // `signContract`.
  it('that is under way or refused needs no signature', async () => {
    await send(answers({ status: 'IN_PROGRESS', data }), true);
    await send(fails(409, refusal), true);
    expect(getSignContract).not.toHaveBeenCalled();
  });

  describe('with a contract', () => {
    const page = { contract_url: { formattedValue: 'https://contract' } };
    // Without a contract this status would lead to `showDigitalCash`; the signature goes before
    // it.
    const sign = () => send(answers({ status: 'PAYMENT_ADVANCE', data }), true);

    it('leads to the signature, above what has been ordered', async () => {
      getSignContract.mockResolvedValue(page);
      await sign();
      expect(shown).toEqual([['showProcessing', data]]);
      expect(open).toHaveBeenCalledWith({ url: 'https://contract' });
    });

    it('waits for its address no longer than 15 s, and not for one that comes later', async () => {
      // Has to come before the order is sent, or the 15 s limit would run on the real clock.
      vi.useFakeTimers();
      let arrive!: (answer: object) => void;
      getSignContract.mockReturnValue(new Promise((resolve) => (arrive = resolve)));
      const sent = sign();
      await vi.advanceTimersByTimeAsync(15_000);
      await sent;
      arrive(page);
      // Gives the late address a chance to do harm before the checks look.
      await vi.advanceTimersByTimeAsync(1);
      expect(shown).toEqual([['showProcessing', data]]);
      expect(open).not.toHaveBeenCalled();
    });

    it('carries nobody away who has gone on', async () => {
      // The screen is left before the address arrives, so a usable address is there and only the
      // dismissal keeps the browser shut.
      getSignContract.mockImplementation(async () => (leave(), page));
      await sign();
      expect(open).not.toHaveBeenCalled();
    });
  });
});
