import { Injectable, Type, inject } from '@angular/core';

import { ActivationModalId } from '@core/constants/constants';
import { DataAnswer } from '@core/http/response-envelope';
import { Sent } from '@core/http/send-once';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationsService } from '@journey/activations.service';
import { UnansweredOrderService } from '@journey/unanswered-order.service';
import { SimsOrderResult } from './sim-change-confirmation.service';
import { ChangeRecoverySimFailedPage } from './change-recovery-sim-failed.page';
import { ChangeRecoverySimSuccessPage } from './change-recovery-sim-success.page';

/** Opens the screen that says how a SIM change ended, over its confirmation. */
@Injectable({ providedIn: 'root' })
export class SimChangeResultsService {
  private readonly activationsService = inject(ActivationsService);
  private readonly modalsService = inject(ModalsService);
  private readonly unansweredOrderService = inject(UnansweredOrderService);

  async show(sent: Sent<DataAnswer<SimsOrderResult | undefined>>): Promise<void> {
    if (sent.outcome === 'unknown') return this.unansweredOrderService.show('No sabemos si la SIM quedó cambiada');
    if (sent.outcome === 'failed') {
      const { error: errorJSON, result } = sent;
      const errorMessage = result.result_message?.formattedValue;
      await this.open(ActivationModalId.changeRecoverySimFailed, ChangeRecoverySimFailedPage, {
        errorMessage,
        errorJSON,
      });
      return;
    }
    const modal = await this.open(ActivationModalId.changeRecoverySimSuccess, ChangeRecoverySimSuccessPage, {
      data: sent.answer.response.data,
    });
    // However the screen is left, the order ends with it.
    void modal.onWillDismiss().then(() => this.activationsService.reset());
  }

  private open(id: string, screen: Type<unknown>, componentProps: object): Promise<HTMLIonModalElement> {
    return this.modalsService.open({ id, load: async () => screen, componentProps, backdropDismiss: false });
  }
}
