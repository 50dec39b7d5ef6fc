import { EventProperties } from '@core/analytics/analytics.service';
import { CouponResponse } from '@journey/journey-record';

/** Whether or not the coupon is registered. */
export const couponProperties = (coupon: CouponResponse | undefined): EventProperties => ({
  coupon_amount: String(coupon?.amount?.value ?? ''),
  coupon_id: coupon?.id?.value ?? '',
  coupon_status: coupon?.status?.value ?? '',
  coupon_type: 'imei_location',
});
