import { Injectable, Type, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

import { ActivationModalId } from '@core/constants/constants';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationOrderResult } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { CouponsService } from '../../resources/coupons/coupons.service';
import { ActivationFailedPage } from './activation-failed.page';
import { ActivationSuccessPage } from './activation-success.page';
import { DigitalCashPage } from './digital-cash.page';
import { ProcessingPage } from './processing.page';

/** Closed so, a screen hands the order on to the next one. */
const GOES_ON = 'goes on';

/** Opens the screens that say how an activation ended. Their code is here before the order goes. */
@Injectable({ providedIn: 'root' })
export class ActivationResultsService {
  private readonly activationsService = inject(ActivationsService);
  private readonly couponsService = inject(CouponsService);
  private readonly modalController = inject(ModalController);
  private readonly modalsService = inject(ModalsService);

  showProcessing(data?: ActivationOrderResult): Promise<HTMLIonModalElement> {
    return this.openLast(ActivationModalId.processing, ProcessingPage, { data });
  }

  /** The order may have been booked or not. */
  async showUnanswered(): Promise<void> {
    await this.openLast(ActivationModalId.processing, ProcessingPage, { isUnanswered: true });
  }

  async showDigitalCash(data?: ActivationOrderResult): Promise<void> {
    await this.openLast(ActivationModalId.digitalCashPage, DigitalCashPage, { data });
  }

  async showSuccess(data?: ActivationOrderResult, showKuvoMoney = false): Promise<void> {
    const coupon = this.couponsService.getCurrentCouponsResponse();
    if (coupon) void this.couponsService.tracksSegmentCoupons('Exchange Coupon Succeeded', coupon);
    await this.openLast(ActivationModalId.success, ActivationSuccessPage, { data, showKuvoMoney });
  }

  /** After the contract was signed. */
  async showSigned(data?: ActivationOrderResult): Promise<void> {
    await this.modalController.dismiss(undefined, GOES_ON, ActivationModalId.processing).catch(() => undefined);
    await this.openLast(ActivationModalId.success, ActivationSuccessPage, { data });
  }

  /** Leaves the order as it is, for another try. */
  async showFailed(failure: Pick<ActivationFailedPage, 'errorMessage' | 'errorJSON'>): Promise<void> {
    await this.open(ActivationModalId.failed, ActivationFailedPage, failure);
  }

  /** However the screen is left, the order ends with it. */
  private async openLast(id: string, screen: Type<unknown>, componentProps: object): Promise<HTMLIonModalElement> {
    const modal = await this.open(id, screen, componentProps);
    void modal.onWillDismiss().then(({ role }) => {
      if (role !== GOES_ON) this.activationsService.reset();
    });
    return modal;
  }

  private open(id: string, screen: Type<unknown>, componentProps: object): Promise<HTMLIonModalElement> {
    return this.modalsService.open({ id, load: async () => screen, componentProps, backdropDismiss: false });
  }
}
