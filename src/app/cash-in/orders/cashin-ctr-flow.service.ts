/*
 * Turns the payment method key from the configuration into the action that starts that payment.
 * Bank transfer, credit card and QR share one path: a guard, then the waiting overlay, then a
 * modal whose page is imported on demand and gets the chosen package. The wallet is handed to its
 * own service, and cash only reports the choice. Callers enter through `onOpenFlow`, which looks
 * the key up in `options`.
 */
import { Injectable, Type, inject } from '@angular/core';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { ModalsService } from '@core/modals/modals.service';
import { OneAtATime } from '@core/one-at-a-time';
import { CashinKuvoMoneyService } from './cashin-kuvo-money.service';
import { CashinPackage } from './cashin-records';
import { PaymentEventsService, cashIn } from './payment-events.service';

/** How the configuration names the payment methods. The backend's orders use `PaymentMethodType`. */
export type CashinFlowKey = 'bank_transfer' | 'credit_card' | 'qr_code' | 'kuvo_money' | 'cash';

type Handler = (packageCashin: CashinPackage) => Promise<void>;

interface Method {
  id: string;
  /**
   * A function, so that the import starts with the tap and not when the service is constructed.
   */
  load: () => Promise<Type<unknown>>;
  /** Reported with the choice. */
  chosen: EventProperties;
  /** The method reports its start apart from the choice. */
  reportsStart?: boolean;
}

/** The overlay covers the menu while the method's screen is on its way. */
const COVER_MS = 200;

/**
 * The amount may come as text: "1000" gives { product_price: 1000 }, ready to be spread into the
 * event properties.
 */
const priceOf = ({ package: { amount } }: CashinPackage) => ({ product_price: Number(amount.value) });

/** Starts the road of a payment method. */
@Injectable({ providedIn: 'root' })
export class CashinCtrFlowService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly cashinKuvoMoneyService = inject(CashinKuvoMoneyService);
  private readonly modalsService = inject(ModalsService);
  private readonly paymentEventsService = inject(PaymentEventsService);
  /**
   * One instance for the three methods that open a screen. Wallet and cash don't pass through it.
   */
  private readonly taps = new OneAtATime();
  private readonly waitingService = inject(WaitingService);

  readonly options: Readonly<Record<CashinFlowKey, Handler>> = {
    bank_transfer: this.opening({
      id: 'Cash-In-Bank-Deposit-Select-Page',
      load: () => import('../methods/cash-in-bank-deposit-select.page').then((m) => m.CashInBankDepositSelectPage),
      chosen: { payment_method: 'bank_transfer' },
    }),
    credit_card: this.opening({
      id: 'Cash-In-Credit-Card-Page',
      load: () => import('../methods/cash-in-credit-card.page').then((m) => m.CashInCreditCardPage),
      chosen: { payment_method: 'credit_card' },
      reportsStart: true,
    }),
    qr_code: this.opening({
      id: 'Cash-In-Pay-QR-Page',
      load: () => import('../methods/cash-in-pay-qr.page').then((m) => m.CashInPayQrPage),
      chosen: { payment_method: 'qrPayment', discount: 0 },
      reportsStart: true,
    }),
    kuvo_money: async (packageCashin) => {
      const kuvoMoney = this.cashinKuvoMoneyService;
      // `validateKuvoMoneyFlow` falls back on this field while the store is empty, so the method
      // is set before the order exists. A successful start replaces the whole object.
      kuvoMoney.paymentData = { ...kuvoMoney.paymentData, paymentMethod: kuvoMoney.kuvoMoneyPaymentMethod };
      const price = priceOf(packageCashin);
      const method = { payment_method: 'kuvo_money' };
      this.paymentSelectedFlowSegment({ ...method, ...price, amount: price.product_price });
      void this.paymentEventsService.report('Payment In Progress Loaded', { ...method, ...price });
      // Not awaited: the handler resolves before the order is created, and `handleKuvoMoney` deals
      // itself with an order that fails.
      void kuvoMoney.handleKuvoMoney(packageCashin);
    },
    cash: async (packageCashin) =>
      this.paymentSelectedFlowSegment({ payment_method: 'cash', ...priceOf(packageCashin) }),
  };

  /** A key that no method has, such as one of a newer configuration, does nothing. */
  async onOpenFlow(key: string | undefined, packageCashin: CashinPackage): Promise<void> {
    // `hasOwn` keeps out inherited names: "toString" would otherwise be found on the object and
    // called as a handler.
    if (key && Object.hasOwn(this.options, key)) await this.options[key as CashinFlowKey](packageCashin);
  }

  paymentSelectedFlowSegment(properties: EventProperties): void {
    // The given properties come last, so they win over one of the same name in `cashIn`.
    void this.analyticsService.track('Payment Info Selected', { ...cashIn, ...properties });
  }

  private opening({ id, load, chosen, reportsStart }: Method): Handler {
    return async (packageCashin) => {
      await this.taps.run(async () => {
        const properties = { ...chosen, ...priceOf(packageCashin) };
        // Sent before the page loads, so it counts also when the screen never comes.
        if (reportsStart) void this.paymentEventsService.report('Payment In Progress Loaded', properties);
        const loadCovered = async () => {
          // Waits for the slower of the two: a page loaded in 50 ms still takes 200, one that
          // needs 500 takes 500. A failed load rejects at once.
          const [screen] = await Promise.all([load(), new Promise((resolve) => setTimeout(resolve, COVER_MS))]);
          // Reached only after the load succeeded, so a screen that couldn't be loaded isn't
          // reported as chosen.
          this.paymentSelectedFlowSegment(properties);
          return screen;
        };
        // A failure ends here, so whoever awaits `onOpenFlow` sees it resolve either way.
        try {
          await this.waitingService.during(() =>
            this.modalsService.open({ id, load: loadCovered, componentProps: { packageCashin } }),
          );
        } catch (error) {
          // The retailer has been told.
          console.warn(error);
        }
      });
    };
  }
}
