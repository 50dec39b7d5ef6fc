import { Injectable, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { ModalsService } from '@core/modals/modals.service';
import { ReportActionService } from '@session/report-action.service';
import { ActivationSuccessPage } from './activation-success.page';
import { activatedNumber } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';

/** Goes on after a contract was signed on the outside page, on devices. */
@Injectable({ providedIn: 'root' })
export class SignatureReturnService {
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly modalController = inject(ModalController);
  private readonly modalsService = inject(ModalsService);
  private readonly reportActionService = inject(ReportActionService);
  private readonly utilsService = inject(UtilsService);

  async complete(): Promise<void> {
    const action = await this.reportActionService.getReportAction();
    if (action) {
      await this.reportActionService.setReportAction();
      if (this.utilsService.findParameters(action, 'refresh')) this.reportActionService.refresh();
    } else {
      await this.showActivation();
    }
  }

  private async showActivation(): Promise<void> {
    const data = this.activationsService.responseSuccessActivation;
    // The phone ended the app behind the outside page, and with it the order.
    if (!data) return;
    void this.analyticsService.track('Contract Signature Submitted', {
      terms_and_conditons: '',
      ...this.analyticsService.currentPropertiesActivation(),
      msisdn: activatedNumber(data)?.value,
    });
    await this.modalsService.closeModal('processing');
    const id = 'activations_success';
    const modal = await this.modalController.create({ component: ActivationSuccessPage, id, componentProps: { data } });
    this.modalsService.addModal(id);
    await modal.present();
  }
}
