/*
 * Opens the journey of a reported portability order again and sends the finished order to the
 * retry address. It finds the order in a step of the report, clears the running journey, puts the
 * rebuilt order and the customer's nationality and type into the shared services, and starts the
 * flow that the report names. The reported data stays in the journey's memory as the retry item
 * until the journey is cleared or the item is reset.
 */
import { Injectable, inject } from '@angular/core';

import { KeyValue, WrappedValue } from '@core/config/configuration-document';
import { ActivationFlowType } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { HttpService } from '@core/http/http.service';
import { ActivationOrder, ActivationOrderResult, emptyOrder } from '@journey/activation-order';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { FlowStarterService } from '@journey/flow-starter.service';
import { flowCharacteristic } from '@journey/flow-steps';
import { RetryPortabilityItem } from '@journey/journey-record';
import { OrderManagerService } from '@journey/order-manager.service';
import { viewOfJourney } from '@journey/journey-memory';

/** What a retry needs of a report's transaction. */
export interface ReportedPortability {
  additional_data?: {
    formattedValue?: { order_data?: RetryPortabilityItem['orderData']; customer_msisdn?: WrappedValue };
  };
}

/** The reported steps that have the order, by the backend's names. */
const stepsWithOrder = ['Portacion - Activacion de Linea Prepago', 'Portacion - Solicitud de Portacion'];

@Injectable({ providedIn: 'root' })
export class PortabilityService extends viewOfJourney('itemRetryPortability') {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationsService = inject(ActivationsService);
  private readonly flowStarterService = inject(FlowStarterService);
  private readonly httpService = inject(HttpService);
  private readonly orderManagerService = inject(OrderManagerService);
  private readonly sharedService = inject(SharedService);

  /** Opens the journey of a reported order again, with all that was known then. */
  async createPortabilityFlow(transaction: ReportedPortability): Promise<void> {
    await this.flowStarterService.onTap(async () => {
      // An error on the way counts as not opened, so both cases end in the same single message.
      const isOpen = await this.reopenJourney(transaction).catch(() => false);
      if (!isOpen) await this.sharedService.presentFailure();
    });
  }

  resetPortabilityRetry(): void {
    this.itemRetryPortability = undefined;
  }

  /**
   * Shows no toast, so the caller has to deal with a failure itself.
   */
  postOrder(item: RetryPortabilityItem) {
    return this.httpService.post<{ status?: string; data?: ActivationOrderResult }>(
      environment.endpoints.activations.portability.portabilityRetry,
      this.journeyMemory.orderOf(item),
      { showToast: false },
    );
  }

  private async reopenJourney({ additional_data }: ReportedPortability): Promise<boolean> {
    const { order_data: orderData, customer_msisdn } = additional_data?.formattedValue ?? {};
    // Takes the first step with a listed name. A step without a name counts as an empty one and
    // does not match.
    const information = orderData?.flowTrack?.steps?.find(({ stepName = '' }) =>
      stepsWithOrder.includes(stepName),
    )?.information;
    // Checked before clear, so a report with nothing to send again leaves the running journey as
    // it was.
    if (!orderData || !information) return false;
    this.flowStarterService.clear();
    // Set after clear, which would otherwise drop the item together with the old journey.
    this.itemRetryPortability = { directRetry: true, orderData, customerMsisdn: customer_msisdn?.value };
    const { allFlows } = await this.activationsService.getMainMenuConfig();
    const order = this.rebuildOrder(information);
    this.activationsService.dataConfirmActivation = order;
    const { nationality, identification_type } = order.customer;
    this.activationPortabilityService.nationality = nationality ?? '';
    // Nationality 'NI' and type 'national_id' give 'NInational_id'; a missing part adds nothing.
    this.activationPortabilityService.currentUserType = `${nationality ?? ''}${identification_type ?? ''}`;
    const { flowName } = orderData;
    // The menu's flow can be known by another name in its characteristics: 'port_in' with a
    // currentFlowAllFlow of 'repeated' is started as a portability activation known as 'repeated'.
    const knownAs = flowCharacteristic(allFlows, flowName, 'currentFlowAllFlow');
    return this.flowStarterService.start(flowName, allFlows, ActivationFlowType.portabilityActivation, knownAs);
  }

  /** Empty records are missing in a report. */
  private rebuildOrder(information: KeyValue[]): ActivationOrder {
    const empty = emptyOrder();
    const { activation, ...rebuilt } = this.orderManagerService.createObjectActivation(
      information,
    ) as Partial<ActivationOrder>;
    const [item] = Array.isArray(activation) ? activation : [];
    // A record found in the report replaces the empty one as a whole, and a missing one keeps its
    // empty form. Of several activations only the first is kept, laid over the empty one; without
    // a list the empty one stays alone.
    return { ...empty, ...rebuilt, activation: [{ ...empty.activation[0], ...item }] };
  }
}
