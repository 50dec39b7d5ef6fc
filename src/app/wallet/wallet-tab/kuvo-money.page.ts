/*
 * Shows the wallet tab and starts the account journey from it. content loads the menu
 * configuration and the tab's own entry together, and entry and header read from that result. The
 * journey begins either with a tap on the entry or with wcCallFeature from the embedded component,
 * and both end in onClickCreateValidateAccount. The component can also hide the header and the tab
 * bar through wcToggleHome; leaving or destroying the page shows them again.
 */
import { Component, OnDestroy, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { EnableService } from '@core/access/enable.service';
import { ConfigAction } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { ActivationFlowType, AppTab, ContentCardFilter } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { FlowStarterService } from '@journey/flow-starter.service';
import { BackgroundComponent } from '@kit/background/background.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { RowComponent } from '@kit/row/row.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { WcCustomEvent } from '@kit/web-components/web-component';
import { WcWrapperComponent } from '@kit/web-components/wc-wrapper.component';
import { PromotionsComponent } from '@sales/promotions/promotions.component';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import { TabScreen } from '@session/tabs/tab-screen';
import { MfsKuvoMoneyService } from './mfs-kuvo-money.service';

/**
 * The customers' mobile wallet: an entry that opens or validates an account, or the operator's own component, which
 * may take the whole screen and begin the same journey.
 */
@Component({
  selector: 'kv-kuvo-money',
  imports: [
    BackgroundComponent,
    IonContent,
    LoadFailedComponent,
    PromotionsComponent,
    RowComponent,
    SkeletonComponent,
    TitleHeaderComponent,
    WcWrapperComponent,
  ],
  templateUrl: './kuvo-money.page.html',
  styles: `
    /* Above the header's colour. */
    main {
      position: relative;
    }
  `,
})
export class KuvoMoneyPage extends TabScreen implements OnDestroy {
  protected readonly tab = AppTab.kuvoMoney;
  protected readonly screenName = 'Kuvo Money';
  protected readonly content = new Loading(() => this.getInitialData());
  protected readonly promotionPage: ContentCardFilter = {
    typeContentCard: 'ab-banner',
    destination_name: 'kuvomoney_page',
    type: ['page', 'both'],
  };
  /**
   * Events from the embedded component. Their detail may be missing, so both handlers take it as
   * optional.
   */
  protected readonly events: WcCustomEvent[] = [
    { type: 'wcToggleHome', handle: ({ detail }) => this.handleToggleHome(detail) },
    { type: 'wcCallFeature', handle: ({ detail }) => void this.handleCallFeature(detail) },
  ];
  protected showHeader = true;

  private readonly enableService = inject(EnableService);
  private readonly flowStarterService = inject(FlowStarterService);
  private readonly mfsKuvoMoneyService = inject(MfsKuvoMoneyService);
  private readonly utilsService = inject(UtilsService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);

  override ionViewDidEnter(): void {
    super.ionViewDidEnter();
    // Asked for on each entry without waiting; a failure is swallowed here, so it neither disturbs
    // the page nor surfaces as an unhandled rejection.
    void this.validatePinStatusService.getStatus().catch(() => undefined);
  }

  /** Nothing else would bring back what the component has hidden. */
  override ionViewWillLeave(): void {
    super.ionViewWillLeave();
    this.showAround(true);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.showAround(true);
  }

  protected get entry(): ConfigAction | undefined {
    return this.content.value?.main.createValidateAccount.data;
  }

  protected get header(): { title?: string; icon?: string } {
    const { tab } = this.content.value ?? {};
    // Covers both the time before content has loaded and a configuration without this tab.
    if (!tab) return { title: 'Kuvo Money' };
    return tab.show_icon_header ? { title: '', icon: tab.icon_header } : { title: tab.title };
  }

  protected onClickCreateValidateAccount(): Promise<void> {
    return this.flowStarterService.onTap(async () => {
      const { entry } = this;
      // Before the event, which would carry the last customer.
      this.flowStarterService.clear();
      // Read afresh on each tap; while content has not loaded it is undefined, and the check at
      // the end then starts nothing.
      const flows = this.content.value?.main.allFlows;
      void this.analyticsService.track('Menu Item Clicked', {
        ...this.analyticsService.currentPropertiesActivation(),
        product_category: 'sim',
        menu_category: entry?.label,
      });
      const flow = this.utilsService.findParameters(entry, 'flow_name');
      const type = this.utilsService.findParameters(entry, 'current_flow_enum') ?? '';
      // Only a name that the enum itself holds counts. An absent parameter becomes '' and, like an
      // inherited name such as toString, gives undefined, so the flow starts without a current
      // flow.
      const currentFlow = Object.hasOwn(ActivationFlowType, type)
        ? ActivationFlowType[type as keyof typeof ActivationFlowType]
        : undefined;
      if (flow && flows) await this.flowStarterService.start(flow, flows, currentFlow);
    });
  }

  /** The component lives on behind the other tabs, whose screen is not its own. */
  private handleToggleHome(detail?: { status?: boolean }): void {
    // A missing detail or status counts as false and hides the header and tabs.
    if (this.isShown) this.showAround(!!detail?.status);
  }

  private showAround(status: boolean): void {
    // The header and the tab bar change together, so they are never left in different states by
    // this page.
    this.showHeader = status;
    this.tabsService.toggleTabs({ status });
  }

  /** Where the menu hides the entry its access list may be missing, which must not close this road. */
  private async handleCallFeature(detail?: { name?: string }): Promise<void> {
    if (detail?.name !== 'create_validate_account') return;
    // Asks about the entry's access directly, without using the access flag that came with the
    // menu.
    const isEnabled = await this.enableService.getEnabled({ access: this.entry?.access });
    // The user may have changed tabs during the wait, so isShown is read after it; otherwise a
    // journey could open over another screen.
    if (isEnabled && this.isShown) await this.onClickCreateValidateAccount();
  }

  private async getInitialData() {
    // Finishes before anything is requested; if it rejects, the load fails without the two calls
    // below.
    await this.goToMaintenance();
    // The two requests run side by side, and one failing fails the whole load.
    const [main, tabs] = await Promise.all([
      this.mfsKuvoMoneyService.getMainMenuConfig(),
      this.tabsService.getConfigTabs(),
    ]);
    // Shared with analytics before the content is shown, so it is in place for events sent from a
    // tap on the entry.
    this.analyticsService.defaultNationality = main.defaultNationality;
    // find gives undefined when no tab has this menu name, and header then falls back to its fixed
    // title.
    return { main, tab: tabs.find(({ menuName }) => menuName === 'tabs_kuvo_money') };
  }
}
