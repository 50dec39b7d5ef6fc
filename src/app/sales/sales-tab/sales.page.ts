/*
 * Runs the sales tab. The menu is loaded at the start, again when the maintenance service
 * announces a cache change, and on return to the tab if it had failed. Each loaded menu also sets
 * the depth of the header's background and the analytics variant. Ionic keeps the page alive
 * between visits, so one-time work sits in ngOnInit and the work of each visit in the ionView
 * hooks.
 */
import { Component, OnDestroy, OnInit, inject, viewChildren } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { Subscription } from 'rxjs';

import { afterPaint } from '@core/after-paint';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { MedalliaService } from '@core/analytics/medallia.service';
import { AppTab, SalesPageCardFilter } from '@core/constants/constants';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';
import { Loading } from '@core/loading';
import { BackgroundComponent } from '@kit/background/background.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SpinnerComponent } from '@kit/spinner/spinner.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { TabsService } from '@session/tabs/tabs.service';
import { BalanceComponent } from '@session/balance/balance.component';
import { BestSellingPackagesComponent } from '../best-sellers/best-selling-packages.component';
import { BestSellingRechargesComponent } from '../best-sellers/best-selling-recharges.component';
import { CashinBtnComponent } from '../best-sellers/cashin-btn.component';
import { PhoneNumberComponent } from '../phone-number/phone-number.component';
import { PromotionsComponent } from '../promotions/promotions.component';
import { SalesMenu, SalesService } from './sales.service';

/** The retailer's home for selling: the sections of the server's menu, in its order. */
@Component({
  selector: 'kv-sales',
  imports: [
    BackgroundComponent,
    BalanceComponent,
    BestSellingPackagesComponent,
    BestSellingRechargesComponent,
    CashinBtnComponent,
    IonContent,
    LoadFailedComponent,
    PhoneNumberComponent,
    PromotionsComponent,
    SpinnerComponent,
    TitleHeaderComponent,
  ],
  templateUrl: './sales.page.html',
  styleUrl: './sales.page.scss',
})
export class SalesPage implements OnInit, OnDestroy {
  /**
   * Each load checks for maintenance first. Going to the maintenance page doesn't end the load:
   * the menu is still asked for afterwards. A check that rejects fails the whole load.
   */
  protected readonly menu = new Loading(async () => {
    await this.goToMaintenance();
    return this.salesService.getSalesConfig();
  });
  /** The page has been shown with its number's field; what comes below it is built then. */
  protected shown = false;
  protected backgroundHeight = '0px';
  protected marginButton = false;
  protected readonly titleHead = 'Ventas';
  protected readonly promotionPage = SalesPageCardFilter;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly maintenanceModeService = inject(MaintenanceModeService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly router = inject(Router);
  private readonly salesService = inject(SalesService);
  private readonly tabsService = inject(TabsService);
  /**
   * The elements marked `#section` in the template. Each must have loadIfFailed, as
   * ionViewWillEnter calls it on every one.
   */
  private readonly sections = viewChildren<{ loadIfFailed(): unknown }>('section');
  private cacheChanges?: Subscription;

  ngOnInit(): void {
    void this.getInitialData();
    this.cacheChanges = this.maintenanceModeService.cacheChanged$.subscribe(() => this.cacheChanged());
  }

  /**
   * Retries only what failed, so coming back to a page that loaded well doesn't load the menu
   * again.
   */
  ionViewWillEnter(): void {
    if (this.menu.state === 'failed') void this.getInitialData();
    for (const section of this.sections()) void section.loadIfFailed();
  }

  ionViewDidEnter(): void {
    // Waits for a paint so that the first view isn't held up by the rest. Nothing sets it back, so
    // later visits find everything built.
    void afterPaint().then(() => (this.shown = true));
    void this.analyticsService.pageOrScreen('Ventas');
    this.medalliaService.setScreenName(this.medalliaService.screenNames.sales);
  }

  ngOnDestroy(): void {
    // The service outlives the page; a subscription left open would go on loading menus for a
    // destroyed page.
    this.cacheChanges?.unsubscribe();
  }

  protected async getInitialData(): Promise<void> {
    const menu = await this.menu.load();
    // Without a menu the background and the variant keep their earlier values.
    if (!menu) return;
    this.setBackground(menu);
    this.analyticsService.variantAoB = menu.nbo_offers?.isEnabled ? 'ventas flujo A' : 'ventas flujo B';
  }

  /** A script that didn't arrive is asked for again only by a new start. */
  protected reloadApp(): void {
    location.reload();
  }

  /** Every section is built anew, and loads anew what it shows. */
  private cacheChanged(): void {
    // The old menu goes first, so that its sections aren't kept while the new one is on its way.
    this.menu.value = undefined;
    void this.getInitialData();
  }

  private async goToMaintenance(): Promise<void> {
    if (await this.tabsService.getMaintenanceModeByRoute(AppTab.sales)) {
      // replaceUrl puts the maintenance page in the place of this one in the history, so going
      // back doesn't lead here again.
      await this.router.navigate(['tabs', `maintenance-${AppTab.sales}`], { replaceUrl: true });
    }
  }

  /** How far the header's colour goes on behind the first section. */
  private setBackground({ sales_cashin, sales_cashin_credit_loan, nbo_offers }: SalesMenu): void {
    const offers = !!nbo_offers?.isEnabled;
    // Offers together with either cash-in entry give 96px. Offers alone, `sales_cashin` alone or
    // existBraze give 40px. `sales_cashin_credit_loan` alone gives 0px, since it counts only
    // beside offers. The order matters: the second condition also holds for the first case.
    if (offers && (sales_cashin?.isEnabled || sales_cashin_credit_loan?.isEnabled)) this.backgroundHeight = '96px';
    else if (offers || sales_cashin?.isEnabled || this.salesService.existBraze) this.backgroundHeight = '40px';
    else this.backgroundHeight = '0px';
    // True only when no background goes on below the header. It is derived from the height, so it
    // must be set after it.
    this.marginButton = this.backgroundHeight === '0px';
  }
}
