import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationFlowType } from '@core/constants/constants';
import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { OneAtATime } from '@core/one-at-a-time';
import { ActivationPortabilityService } from './activation-portability.service';
import { ActivationsService } from './activations.service';
import { AllFlows, flowCharacteristic } from './flow-steps';

/** The one way in which a journey begins: with nothing of the last customer left. */
@Injectable({ providedIn: 'root' })
export class FlowStarterService {
  /**
   * Another customer stands at the counter: whoever keeps something of the last one beside the order forgets it. An
   * order that begins anew within a journey, `ActivationsService.reset$`, is not that.
   */
  readonly newCustomer$ = new Subject<void>();
  /** A flow begins, for the same customer too where a step lets the retailer choose it. */
  readonly flowStarts$ = new Subject<void>();

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly ocrDocumentScanService = inject(OcrDocumentScanService);
  private readonly starting = new OneAtATime();

  /** Forgets the last customer and what is left of the last journey. */
  clear(requestId: string = crypto.randomUUID()): void {
    const engine = this.activationPortabilityService;
    this.ocrDocumentScanService.requestId = requestId;
    this.ocrDocumentScanService.dataPreloadedCustomer = { data: [], validate: false };
    this.activationsService.reset();
    this.activationsService.responseSuccessActivation = undefined;
    this.activationsService.manualInputOCR = false;
    this.activationsService.notfounUser = false;
    void engine.clearNationailityInfo();
    engine.currentFlow = undefined;
    engine.currentFlowAllFlow = undefined;
    engine.journey = undefined;
    engine.transactionType = undefined;
    engine.offerType = undefined;
    engine.headerXFunction = undefined;
    this.analyticsService.planType = undefined;
    this.analyticsService.productCategory = undefined;
    this.newCustomer$.next();
  }

  /**
   * Takes over what the flow's configuration says of the journey and opens its first screen. Call `clear` before.
   * False when the configuration has no such flow. `knownAs` is its name in the documents of its steps.
   */
  async start(flow: string, flows: AllFlows, currentFlow?: ActivationFlowType, knownAs = flow): Promise<boolean> {
    const engine = this.activationPortabilityService;
    const characteristic = (key: string) => flowCharacteristic(flows, flow, key);
    if (!engine.initializeDataFlowSelected(flow, flows)) return false;
    this.flowStarts$.next();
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
