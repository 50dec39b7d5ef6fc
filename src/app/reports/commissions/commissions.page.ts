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
  protected commissionsTopIsEnabled = true;
  protected readonly programme = new Loading(() => this.read());

  private readonly commissionsService = inject(CommissionsService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly modalsService = inject(ModalsService);
  private readonly reportsService = inject(ReportsService);
  private readonly router = inject(Router);

  ngOnInit(): void {
    void this.programme.load();
  }

  protected async onClickBack(): Promise<void> {
    if (this.element.closest('ion-modal')) await this.modalsService.closeModal('comissions-page');
    else await this.router.navigateByUrl('/tabs/reports');
  }

  protected updateEnabledCommissionsTop(sellers: number): void {
    this.commissionsTopIsEnabled = sellers !== 0;
  }

  private async read() {
    const [menu, config] = await Promise.all([
      this.commissionsService.getMenu(),
      this.reportsService.getComissionsTransparentsConfig(),
    ]);
    const isOpen = menu['commissions_transparency']?.isEnabled;
    const phases = isOpen ? sortData(config, await this.reportsService.getComissionsTransparents()) : [];
    return { menu, forms: config.forms, phases };
  }
}
