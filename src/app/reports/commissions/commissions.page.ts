/*
 * Puts the sections of the commission programme on one page and loads what they depend on: the
 * menu, the texts and the phases. The menu decides whether the phases are requested at all, while
 * the texts are fetched in any case. The ranking reports back how many sellers it has, and the
 * back button acts according to whether the page stands in a modal or on a route.
 */
import { Component, ElementRef, OnInit, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { ReportsService } from '../reports.service';
import { CommissionsMonthComponent } from './commissions-month.component';
import { CommissionsOptionsListComponent } from './commissions-options-list.component';
import { CommissionsTopComponent } from './commissions-top.component';
import { CommissionsTransparencyComponent } from './commissions-transparency.component';
import { CommissionsService } from './commissions.service';
import { HistoricalMonthCommissionsComponent } from './historical-month-commissions.component';
import { sortData } from './phase-cards';

/** The commission programme. It opens as the modal "comissions-page", and by an address of its own. */
@Component({
  selector: 'kv-commissions',
  imports: [
    CommissionsMonthComponent,
    CommissionsOptionsListComponent,
    CommissionsTopComponent,
    CommissionsTransparencyComponent,
    HistoricalMonthCommissionsComponent,
    IconComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    LoadFailedComponent,
    SkeletonComponent,
  ],
  templateUrl: './commissions.page.html',
})
export class CommissionsPage implements OnInit {
  /**
   * Stands at true until the ranking has reported, so a slow or failed ranking does not turn it
   * off.
   */
  protected commissionsTopIsEnabled = true;
  protected readonly menu = new Loading(() => this.commissionsService.getMenu());
  /** Of the page and of its phases. */
  protected readonly texts = new Loading(() => this.reportsService.getComissionsTransparentsConfig());
  protected readonly phases = new Loading(async () => {
    // Takes the texts if they have already arrived and otherwise waits for a load of them,
    // alongside the phases. On a retry, texts that are present are not fetched again.
    const [texts, phases] = await Promise.all([
      this.texts.value ?? this.texts.load(),
      this.reportsService.getComissionsTransparents(),
    ]);
    // A load of the texts may end without a value. Sorting needs them, so the phases then fail as
    // a whole.
    if (!texts) throw new Error('The phases have no texts');
    return sortData(texts, phases);
  });

  private readonly commissionsService = inject(CommissionsService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly modalsService = inject(ModalsService);
  private readonly reportsService = inject(ReportsService);
  private readonly router = inject(Router);

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    // Not awaited, so the texts travel while the menu is still on its way.
    void this.texts.load();
    const menu = await this.menu.load();
    // Without a menu, or with the section disabled in it, the phases are never asked for.
    if (menu?.['commissions_transparency']?.isEnabled) await this.phases.load();
  }

  protected async onClickBack(): Promise<void> {
    // The page looks at its own place in the DOM: inside an ion-modal it closes that modal by its
    // id, elsewhere there is nothing to close and it goes to the reports tab.
    if (this.element.closest('ion-modal')) await this.modalsService.closeModal('comissions-page');
    else await this.router.navigateByUrl('/tabs/reports');
  }

  protected updateEnabledCommissionsTop(sellers: number): void {
    // Only a count of exactly 0 hides the ranking; a later load that finds sellers turns it on
    // again.
    this.commissionsTopIsEnabled = sellers !== 0;
  }
}
