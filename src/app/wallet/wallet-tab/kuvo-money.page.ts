import { Component, OnDestroy, OnInit, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { Subscription } from 'rxjs';

import { EnableService } from '@core/access/enable.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { ConfigAction } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { ActivationFlowType, AppTab, ContentCardFilter } from '@core/constants/constants';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';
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
import { TabsService } from '@session/tabs/tabs.service';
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
export class KuvoMoneyPage implements OnInit, OnDestroy {
  protected readonly menu = new Loading(() => this.getInitialData());
  protected readonly promotionPage: ContentCardFilter = {
    typeContentCard: 'ab-banner',
    destination_name: 'kuvomoney_page',
    type: ['page', 'both'],
  };
  protected readonly events: WcCustomEvent[] = [
    { type: 'wcToggleHome', handle: ({ detail }) => this.handleToggleHome(detail) },
    { type: 'wcCallFeature', handle: ({ detail }) => void this.handleCallFeature(detail) },
  ];
  protected showHeader = true;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly enableService = inject(EnableService);
  private readonly flowStarterService = inject(FlowStarterService);
  private readonly maintenanceModeService = inject(MaintenanceModeService);
  private readonly mfsKuvoMoneyService = inject(MfsKuvoMoneyService);
  private readonly router = inject(Router);
  private readonly tabsService = inject(TabsService);
  private readonly utilsService = inject(UtilsService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);
  private cacheChanges?: Subscription;
  /** The configuration has changed: the next entry shows placeholders until the new one is there. */
  private isOutdated = false;

  ngOnInit(): void {
    this.cacheChanges = this.maintenanceModeService.cacheChanged$.subscribe(() => (this.isOutdated = true));
  }

  ionViewWillEnter(): void {
    if (this.isOutdated) this.menu.value = undefined;
    this.isOutdated = false;
  }

  ionViewDidEnter(): void {
    void this.menu.load();
    void this.validatePinStatusService.getStatus().catch(() => undefined);
    void this.analyticsService.pageOrScreen('Kuvo Money');
  }

  /** Nothing else would bring back what the component has hidden. */
  ionViewWillLeave(): void {
    this.handleToggleHome({ status: true });
  }

  ngOnDestroy(): void {
    this.cacheChanges?.unsubscribe();
    this.handleToggleHome({ status: true });
  }

  protected get entry(): ConfigAction | undefined {
    return this.menu.value?.main.createValidateAccount.data;
  }

  protected get header(): { title?: string; icon?: string } {
    const { tab } = this.menu.value ?? {};
    if (!tab) return { title: 'Kuvo Money' };
    return tab.show_icon_header ? { title: '', icon: tab.icon_header } : { title: tab.title };
  }

  protected onClickCreateValidateAccount(): Promise<void> {
    return this.flowStarterService.onTap(async () => {
      const { entry } = this;
      const flows = this.menu.value?.main.allFlows;
      void this.analyticsService.track('Menu Item Clicked', {
        ...this.analyticsService.currentPropertiesActivation(),
        product_category: 'sim',
        menu_category: entry?.label,
      });
      this.flowStarterService.clear();
      const flow = this.utilsService.findParameters(entry, 'flow_name');
      const type = this.utilsService.findParameters(entry, 'current_flow_enum') ?? '';
      const currentFlow = Object.hasOwn(ActivationFlowType, type)
        ? ActivationFlowType[type as keyof typeof ActivationFlowType]
        : undefined;
      if (flow && flows) await this.flowStarterService.start(flow, flows, currentFlow);
    });
  }

  private handleToggleHome(detail?: { status?: boolean }): void {
    this.showHeader = !!detail?.status;
    this.tabsService.toggleTabs({ status: this.showHeader });
  }

  /** Where the menu hides the entry its access list may be missing, which must not close this road. */
  private async handleCallFeature(detail?: { name?: string }): Promise<void> {
    if (detail?.name !== 'create_validate_account') return;
    if (await this.enableService.getEnabled({ access: this.entry?.access })) await this.onClickCreateValidateAccount();
  }

  private async getInitialData() {
    await this.goToMaintenance();
    const [main, tabs] = await Promise.all([
      this.mfsKuvoMoneyService.getMainMenuConfig(),
      this.tabsService.getConfigTabs(),
    ]);
    this.analyticsService.defaultNationality = main.defaultNationality;
    return { main, tab: tabs.find(({ menuName }) => menuName === 'tabs_kuvo_money') };
  }

  private async goToMaintenance(): Promise<void> {
    if (await this.tabsService.getMaintenanceModeByRoute(AppTab.kuvoMoney)) {
      await this.router.navigateByUrl(`/tabs/maintenance-${AppTab.kuvoMoney}`, { replaceUrl: true });
    }
  }
}
