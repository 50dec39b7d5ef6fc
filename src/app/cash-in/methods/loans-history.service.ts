import { Injectable } from '@angular/core';

import { LoanCredit } from './loan-credit-banner.service';

/** The credits that the retailer has chosen to pay. */
@Injectable({ providedIn: 'root' })
export class LoansHistoryService {
  private creditToPayment: LoanCredit[] = [];

  get getCreditToPayment(): LoanCredit[] {
    return this.creditToPayment;
  }

  set setCreditToPayment(credits: LoanCredit[]) {
    this.creditToPayment = credits;
  }
}
