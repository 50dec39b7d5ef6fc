/*
 * Loads the retailer's roles and the picker's document, builds a CategoryChoice from both and, on
 * submit, starts the flow that the answers name. Nothing can be submitted before `picker` has
 * loaded, since `submitForm` takes its value for granted. The screen serves as a tab of its own
 * and as a step of a running flow; `currentComponent` tells the two apart, and both going back and
 * clearing depend on it.
 */
import { Component, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { EnableService } from '@core/access/enable.service';
import { RolesService } from '@core/access/roles.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { ActivationFlowType, ActivationModalId } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { ActivationsService } from '@journey/activations.service';
import { FlowStarterService } from '@journey/flow-starter.service';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { PostpaidOfferService } from '../../resources/postpaid-offer/postpaid-offer.service';
import { ActivationTypesService } from './activation-types.service';
import { CategoryChoice } from './category-choice';

/** What kind of line the customer wants. The answers choose the flow, which opens over this screen. */
@Component({
  selector: 'kv-activation-portability',
  imports: [IonButton, StepFrameComponent],
  templateUrl: './activation-portability.page.html',
  styleUrl: './activation-portability.page.scss',
})
export class ActivationPortabilityPage extends StepScreen implements OnInit {
  /**
   * The arrow function puts off the work until `load` is called: the services in the fields below
   * are not injected yet at this point.
   */
  protected readonly picker = new Loading(() => this.initialize());

  private readonly activationsService = inject(ActivationsService);
  private readonly activationTypesService = inject(ActivationTypesService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly enableService = inject(EnableService);
  private readonly flowStarterService = inject(FlowStarterService);
  private readonly postpaidOfferService = inject(PostpaidOfferService);
  private readonly rolesService = inject(RolesService);
  private readonly utilsService = inject(UtilsService);

  /**
   * Undefined while the document is loading, and also when the document hides its title.
   */
  protected get title(): string | undefined {
    const title = this.picker.value?.config.title;
    return title?.show ? title.label : undefined;
  }

  ngOnInit(): void {
    void this.picker.load();
  }

  /** The tab opens this screen too, outside any flow. */
  protected override async back(): Promise<void> {
    // Within a flow, closing this modal is the whole way back.
    await this.modalsService.closeModal(ActivationModalId.activationPortabilityFlow);
    if (!this.currentComponent) await super.back();
  }

  protected submitForm(): Promise<void> {
    return this.flowStarterService.onTap(async () => {
      const { config, choice } = this.picker.value!;
      const { flow, chosen } = choice;
      // Taken by position, in the order of the questions. A question without an answer leaves its
      // entry undefined, hence the `?.` further down.
      const [lineType, activationType, device] = chosen;
      // Comes before the new flow's name is written. Without a flow to start, what was learnt so
      // far is kept.
      if (flow) this.clear();
      this.activationPortabilityService.currentFlow = this.utilsService.findParameters(lineType, 'flow_name') as
        ActivationFlowType | undefined;
      // Not awaited, so reporting never holds up the flow. Descriptions "Nueva" and "Prepago"
      // without a device give "Nueva Prepago " with a space at the end.
      void this.analyticsService.track('Activation Category Selected', {
        ...this.analyticsService.currentPropertiesActivation(),
        menu_category: [lineType, activationType, device].map((entry) => entry?.description ?? '').join(' '),
      });
      if (flow) await this.flowStarterService.start(flow, config.allFlows);
    });
  }

  private async initialize() {
    // Fetched once and kept by the closure below, so each access check uses the same roles.
    const roles = await this.rolesService.getRoles();
    const config = await this.activationTypesService.getConfig();
    const choice = new CategoryChoice(config, {
      checkAccess: (access) => this.rolesService.checkAccess(roles, access),
      getEnabled: (rule) => this.enableService.getEnabled(rule),
    });
    // Awaited before the picker counts as loaded, so the screen first appears with its usual
    // answers already given.
    await choice.open();
    return { config, choice };
  }

  private clear(): void {
    // Outside a flow the starter does all the clearing, and the steps below are skipped.
    if (!this.currentComponent) return this.flowStarterService.clear();
    // As a step of a running flow: the steps before have learnt something of this customer.
    this.startOver();
    this.activationsService.reset();
    this.postpaidOfferService.clear();
    void this.activationPortabilityService.clearNationailityInfo();
  }
}
