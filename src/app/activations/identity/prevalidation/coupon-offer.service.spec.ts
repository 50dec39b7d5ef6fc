import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { HttpService } from '@core/http/http.service';
import { CouponsService } from '../../resources/coupons/coupons.service';
import { AnswerRulesService } from './answer-rules.service';
import { CouponOfferService } from './coupon-offer.service';
import { PrevalidationConfig } from './prevalidation-customer-identity.service';

it("forgets the coupon of the line typed before, also when the next line's can't be read", async () => {
  const analytics = { track: vi.fn(), currentPropertiesActivation: () => ({}) };
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      { provide: AnswerRulesService, useValue: {} },
      { provide: AnalyticsService, useValue: analytics },
      { provide: HttpService, useValue: { get: vi.fn().mockRejectedValue(new Error('no answer')) } },
    ],
  });
  const coupons = TestBed.inject(CouponsService);
  coupons.setCurrentCouponsResponse({ response: { data: { id: { value: 'CUPON-50' } } } });
  const config = { forms: {} } as PrevalidationConfig;
  expect(await TestBed.inject(CouponOfferService).find(config, '88451209')).toBeUndefined();
  expect(coupons.getCurrentCouponsResponse()).toBeUndefined();
});
