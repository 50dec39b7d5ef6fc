/*
 * Turns the outcome of a sent service order into a screen. An unknown outcome goes to the shared
 * unanswered-order service, a failed one opens the failure modal with the server's message, and
 * what remains is taken as success and opens the ticket modal. Just the success path hooks into
 * the dismissal, and that is where the journey and the order are emptied.
 */
import { Injectable, Type, inject } from '@angular/core';

import { ActivationModalId } from '@core/constants/constants';
import { DataAnswer } from '@core/http/response-envelope';
import { Sent } from '@core/http/send-once';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationsService } from '@journey/activations.service';
import { UnansweredOrderService } from '@journey/unanswered-order.service';
import { TechnicalSupportFailedPage } from './technical-support-failed.page';
import { TechnicalSupportResult } from './technical-support-order';
import { TechnicalSupportSuccessPage } from './technical-support-success.page';
import { TechnicalSupportService } from './technical-support.service';

/** Opens the screen that says how a service order ended, over its confirmation. */
@Injectable({ providedIn: 'root' })
export class TechnicalSupportResultsService {
  private readonly activationsService = inject(ActivationsService);
  private readonly modalsService = inject(ModalsService);
  private readonly technicalSupportService = inject(TechnicalSupportService);
  private readonly unansweredOrderService = inject(UnansweredOrderService);

  async show(sent: Sent<DataAnswer<TechnicalSupportResult>>): Promise<void> {
    if (sent.outcome === 'unknown') {
      return this.unansweredOrderService.show('No sabemos si la orden de servicio quedó registrada');
    }
    if (sent.outcome === 'failed') {
      // May be undefined, and then the failure screen has no server text to put in place of the
      // configured one.
      const errorMessage = sent.result.result_message?.value;
      await this.open(ActivationModalId.technicalSupportFailed, TechnicalSupportFailedPage, { errorMessage });
      return;
    }
    const { data } = sent.answer.response;
    // Resolves with the modal element, so show() does not wait for the customer to leave; the
    // clean-up runs later, at dismissal.
    const modal = await this.open(ActivationModalId.technicalSupportSuccess, TechnicalSupportSuccessPage, { data });
    // However the screen is left, the order ends with it.
    void modal.onWillDismiss().then(() => {
      this.activationsService.reset();
      this.technicalSupportService.reset();
    });
  }

  /**
   * The page class is already imported, so load just hands it over. With backdropDismiss off, a
   * stray tap beside the success modal cannot end the order.
   */
  private open(id: string, screen: Type<unknown>, componentProps: object): Promise<HTMLIonModalElement> {
    return this.modalsService.open({ id, load: async () => screen, componentProps, backdropDismiss: false });
  }
}
