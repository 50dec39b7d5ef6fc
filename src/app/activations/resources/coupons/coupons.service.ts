import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { WrappedValue } from '@core/config/configuration-document';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { ResponseEnvelope, hasValue } from '@core/http/response-envelope';
import { ActivationsService } from '@journey/activations.service';

export interface CouponResponse {
  id?: WrappedValue;
  amount?: WrappedValue<string | number>;
  status?: WrappedValue;
  type?: WrappedValue;
}

export type CouponAnswer = ResponseEnvelope<{ data?: CouponResponse }>;

/** A coupon can only be used by its id, whatever else an answer says of one. */
export const holdsCoupon = (answer: CouponAnswer | undefined): boolean => hasValue(answer?.response?.data?.id?.value);

/** Keeps the coupon that the customer accepted for as long as the order lasts. */
@Injectable({ providedIn: 'root' })
export class CouponsService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly httpService = inject(HttpService);
  private currentCouponsResponse?: CouponAnswer;

  constructor() {
    inject(ActivationsService).reset$.subscribe(() => this.clearCurrentCouponsResponse());
  }

  /** The coupon that the operator grants, if any. Asked anew each time. */
  getCoupons(type: string, number: string, showToast = false): Promise<CouponAnswer> {
    return this.httpService.get(
      environment.endpoints.activations.coupons.getCoupons(encodeURIComponent(type), encodeURIComponent(number)),
      { showToast },
    );
  }

  setCurrentCouponsResponse(answer: CouponAnswer): void {
    this.currentCouponsResponse = answer;
  }

  getCurrentCouponsResponse(): CouponAnswer | undefined {
    return this.currentCouponsResponse;
  }

  clearCurrentCouponsResponse(): void {
    this.currentCouponsResponse = undefined;
  }

  /** With the coupon, or else with why there is none. */
  async tracksSegmentCoupons(event: string, answer?: CouponAnswer, message?: string): Promise<void> {
    const coupon = answer?.response.data;
    await this.analyticsService.track(event, {
      ...this.analyticsService.currentPropertiesActivation(),
      ...(answer
        ? {
            coupon_id: coupon?.id?.value || '',
            coupon_status: coupon?.status?.value || '',
            coupon_amount: coupon?.amount?.value || '',
            coupon_type: coupon?.type?.value || '',
          }
        : { api_message: message }),
    });
  }
}
