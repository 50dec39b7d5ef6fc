import { Injectable, inject } from '@angular/core';

import { ModalsService } from '@core/modals/modals.service';
import { ActivationsService } from './activations.service';
import { ResultExitsService } from './result-exits.service';
import { UnansweredOrderPage } from './unanswered-order.page';

/** For orders that may have been booked or not: they must not be sent again from the screen beneath. */
@Injectable({ providedIn: 'root' })
export class UnansweredOrderService {
  private readonly activationsService = inject(ActivationsService);
  private readonly modalsService = inject(ModalsService);
  private readonly resultExitsService = inject(ResultExitsService);

  /** Opens the screen. The order ends with it. The heading says what nobody knows. */
  async show(heading: string, goToHome = () => this.resultExitsService.goToHome()): Promise<void> {
    const modal = await this.modalsService.open({
      id: 'unanswered_order',
      load: async () => UnansweredOrderPage,
      componentProps: { heading, goToHome, goToReports: () => this.resultExitsService.goToReports() },
      backdropDismiss: false,
    });
    void modal.onWillDismiss().then(() => this.activationsService.reset());
  }
}
