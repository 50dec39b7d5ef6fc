import { Injectable, inject } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { inTime } from '@core/http/no-answer';
import { resultOf } from '@core/http/response-envelope';
import { CouponAnswer } from '@journey/journey-record';
import { CouponSheetService } from '../resources/coupons/coupon-sheet.service';
import { CouponsService, holdsCoupon } from '../resources/coupons/coupons.service';
import { ImeiScanConfig } from './imei.service';

type Answers = Record<string, unknown>;

/** The coupon that may go with a device. */
@Injectable({ providedIn: 'root' })
export class ImeiCouponsService {
  private readonly couponSheetService = inject(CouponSheetService);
  private readonly couponsService = inject(CouponsService);
  private readonly utilsService = inject(UtilsService);
  private readonly waitingService = inject(WaitingService);

  /** Offers it to the customer. Nothing when the sheet was drawn down: then nobody has decided. */
  async offer({ forms, formatting }: ImeiScanConfig, dataForm: Answers): Promise<'decided' | undefined> {
    let message: string | undefined;
    try {
      const answer = await this.ask(forms.sendRequestCouponsApi, dataForm);
      if (holdsCoupon(answer)) {
        const decision = await this.couponSheetService.ask(forms.couponsCard, formatting.displayCurrency, answer);
        this.bind(forms.sendRequestCouponsApi, dataForm);
        return decision === undefined ? undefined : 'decided';
      }
      message = answer?.response?.result?.result_message?.value;
    } catch (failure) {
      message = resultOf(failure)?.result_message?.value;
    }
    void this.couponsService.tracksSegmentCoupons('No Coupon Notice Displayed', undefined, message);
    return 'decided';
  }

  /** Takes it into the order without a question. False when there is none. */
  async take({ forms }: ImeiScanConfig, dataForm: Answers): Promise<boolean> {
    this.couponsService.clearCurrentCouponsResponse();
    const request = forms.sendRequestCouponsApiWithoutCard;
    if (!request?.show) return false;
    const answer = await this.ask(request, dataForm).catch(() => undefined);
    if (!answer || !holdsCoupon(answer)) return false;
    this.couponsService.setCurrentCouponsResponse(answer);
    this.bind(request, dataForm);
    return true;
  }

  private bind(request: FormObject | undefined, dataForm: Answers): void {
    if (this.utilsService.findCharacteristics(request, 'param_form_object') !== 'imei') return;
    this.couponsService.bindToDevice(dataForm['imei']);
  }

  private ask(request: FormObject | undefined, dataForm: Answers): Promise<CouponAnswer> {
    const type = this.utilsService.findCharacteristics(request, 'param_type') ?? '';
    const field = this.utilsService.findCharacteristics(request, 'param_form_object') ?? '';
    const number = String(dataForm[field] ?? '');
    return this.waitingService.during(() => inTime(this.couponsService.getCoupons(type, number)));
  }
}
