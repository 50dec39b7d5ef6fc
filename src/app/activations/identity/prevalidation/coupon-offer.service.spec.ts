/*
 * Checks that a coupon search which ends without a coupon leaves none from an earlier search
 * behind. The real coupon services run on a stubbed HttpService, so the clearing shows in the
 * state that CouponsService holds.
 */
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { HttpService } from '@core/http/http.service';
import { CouponsService } from '../../resources/coupons/coupons.service';
import { AnswerRulesService } from './answer-rules.service';
import { CouponOfferService } from './coupon-offer.service';
import { PrevalidationConfig } from './prevalidation-customer-identity.service';

it.each([
  ["can't be read", vi.fn().mockRejectedValue(new Error('no answer'))],
  ['has no id', vi.fn().mockResolvedValue({ response: { data: { id: {}, amount: { value: 50 } } } })],
])("forgets the coupon of the line typed before, also when the next line's %s", async (_, get) => {
  const analytics = { track: vi.fn(), currentPropertiesActivation: () => ({}) };
  // An empty AnswerRulesService is enough, since find returns before it drops a step when there is
  // no coupon.
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      { provide: AnswerRulesService, useValue: {} },
      { provide: AnalyticsService, useValue: analytics },
      { provide: HttpService, useValue: { get } },
    ],
  });
  const coupons = TestBed.inject(CouponsService);
  // The earlier line's coupon: without it the last expectation would hold even if nothing were
  // cleared.
  coupons.setCurrentCouponsResponse({ response: { data: { id: { value: 'CUPON-50' } } } });
  const config = { forms: {} } as PrevalidationConfig;
  expect(await TestBed.inject(CouponOfferService).find(config, '88451209')).toBeUndefined();
  expect(coupons.getCurrentCouponsResponse()).toBeUndefined();
});
