/*
 * Shows the whole catalogue as one page with a tab for each section that is switched on. The menu
 * document is read first, because its flags decide which section documents are fetched at all.
 * Those documents then become both the tabs and the configuration of the sections, while a
 * separate read of the sales menu settles the header and may fail without touching the rest.
 */
import { Component, ElementRef, Input, OnInit, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { MedalliaService } from '@core/analytics/medallia.service';
import { Loading } from '@core/loading';
import { BackgroundComponent } from '@kit/background/background.component';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { BalanceOrTitleComponent } from '@session/balance/balance-or-title.component';
import { CatalogSection, SaleScreensService } from '../sale-screens.service';
import { SalesMenu, SalesService } from '../sales-tab/sales.service';
import { CatalogPackagesConfig, CatalogRechargesConfig, CatalogService } from './catalog.service';
import { PackagesComponent } from './packages.component';
import { RechargesComponent } from './recharges.component';

interface SectionTab {
  name: CatalogSection;
  normal?: FormObject;
  checked?: FormObject;
  title?: FormObject;
}

/**
 * A section without a document gets no tab, so both switched off gives an empty list. Packages
 * come before top-ups whichever document arrived first, since the order is fixed here and not by
 * the requests.
 */
function sectionsOf(
  packages: CatalogPackagesConfig | undefined,
  topUps: CatalogRechargesConfig | undefined,
): SectionTab[] {
  const sections: SectionTab[] = [];
  if (packages) {
    const { packagesNormal, packagesCheck, packagesTitle } = packages.forms;
    sections.push({ name: 'packages', normal: packagesNormal, checked: packagesCheck, title: packagesTitle });
  }
  if (topUps) {
    const { topupNormal, topupCheck, topupTitle } = topUps.forms;
    sections.push({ name: 'recharges', normal: topupNormal, checked: topupCheck, title: topupTitle });
  }
  return sections;
}

/** Everything that the retailer can sell. */
@Component({
  selector: 'kv-catalog',
  imports: [
    BackgroundComponent,
    BalanceOrTitleComponent,
    IconComponent,
    IonContent,
    LoadFailedComponent,
    PackagesComponent,
    RechargesComponent,
    SkeletonComponent,
  ],
  templateUrl: './catalog.page.html',
  styleUrl: './catalog.page.scss',
})
export class CatalogPage implements OnInit {
  @Input() selected?: CatalogSection;

  /**
   * The two section documents are read side by side, but Promise.all rejects as soon as one does,
   * so a failure of either fails the load as a whole. A section that is off contributes undefined,
   * which sectionsOf then skips.
   */
  protected readonly documents = new Loading(async () => {
    const menu = await this.catalogService.getConfig();
    // What is switched off needs no document.
    const [packages, recharges] = await Promise.all([
      menu.packages?.enabled ? this.catalogService.getPackagesConfig() : undefined,
      menu.topup?.enabled ? this.catalogService.getRechargesConfig() : undefined,
    ]);
    return { packages, recharges, sections: sectionsOf(packages, recharges) };
  });
  /**
   * Stays undefined until the sales menu arrives, and for good when that read fails, as the
   * rejection is swallowed in ngOnInit.
   */
  protected salesMenu?: SalesMenu;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly catalogService = inject(CatalogService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly saleScreensService = inject(SaleScreensService);
  private readonly salesService = inject(SalesService);
  /**
   * The host element of this page, handed over on closing to tell which screen is meant.
   */
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngOnInit(): void {
    void this.analyticsService.pageOrScreen('Productos');
    this.medalliaService.setScreenName(this.medalliaService.screenNames.products);
    void this.documents.load();
    // Only says which header it is.
    this.salesService.getSalesConfig().then(
      (menu) => (this.salesMenu = menu),
      () => undefined,
    );
  }

  protected async close(): Promise<void> {
    await this.saleScreensService.close(this.element);
  }
}
