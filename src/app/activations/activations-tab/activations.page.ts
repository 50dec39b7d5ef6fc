/*
 * Shows the menu of activations and starts the journey behind each item. Loading gathers the menu,
 * the picker's settings, the header and the title, and the methods later read them from content. A
 * tap goes through begin, which sends portability to the PIN modal, a new line to the picker or a
 * flow, and the other items straight to a flow. State for the journey, such as its type and
 * endpoint, is handed over in ActivationPortabilityService before the flow starts. Once the
 * content has arrived, the modals' code and the likely flows are fetched ahead.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { RolesService } from '@core/access/roles.service';
import { whenIdle } from '@core/after-paint';
import { UtilsService } from '@core/config/utils.service';
import {
  ActivationFlowType,
  ActivationModalId,
  ActivationPageCardFilter,
  AppTab,
  RequestPinFlow,
} from '@core/constants/constants';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsMainMenu, ActivationsService } from '@journey/activations.service';
import { FlowStarterService } from '@journey/flow-starter.service';
import { flowCharacteristic } from '@journey/flow-steps';
import { BackgroundComponent } from '@kit/background/background.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { RowComponent } from '@kit/row/row.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { WcListSectionComponent } from '@kit/web-components/wc-list-section.component';
import { PromotionsComponent } from '@sales/promotions/promotions.component';
import { BalanceOrTitleComponent } from '@session/balance/balance-or-title.component';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import { TabScreen } from '@session/tabs/tab-screen';
import { ActivationMenuItem, activationMenu } from './activation-menu';

/**
 * Used both for fetching ahead and for opening the modal. A module that has been imported isn't
 * fetched again, so the tap reuses what is there.
 */
const loadPicker = () => import('../order/picker/activation-portability.page').then((m) => m.ActivationPortabilityPage);
const loadRequestPin = () => import('../portability/request-pin.page').then((m) => m.RequestPinPage);

/** Where every journey of a line begins. */
@Component({
  selector: 'kv-activations',
  imports: [
    BackgroundComponent,
    BalanceOrTitleComponent,
    IonContent,
    LoadFailedComponent,
    PromotionsComponent,
    RowComponent,
    SkeletonComponent,
    WcListSectionComponent,
  ],
  templateUrl: './activations.page.html',
  styles: `
    /* Above the header's colour. */
    main {
      position: relative;
    }
  `,
})
export class ActivationsPage extends TabScreen {
  protected readonly tab = AppTab.activations;
  protected readonly screenName = 'Activaciones';
  /**
   * Until this has loaded, content.value is undefined, which is why the methods below read it with
   * optional chaining.
   */
  protected readonly content = new Loading(() => this.getInitialData());
  protected readonly items = activationMenu;
  protected readonly promotionPage = ActivationPageCardFilter;

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationsService = inject(ActivationsService);
  private readonly flowStarterService = inject(FlowStarterService);
  private readonly modalsService = inject(ModalsService);
  private readonly rolesService = inject(RolesService);
  private readonly utilsService = inject(UtilsService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);

  override ionViewDidEnter(): void {
    // The base class has its own work on entry, which an override without this call would drop.
    super.ionViewDidEnter();
    // The result isn't used here, and a failure is ignored so that it doesn't disturb the tab.
    void this.validatePinStatusService.getStatus().catch(() => undefined);
  }

  /**
   * The whole choice runs inside onTap, so the journeys share its handling of taps. The two
   * special entries are sorted out first, because they don't open a flow in the common way.
   */
  protected begin(item: ActivationMenuItem): Promise<void> {
    return this.flowStarterService.onTap(async () => {
      if (item.entry === 'prepaidPortabilityActivation') return this.openRequestPinPortability(item);
      if (item.entry === 'prepaidActivation') return this.openCustomerIdentity(item);
      // Comes before currentFlow is set, so that what this journey stores is written after the
      // clearing and not before it.
      this.flowStarterService.clear();
      this.activationPortabilityService.currentFlow = item.currentFlow;
      this.report(item);
      // A flow named by the menu action wins over the one in activationMenu. Technical support
      // without a flow_name opens "technical_support_device", while simBlock has no flow of its
      // own and opens nothing unless the menu names one.
      await this.startFlow(item, this.parameter(item, 'flow_name') || item.flow);
    });
  }

