import { Injectable, inject } from '@angular/core';

import { FormObject, NamedAttribute } from '@core/config/configuration-document';
import { partOf, pictureOf } from '@journey/configured-alerts.service';
import { CouponAnswer } from '@journey/journey-record';
import { AlertService } from '@kit/alerts/alert.service';
import { AlertButton } from '@kit/alerts/alert-options';
import { CouponsService } from './coupons.service';

/** Asks the customer whether the coupon goes into the order. */
@Injectable({ providedIn: 'root' })
export class CouponSheetService {
  private readonly alertService = inject(AlertService);
  private readonly couponsService = inject(CouponsService);

  /** True or false as the customer decides, which is kept; nothing when the sheet was drawn down. */
  async ask(
    card: FormObject | undefined,
    currency: string | undefined,
    answer: CouponAnswer,
  ): Promise<boolean | undefined> {
    const part = (name: string) => partOf(card, name);
    const [title, description, close] = [part('description_important'), part('description'), part('close')];
    const amount = `${currency ?? ''}${answer.response.data?.amount?.formattedValue ?? ''}`;
    let decision: boolean | undefined;
    const decide = (isAccepted: boolean) => {
      if (decision !== undefined) return;
      decision = isAccepted;
      this.keep(answer, isAccepted);
      void sheet.dismiss();
    };
    const button = (from: NamedAttribute | undefined, fill: string, isAccepted: boolean): AlertButton[] =>
      from?.show ? [{ text: from.label, fill, handler: () => decide(isAccepted) }] : [];
    const closeButton = {
      show: !!close?.show && !!close.icon?.show,
      icon: close?.icon?.url,
      handler: () => decide(false),
    };
    const buttons = [...button(part('submit'), 'solid', true), ...button(part('skip'), 'clear', false)];
    if (!buttons.length && !closeButton.show) {
      const own = (label: string) => ({ show: true, label });
      buttons.push(...button(own('Usar el cupón'), 'solid', true), ...button(own('Ahora no'), 'clear', false));
    }

    void this.couponsService.tracksSegmentCoupons('Exchange Coupon Suggested', answer);
    const sheet = await this.alertService.createSheet({
      id: 'alert-sheet-coupons',
      backdropDismiss: false,
      icon: pictureOf(part('icon_card')),
      message: title?.show || description?.show ? title : { show: true, label: `Hay un cupón de ${amount}` },
      description: { show: description?.show, label: `${description?.label ?? ''}${amount}` },
      buttons,
      closeButton,
    });
    const closing = new Promise((resolve) => sheet.addEventListener('ionModalWillDismiss', resolve, { once: true }));
    await sheet.present();
    await closing;
    return decision;
  }

  keep(answer: CouponAnswer, isAccepted: boolean): void {
    if (isAccepted) this.couponsService.setCurrentCouponsResponse(answer);
    else this.couponsService.clearCurrentCouponsResponse();
    void this.couponsService.tracksSegmentCoupons(`Exchange Coupon ${isAccepted ? 'Confirmed' : 'Skipped'}`, answer);
  }
}
