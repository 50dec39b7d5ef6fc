import { Injectable, inject } from '@angular/core';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { injectLazy } from '@core/late';
import { AuthService } from '@session/auth/auth.service';

/** What every event of buying balance has. */
export const cashIn = { journey: 'cash-in', product_category: 'cash-in' };

/** Tells analytics how a payment goes on, and whom it is for. */
@Injectable({ providedIn: 'root' })
export class PaymentEventsService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly phoneNumberService = injectLazy(() =>
    import('@sales/phone-number/phone-number.service').then((m) => m.PhoneNumberService),
  );

  /** Never fails: no payment waits for its report. */
  async report(event: string, properties: EventProperties | Promise<EventProperties>): Promise<void> {
    try {
      const msisdn_contact = await this.getContact();
      const all = { payment_method: 'kuvo_money', msisdn_contact, ...(await properties) };
      await this.analyticsService.track(event, { ...cashIn, ...all });
    } catch (error) {
      console.warn(error);
    }
  }

  /** Whom the sale is for, or else the store itself. */
  private async getContact(): Promise<string | undefined> {
    const { phone } = await this.phoneNumberService();
    return phone?.value ?? (await this.authService.getProfile()).phone_number;
  }
}
