import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { hasValue } from '@core/http/response-envelope';
import { ActivationsService } from '@journey/activations.service';
import { CouponAnswer } from '@journey/journey-record';

/** A coupon can only be used by its id, whatever else an answer says of one. */
export const holdsCoupon = (answer: CouponAnswer | undefined): boolean => hasValue(answer?.response?.data?.id?.value);

/** Keeps the coupon that the customer accepted for as long as the order lasts. */
@Injectable({ providedIn: 'root' })
export class CouponsService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly activationsService = inject(ActivationsService);
  private readonly httpService = inject(HttpService);

  /** The coupon that the operator grants, if any. Asked anew each time. */
  getCoupons(type: string, number: string, showToast = false): Promise<CouponAnswer> {
    return this.httpService.get(
      environment.endpoints.activations.coupons.getCoupons(encodeURIComponent(type), encodeURIComponent(number)),
      { showToast },
    );
  }

  setCurrentCouponsResponse(answer: CouponAnswer): void {
    this.activationsService.coupon = answer;
    this.activationsService.couponImei = undefined;
  }

  getCurrentCouponsResponse(): CouponAnswer | undefined {
    return this.activationsService.coupon;
  }

  clearCurrentCouponsResponse(): void {
    this.activationsService.coupon = undefined;
    this.activationsService.couponImei = undefined;
  }

  /** It can't be used for another device. */
  bindToDevice(imei: unknown): void {
    if (this.activationsService.coupon) this.activationsService.couponImei = String(imei ?? '');
  }

  /** The device that the customer takes after all. */
  keepOnlyFor(imei: unknown): void {
    const { couponImei } = this.activationsService;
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
