import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { ModalsService } from '@core/modals/modals.service';

/** Leaves the cash-in for the screen that it began on. */
@Injectable({ providedIn: 'root' })
export class CashInExitService {
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);

  async leave(): Promise<void> {
    await this.modalsService.closeAll();
    // A screen that was opened by its address has nothing beneath it.
    if (this.router.url.startsWith('/cash-in')) await this.router.navigateByUrl('/', { replaceUrl: true });
  }

  /** Back from one screen, which may have been opened by its address instead of as a modal. */
  async close(id: string): Promise<void> {
    if (document.getElementById(id)) await this.modalsService.closeModal(id);
    else await this.router.navigateByUrl('/', { replaceUrl: true });
  }
}
