/*
 * Shows the step in which a new line gets a package, a top-up or nothing. The page provides its
 * own services under the sales catalogue's tokens, so the shared list components work here
 * unchanged. On start it connects the pick service to the step's `next`, then loads the menu and
 * the documents of the open catalogues. A tap on a product and a tap on skip both go through that
 * one connection.
 */
import { Component, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { Loading } from '@core/loading';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { IconComponent } from '@kit/icon/icon.component';
import { CatalogPickService } from '@sales/catalog/catalog-pick.service';
import { CatalogService } from '@sales/catalog/catalog.service';
import { PackagesComponent } from '@sales/catalog/packages.component';
import { PackagesService } from '@sales/catalog/packages.service';
import { RechargesComponent } from '@sales/catalog/recharges.component';
import { RechargesService } from '@sales/catalog/recharges.service';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import {
  WelcomePackCatalogService,
  WelcomePackPackagesService,
  WelcomePackPickService,
  WelcomePackProducts,
  WelcomePackRechargesService,
} from './welcome-pack-catalog';
import { WelcomePackService } from './welcome-pack.service';

/** The package or top-up that the new line receives, or none. */
@Component({
  selector: 'kv-welcome-pack',
  imports: [IconComponent, PackagesComponent, RechargesComponent, StepFrameComponent],
  providers: [
    WelcomePackPickService,
    WelcomePackProducts,
    { provide: CatalogPickService, useExisting: WelcomePackPickService },
    { provide: CatalogService, useClass: WelcomePackCatalogService },
    { provide: PackagesService, useClass: WelcomePackPackagesService },
    { provide: RechargesService, useClass: WelcomePackRechargesService },
  ],
  templateUrl: './welcome-pack.page.html',
  styleUrl: './welcome-pack.page.scss',
})
export class WelcomePackPage extends StepScreen implements OnInit {
  /**
   * The arrow puts the call off until ngOnInit; by then the services injected further down are
   * set.
   */
  protected readonly step = new Loading(() => this.load());
  /**
   * A starting value: each successful load sets it again from what the menu has open.
   */
  protected selected: 'packages' | 'recharges' = 'packages';

  private readonly analyticsService = inject(AnalyticsService);
  private readonly catalogService = inject(CatalogService);
  /**
   * Injected by its own class, since `take` doesn't exist on the base type. With useExisting the
   * base token leads to this same instance, so a callback set here also serves the lists. A
   * useClass there would create a second one whose `take` does nothing.
   */
  private readonly pickService = inject(WelcomePackPickService);
  private readonly statusService = inject(ValidatePinStatusService);
  private readonly welcomePackService = inject(WelcomePackService);

  ngOnInit(): void {
    // Set before loading starts, so that no product can be shown while `take` still has its
    // default, which ignores the choice.
    this.pickService.take = async (choose) => {
      await this.next(choose);
    };
    // Neither awaited nor reported on failure: the step loads whatever becomes of this call.
    void this.statusService.getStatus().catch(() => undefined);
    void this.analyticsService.pageOrScreen('Paquete de bienvenida');
    void this.step.load();
  }

  /**
   * Goes the same way as a product's tap, so the step treats no pack as a choice like the others.
   */
  protected onClickSkip(): Promise<void> {
    return this.pickService.take(() => this.welcomePackService.skip());
  }

  /**
   * The menu is awaited first because it decides which documents are asked for; the rest then
   * loads together. A failed menu or catalogue document fails the whole load, while a failed
   * module document merely removes the skip button.
   */
  private async load() {
    const menu = await this.welcomePackService.getConfigMenu();
    // Compared with true, so a missing entry counts as switched off.
    const hasPackages = menu.packages?.enabled === true;
    const hasRecharges = menu.topup?.enabled === true;
    const [{ actions }, packages, recharges] = await Promise.all([
      // Without it the retailer picks a pack.
      this.welcomePackService.getConfigModule().catch(() => ({ actions: { skip: undefined } })),
      // What is switched off needs no document.
      hasPackages ? this.catalogService.getPackagesConfig() : undefined,
      hasRecharges ? this.catalogService.getRechargesConfig() : undefined,
    ]);
    // Top-ups come first only when they stand alone: with both catalogues open, or neither,
    // packages are selected.
    this.selected = hasRecharges && !hasPackages ? 'recharges' : 'packages';
    const { skip } = actions;
    // Skip needs both the user's access and the configured `show`; otherwise it is undefined.
    return {
      skip: skip?.access && skip.data?.show ? skip.data : undefined,
      isChoice: hasPackages && hasRecharges,
      hasPackages,
      hasRecharges,
      // New lines have few packages: nothing to search for.
      packages: packages && { ...packages, forms: { ...packages.forms, searchTextbox: undefined } },
      recharges,
    };
  }
}