  /** A new line, behind the choice of its category where there is one. */
  private async openCustomerIdentity(item: ActivationMenuItem): Promise<void> {
    this.flowStarterService.clear();
    const picker = this.content.value?.picker;
    const roles = await this.rolesService.getRoles();
    // The picker needs both its switch and a matching role. If either is missing, the flow named
    // by the menu starts directly.
    if (picker?.isEnabled && this.rolesService.checkRoles(roles, picker.roles)) {
      await this.modalsService.open({
        id: ActivationModalId.activationPortabilityFlow,
        load: loadPicker,
      });
    } else {
      // The parameter holds the name of an enum member, not its value: "simBlock" gives
      // ActivationFlowType.simBlock. The cast checks nothing at run time, so an absent or unknown
      // name leaves currentFlow undefined.
      const flow = this.parameter(item, 'current_flow_enum') as keyof typeof ActivationFlowType | undefined;
      this.activationPortabilityService.currentFlow = flow && ActivationFlowType[flow];
      await this.startFlow(item, this.parameter(item, 'flow_name'));
    }
    // Reached after the modal or the flow has been opened, so an error in opening means no event.
    this.report(item);
  }

  private async openRequestPinPortability(item: ActivationMenuItem): Promise<void> {
    this.flowStarterService.clear();
    this.report(item);
    // The modal asks for the PIN as an independent flow, and a tap beside it doesn't close it.
    await this.modalsService.open({
      id: ActivationModalId.requestPin,
      load: loadRequestPin,
      componentProps: { requestPinFlow: RequestPinFlow.independent },
      backdropDismiss: false,
    });
  }

  private async startFlow({ hasEndpoint }: ActivationMenuItem, flow: string | undefined): Promise<void> {
    const flows = this.content.value?.main.allFlows;
    // Without a flow name or loaded flows the tap ends here, with no message.
    if (!flow || !flows) return;
    // Set before the flow starts, so its steps find the address. For items without hasEndpoint the
    // field isn't touched here.
    if (hasEndpoint) this.activationPortabilityService.endPoint = flowCharacteristic(flows, flow, 'endpoint');
    await this.flowStarterService.start(flow, flows);
  }

  /**
   * Looks the key up in the data of the item's own menu entry, so two items may carry the same
   * parameter with different values.
   */
  private parameter({ entry }: ActivationMenuItem, key: string): string | undefined {
    return this.utilsService.findParameters(this.content.value?.main.entries[entry].data, key);
  }

  /**
   * Items without an event of their own share the general name and are told apart by the label in
   * menu_category. The properties after the spread win over any of the same name in it.
   */
  private report({ entry, event = 'Menu Item Clicked' }: ActivationMenuItem): void {
    void this.analyticsService.track(event, {
      ...this.analyticsService.currentPropertiesActivation(),
      product_category: 'sim',
      menu_category: this.content.value?.main.entries[entry].data?.label,
    });
  }

  private async getInitialData() {
    // Awaited before the requests, so the menu isn't asked for until the maintenance check is
    // over.
    await this.goToMaintenance();
    // The four requests run side by side, and the failure of any one fails the whole load.
    const [main, { activationPortabilityFlow }, { balance }, tabs] = await Promise.all([
      this.activationsService.getMainMenuConfig(),
      this.activationsService.getActivationsConfigMenu(),
      this.activationsService.getMenu(),
      this.tabsService.getConfigTabs(),
    ]);
    this.analyticsService.defaultNationality = main.defaultNationality;
    // Not awaited, so the menu appears without waiting for what is fetched ahead.
    void this.fetchAhead(main);
    // Without an entry for this tab the title is undefined.
    const title = tabs.find(({ menuName }) => menuName === 'tabs_activation')?.title;
    return { main, picker: activationPortabilityFlow, header: balance, title };
  }

  /** What the next tap opens, so that it is as quick as the one after it. */
  private async fetchAhead({ entries, allFlows }: ActivationsMainMenu): Promise<void> {
    // Waits for an idle moment, so the downloads don't compete with drawing the menu.
    await whenIdle();
    // A failed download is ignored here, because the tap asks for the module itself.
    await Promise.all([loadPicker(), loadRequestPin()]).catch(() => undefined);
    // Follows the same precedence as begin, so the flow fetched is the one a tap would open. It
    // reads the menu passed in, since content may not hold it yet, and items that name no flow
    // give undefined in the list.
    const flows = activationMenu.map(
      ({ entry, flow }) => this.utilsService.findParameters(entries[entry].data, 'flow_name') || flow,
    );
    await this.activationPortabilityService.fetchAhead(flows, allFlows);
  }
}
