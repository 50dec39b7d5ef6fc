import { Injectable, inject } from '@angular/core';

import { NamedAttribute } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { inTime } from '@core/http/no-answer';
import { resultOf } from '@core/http/response-envelope';
import { AlertService } from '@kit/alerts/alert.service';
import { AlertButton } from '@kit/alerts/alert-options';
import { CouponAnswer, CouponsService } from '../../resources/coupons/coupons.service';
import { partOf, pictureOf } from '../configured-alerts.service';
import { AnswerRulesService } from './answer-rules.service';
import { PrevalidationConfig } from './prevalidation-customer-identity.service';

/** Offers the customer the coupon that the operator grants. */
@Injectable({ providedIn: 'root' })
export class CouponOfferService {
  private readonly alertService = inject(AlertService);
  private readonly answerRulesService = inject(AnswerRulesService);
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
    if (this.utilsService.isObjectEmpty(answer?.response?.data)) {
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
    const part = (name: string) => partOf(forms.couponsCard, name);
    const description = part('description');
    const close = part('close');
    const amount = answer.response.data?.amount?.formattedValue ?? '';
    let isDecided = false;
    const decide = (isAccepted: boolean) => {
      if (isDecided) return;
      isDecided = true;
      if (isAccepted) this.couponsService.setCurrentCouponsResponse(answer);
      else this.couponsService.clearCurrentCouponsResponse();
      this.report(`Exchange Coupon ${isAccepted ? 'Confirmed' : 'Skipped'}`, answer);
      void sheet.dismiss();
    };
    const button = (from: NamedAttribute | undefined, fill: string, isAccepted: boolean): AlertButton[] =>
      from?.show ? [{ text: from.label, fill, handler: () => decide(isAccepted) }] : [];

    this.report('Exchange Coupon Suggested', answer);
    const sheet = await this.alertService.createSheet({
      id: 'alert-sheet-coupons',
      backdropDismiss: false,
      icon: pictureOf(part('icon_card')),
      message: part('description_important'),
      description: {
        show: description?.show,
        label: `${description?.label ?? ''}${formatting.displayCurrency ?? ''}${amount}`,
      },
      buttons: [...button(part('submit'), 'solid', true), ...button(part('skip'), 'clear', false)],
      closeButton: { show: !!close?.show && !!close.icon?.show, icon: close?.icon?.url, handler: () => decide(false) },
    });
    // A sheet can be drawn down too.
    sheet.addEventListener('ionModalWillDismiss', () => decide(false));
    await sheet.present();
  }

  private report(event: string, answer?: CouponAnswer, message?: string): void {
    void this.couponsService.tracksSegmentCoupons(event, answer, message).catch(() => undefined);
  }
}
