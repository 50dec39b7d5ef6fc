import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationFlowType } from '@core/constants/constants';
import { OneAtATime } from '@core/one-at-a-time';
import { forgetSignature } from '@core/storage/signature-store';
import { StorageService } from '@core/storage/storage.service';
import { ActivationPortabilityService } from './activation-portability.service';
import { AllFlows, flowCharacteristic } from './flow-steps';
import { JourneyMemory } from './journey-memory';

/** The one way in which a journey begins: with nothing of the last customer left. */
@Injectable({ providedIn: 'root' })
export class FlowStarterService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly journeyMemory = inject(JourneyMemory);
  private readonly storageService = inject(StorageService);
  private readonly starting = new OneAtATime();

  /** Forgets the last customer and what is left of the last journey. */
  clear(): void {
    this.journeyMemory.begin();
    void this.activationPortabilityService.clearNationailityInfo();
    this.analyticsService.planType = undefined;
    this.analyticsService.productCategory = undefined;
    // Whoever came back from a contract by the browser's own button goes on with the next customer.
    void forgetSignature(this.storageService);
  }

  /**
   * Takes over what the flow's configuration says of the journey and opens its first screen. Call `clear` before.
   * False when the configuration has no such flow. `knownAs` is its name in the documents of its steps.
   */
  async start(flow: string, flows: AllFlows, currentFlow?: ActivationFlowType, knownAs = flow): Promise<boolean> {
    const engine = this.activationPortabilityService;
    const characteristic = (key: string) => flowCharacteristic(flows, flow, key);
    if (!engine.initializeDataFlowSelected(flow, flows)) return false;
    engine.currentFlow = currentFlow ?? engine.currentFlow;
    engine.currentFlowAllFlow = knownAs;
    engine.journey = characteristic('journey');
    engine.transactionType = characteristic('typeTransaction');
    // A SIM change goes without an offer, by which its steps know it.
    const hasOffer = engine.currentFlow !== ActivationFlowType.changeRecoverySim;
    engine.offerType = hasOffer ? characteristic('offerType') : undefined;
    engine.headerXFunction = characteristic('header_x_function') ?? '';
    this.analyticsService.planType = characteristic('planType');
    this.analyticsService.productCategory = characteristic('productCategory');
    await engine.handleComponentsInFlow(await engine.initializeFlowSelected());
    return true;
  }

  /** For a tap that begins a journey: a second one meanwhile begins nothing. */
  async onTap(begin: () => Promise<unknown>): Promise<void> {
    try {
      await this.starting.run(begin);
    } catch (error) {
      // The call that failed has shown its message.
      console.warn(error);
    }
  }
}
