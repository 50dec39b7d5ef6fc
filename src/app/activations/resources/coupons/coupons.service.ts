import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { hasValue } from '@core/http/response-envelope';
import { viewOfJourney } from '@journey/journey-memory';
import { CouponAnswer } from '@journey/journey-record';

/** A coupon can only be used by its id, whatever else an answer says of one. */
export const holdsCoupon = (answer: CouponAnswer | undefined): boolean => hasValue(answer?.response?.data?.id?.value);

/** Keeps the coupon that the customer accepted for as long as the order lasts. */
@Injectable({ providedIn: 'root' })
export class CouponsService extends viewOfJourney('coupon', 'couponImei') {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly httpService = inject(HttpService);

  /** The coupon that the operator grants, if any. Asked anew each time. */
  getCoupons(type: string, number: string, showToast = false): Promise<CouponAnswer> {
    return this.httpService.get(
      environment.endpoints.activations.coupons.getCoupons(encodeURIComponent(type), encodeURIComponent(number)),
      { showToast },
    );
  }

  setCurrentCouponsResponse(answer: CouponAnswer): void {
    this.coupon = answer;
    this.couponImei = undefined;
  }

  getCurrentCouponsResponse(): CouponAnswer | undefined {
    return this.coupon;
  }

  clearCurrentCouponsResponse(): void {
    this.coupon = undefined;
    this.couponImei = undefined;
  }

  /** It can't be used for another device. */
  bindToDevice(imei: unknown): void {
    if (this.coupon) this.couponImei = String(imei ?? '');
  }

  /** The device that the customer takes after all. */
  keepOnlyFor(imei: unknown): void {
    const { couponImei } = this;
    if (couponImei && couponImei !== String(imei ?? '')) this.clearCurrentCouponsResponse();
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
