import { Component, Input, OnInit, inject } from '@angular/core';
import { Router } from '@angular/router';
import { ModalController } from '@ionic/angular/modal-controller';
import { IonContent } from '@ionic/angular/ion-content';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { ModalsService } from '@core/modals/modals.service';
import { MedalliaService } from '@core/analytics/medallia.service';
import { BackgroundComponent } from '@kit/background/background.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { BalanceComponent } from '@session/balance/balance.component';
import { CatalogSection } from '../sale-screens.service';
import { SalesMenu, SalesService } from '../sales-tab/sales.service';
import { CatalogMenu, CatalogPackagesConfig, CatalogRechargesConfig, CatalogService } from './catalog.service';
import { PackagesComponent } from './packages.component';
import { RechargesComponent } from './recharges.component';

interface SectionTab {
  name: CatalogSection;
  normal?: FormObject;
  checked?: FormObject;
  title?: FormObject;
}

/** Everything that the retailer can sell. */
@Component({
  selector: 'kv-catalog',
  imports: [
    BackgroundComponent,
    BalanceComponent,
    IonContent,
    PackagesComponent,
    RechargesComponent,
    SkeletonComponent,
    TitleHeaderComponent,
  ],
  templateUrl: './catalog.page.html',
  styleUrl: './catalog.page.scss',
})
export class CatalogPage implements OnInit {
  @Input() selected?: CatalogSection;

  /** The tabs to choose from, once all their documents are here. */
  protected sections?: SectionTab[];
  protected config?: CatalogMenu;
  protected salesMenu?: SalesMenu;
  protected configPackages?: CatalogPackagesConfig;
  protected configRecharges?: CatalogRechargesConfig;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly catalogService = inject(CatalogService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly modalController = inject(ModalController);
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);
  private readonly salesService = inject(SalesService);

  ngOnInit(): void {
    this.modalsService.addModal('catalog');
    void this.analyticsService.pageOrScreen('Productos');
    this.medalliaService.setScreenName(this.medalliaService.screenNames.products);
    // Each part of the screen stays a placeholder until its own document is here.
    const load = <T>(reading: Promise<T>, keep: (value: T) => void) =>
      void reading.then(
        (value) => {
          keep(value);
          this.sections = this.buildSections();
        },
        () => undefined,
      );
    load(this.catalogService.getConfig(), (config) => (this.config = config));
    load(this.salesService.getSalesConfig(), (menu) => (this.salesMenu = menu));
    load(this.catalogService.getPackagesConfig(), (config) => (this.configPackages = config));
    load(this.catalogService.getRechargesConfig(), (config) => (this.configRecharges = config));
  }

  protected async close(): Promise<void> {
    try {
      await this.modalController.dismiss(undefined, undefined, 'catalog');
    } catch {
      // Opened by its address, not as a modal.
      await this.router.navigateByUrl('/tabs/sales');
    }
  }

  private buildSections(): SectionTab[] | undefined {
    const { config, configPackages, configRecharges } = this;
    if (!config || !configPackages || !configRecharges) return undefined;
    const { packagesNormal, packagesCheck, packagesTitle } = configPackages.forms;
    const { topupNormal, topupCheck, topupTitle } = configRecharges.forms;
    const sections: SectionTab[] = [];
    if (config.packages?.enabled) {
      sections.push({ name: 'packages', normal: packagesNormal, checked: packagesCheck, title: packagesTitle });
    }
    if (config.topup?.enabled) {
      sections.push({ name: 'recharges', normal: topupNormal, checked: topupCheck, title: topupTitle });
    }
    return sections;
  }
}
