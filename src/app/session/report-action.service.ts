import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';

import { ConfigAction } from '@core/config/configuration-document';
import { environment } from '@core/environment/environment';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

/** The report action whose outside page, such as a contract to sign, is open. */
@Injectable({ providedIn: 'root' })
export class ReportActionService {
  /** The lists of the reports load again on it. */
  readonly refresh$ = new Subject<void>();

  private readonly storageService = inject(StorageService);
  /** On devices the app stays behind the outside page; in a browser it starts anew. */
  private pending?: ConfigAction;

  async getReportAction(): Promise<ConfigAction | undefined> {
    if (environment.native) return this.pending;
    const { value } = await this.storageService.get({ key: StorageKeys.reportAction });
    return value ? (JSON.parse(value) as ConfigAction) : undefined;
  }

  async setReportAction(action?: ConfigAction): Promise<void> {
    const key = StorageKeys.reportAction;
    if (environment.native) this.pending = action;
    else if (action) await this.storageService.set({ key, value: JSON.stringify(action) });
    else await this.storageService.remove({ key });
  }

  refresh(): void {
    this.refresh$.next();
  }
}
