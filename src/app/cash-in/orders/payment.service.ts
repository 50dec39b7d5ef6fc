import { Injectable, inject } from '@angular/core';

import { PaymentMethodType } from '@core/constants/constants';
import { hasValue, isAccepted } from '@core/http/response-envelope';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { LoanCreditBannerService } from '../methods/loan-credit-banner.service';
import { CashinKuvoMoneyService } from './cashin-kuvo-money.service';
import { CashinPaymentData } from './cashin-records';
import { CashinService } from './cashin.service';
import { CashinResponse } from './result-screen';

export interface Payment extends Pick<CashinResponse, 'success' | 'result'> {
  /** `unknown`: nobody can tell whether the money moved, so this order is never submitted again. */
  outcome: 'done' | 'failed' | 'unknown';
}

/** Submits a confirmed order, once, and lets go of what it has overtaken. */
@Injectable({ providedIn: 'root' })
export class PaymentService {
  private readonly cashinKuvoMoneyService = inject(CashinKuvoMoneyService);
  private readonly cashinService = inject(CashinService);
  private readonly loanCreditBannerService = inject(LoanCreditBannerService);
  private readonly storeOrdersService = inject(StoreOrdersService);

  /** Never rejects. */
  async pay(paymentData: CashinPaymentData): Promise<Payment> {
    const { paymentMethod } = paymentData;
    const request = { ...paymentData, request_id: crypto.randomUUID() };
    const sent = await this.storeOrdersService.send(
      () => this.cashinService.setPaymentOrder(request),
      // A receipt without figures proves nothing. That of a deposit shows what the retailer declared.
      (answer) =>
        paymentMethod === PaymentMethodType.bankDeposit ? isAccepted(answer) : hasValue(answer?.response?.data),
    );
    if (sent.outcome === 'failed') return { outcome: 'failed', result: sent.result };
    if (paymentMethod === PaymentMethodType.KuvoMoney) await this.cashinKuvoMoneyService.settle().catch(console.warn);
    // A deposit may repay credits.
    if (paymentMethod === PaymentMethodType.Loan || paymentMethod === PaymentMethodType.bankDeposit) {
      void this.loanCreditBannerService.renew();
    }
    return sent.outcome === 'done' ? { outcome: 'done', success: sent.answer.response.data } : { outcome: 'unknown' };
  }
}
