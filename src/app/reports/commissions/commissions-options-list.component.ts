/*
 * Offers a row for registering a sale by hand, and starts the matching flow when it is tapped. The
 * configuration is loaded once on start, and the row stands only while its 'manual_registration'
 * action is enabled. The same document supplies the name of the flow and the set of flows in which
 * it is looked up.
 */
import { Component, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { ActivationFlowType } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { FlowStarterService } from '@journey/flow-starter.service';
import { AllFlows } from '@journey/flow-steps';
import { RowComponent } from '@kit/row/row.component';
import { CommissionsService } from './commissions.service';

/** What the retailer can do for the commission: register a sale by hand. Without its document there is no entry. */
@Component({
  selector: 'kv-commissions-options-list',
  imports: [RowComponent],
  template: `
    @let registration = config.value?.actions?.['manual_registration'];
    @if (registration?.isEnabled) {
      <section class="kv-list">
        <kv-row
          [icon]="registration?.icon?.url"
          [label]="registration?.label"
          showArrow
          (click)="onClickRegisterCommissions()"
        />
      </section>
    }
  `,
})
export class CommissionsOptionsListComponent implements OnInit {
  protected readonly config = new Loading(() => this.commissionsService.getCommissionsOptionsListConfig());

  private readonly analyticsService = inject(AnalyticsService);
  private readonly commissionsService = inject(CommissionsService);
  private readonly flowStarterService = inject(FlowStarterService);
  private readonly utilsService = inject(UtilsService);

  ngOnInit(): void {
    void this.config.load();
  }

  protected onClickRegisterCommissions(): Promise<void> {
    return this.flowStarterService.onTap(async () => {
      // The value is there by now, as the row that calls this is drawn only from a loaded
      // configuration.
      const { actions, dataObject } = this.config.value!;
      const { all_flows: flows = {} } = dataObject as { all_flows?: AllFlows };
      // An action without a flow name hands an empty name to start, and a document without flows
      // an empty set.
      const flow = this.utilsService.findParameters(actions['manual_registration'], 'flow_name') ?? '';
      this.flowStarterService.clear();
      // Clearing comes first, so that it cannot wipe what start sets up. The promise is kept
      // rather than awaited here, which lets the click be tracked without waiting for the start to
      // finish.
      const started = this.flowStarterService.start(flow, flows, ActivationFlowType.manualRegistrationCommissions);
      void this.analyticsService.track('Link Clicked', {
        ...this.analyticsService.currentPropertiesActivation(),
        flag: 'REGISTRO MANUAL',
      });
      // Keeps the tap's callback pending until the flow has started, and passes on a failure of
      // the start.
      await started;
    });
  }
}
