/*
 * Shows a sheet that offers a coupon and waits until it closes. Its buttons and closing icon all
 * go through one `decide` function, which records the first answer, stores or clears the coupon
 * through CouponsService and dismisses the sheet. The caller gets that decision, or undefined if
 * the sheet went away without one.
 */
import { Injectable, inject } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';
import { partOf, pictureOf } from '@journey/configured-alerts.service';
import { CouponAnswer } from '@journey/journey-record';
import { AlertService } from '@kit/alerts/alert.service';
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
    // Currency and amount are simply joined: '$' and '20' give '$20'. A missing part adds nothing.
    const amount = `${currency ?? ''}${answer.response.data?.amount?.formattedValue ?? ''}`;
    let decision: boolean | undefined;
    const decide = (isAccepted: boolean) => {
      // The sheet takes a moment to go, and a second tap in that time must not reverse the answer
      // or report it twice.
      if (decision !== undefined) return;
      decision = isAccepted;
      this.keep(answer, isAccepted);
      // `sheet` is declared further down, but the handlers can't be tapped before it has been
      // created.
      void sheet.dismiss();
    };
    // Needs both the part and its icon to be shown. Closing this way counts as a no, not as an
    // open question.
    const closeButton = {
      show: !!close?.show && !!close.icon?.show,
      icon: close?.icon?.url,
      handler: () => decide(false),
    };
    const answers = [
      { from: part('submit'), ownLabel: 'Usar el cupón', fill: 'solid', isAccepted: true },
      { from: part('skip'), ownLabel: 'Ahora no', fill: 'clear', isAccepted: false },
    ];
    // With a closing icon or at least one answer configured, just the shown answers appear. With
    // none of the three, both answers appear in their own words, so the customer isn't stuck: the
    // backdrop doesn't close the sheet.
    const hasExit = closeButton.show || answers.some(({ from }) => from?.show);
    const buttons = answers
      .filter(({ from }) => from?.show || !hasExit)
      .map(({ from, ownLabel, fill, isAccepted }) => ({
        text: from?.label || ownLabel,
        fill,
        handler: () => decide(isAccepted),
      }));

    void this.couponsService.tracksSegmentCoupons('Exchange Coupon Suggested', answer);
    const sheet = await this.alertService.createSheet({
      id: 'alert-sheet-coupons',
      backdropDismiss: false,
      icon: pictureOf(part('icon_card')),
      message:
        (title?.show && title.label) || description?.show ? title : { show: true, label: `Hay un cupón de ${amount}` },
      description: { show: description?.show, label: `${description?.label ?? ''}${amount}` },
      buttons,
      closeButton,
    });
    // Listens before the sheet is presented, so that a very early dismissal isn't missed and the
    // wait below can't hang on it.
    const closing = new Promise((resolve) => sheet.addEventListener('ionModalWillDismiss', resolve, { once: true }));
    await sheet.present();
    await closing;
    return decision;
  }

  /**
   * Both branches also forget the device that an earlier coupon was bound to. A refusal clears
   * whatever coupon was kept before.
   */
  keep(answer: CouponAnswer, isAccepted: boolean): void {
    if (isAccepted) this.couponsService.setCurrentCouponsResponse(answer);
    else this.couponsService.clearCurrentCouponsResponse();
    void this.couponsService.tracksSegmentCoupons(`Exchange Coupon ${isAccepted ? 'Confirmed' : 'Skipped'}`, answer);
  }
}
