import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { AppTab } from '@core/constants/constants';
import { ModalsService } from '@core/modals/modals.service';
import { ReportActionService } from '@session/report-action.service';

/** The ways out of a finished journey. */
@Injectable({ providedIn: 'root' })
export class ResultExitsService {
  private readonly modalsService = inject(ModalsService);
  private readonly reportActionService = inject(ReportActionService);
  private readonly router = inject(Router);

  /** Back to the tab on which the journey began. */
  async goToHome(): Promise<void> {
    await this.modalsService.closeAll();
    this.reportActionService.refresh();
    // A screen that was opened by its address lies on the tab itself.
    const tab = [AppTab.activations, AppTab.kuvoMoney]
      .map((route) => `/tabs/${route}`)
      .find((address) => this.router.url.startsWith(`${address}/`));
    if (tab) await this.router.navigateByUrl(tab, { replaceUrl: true });
  }

  async goToReports(): Promise<void> {
    await this.router.navigateByUrl(`/tabs/${AppTab.reports}`, { replaceUrl: true });
    await this.goToHome();
  }
}
