import { Injectable, inject } from '@angular/core';

import { UtilsService } from '@core/config/utils.service';
import { inTime } from '@core/http/no-answer';
import { resultOf } from '@core/http/response-envelope';
import { CouponAnswer } from '@journey/journey-record';
import { CouponSheetService } from '../../resources/coupons/coupon-sheet.service';
import { CouponsService, holdsCoupon } from '../../resources/coupons/coupons.service';
import { AnswerRulesService } from './answer-rules.service';
import { PrevalidationConfig } from './prevalidation-customer-identity.service';

/** Offers the customer the coupon that the operator grants. */
@Injectable({ providedIn: 'root' })
export class CouponOfferService {
  private readonly answerRulesService = inject(AnswerRulesService);
  private readonly couponSheetService = inject(CouponSheetService);
  private readonly couponsService = inject(CouponsService);
  private readonly utilsService = inject(UtilsService);

  /** The coupon, if there is one. Without one the journey goes on as if nobody had asked. */
  async find({ forms }: PrevalidationConfig, phone: string): Promise<CouponAnswer | undefined> {
    const type = this.utilsService.findCharacteristics(forms.sendRequestCouponsApi, 'param_type') ?? '';
    // The retailer may have gone back and typed another line: its coupon isn't that of the one before.
    this.couponsService.clearCurrentCouponsResponse();
    let answer: CouponAnswer;
    try {
      answer = await inTime(this.couponsService.getCoupons(type, phone));
    } catch (failure) {
      this.report('No Coupon Notice Displayed', undefined, resultOf(failure)?.result_message?.value);
      return undefined;
    }
    if (!holdsCoupon(answer)) {
      this.report('No Coupon Notice Displayed', undefined, answer?.response?.result?.result_message?.value);
      return undefined;
    }
    if (forms.skipComponentInFlow?.show) {
      this.answerRulesService.drop([
        this.utilsService.findCharacteristics(forms.skipComponentInFlow, 'component_name'),
      ]);
    }
    return answer;
  }

  async offer({ forms, formatting }: PrevalidationConfig, answer: CouponAnswer): Promise<void> {
    const decision = await this.couponSheetService.ask(forms.couponsCard, formatting.displayCurrency, answer);
    // A sheet can be drawn down too.
    if (decision === undefined) this.couponSheetService.keep(answer, false);
  }

  private report(event: string, answer?: CouponAnswer, message?: string): void {
    void this.couponsService.tracksSegmentCoupons(event, answer, message).catch(() => undefined);
  }
}
