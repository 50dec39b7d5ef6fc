import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Subject } from 'rxjs';

import { DocumentView, action, formObject } from '../config/document-view';
import { DocumentsService } from '../config/documents.service';
import { environment } from '../environment/environment';
import { StorageKeys } from '../storage/storage-keys';
import { StorageService } from '../storage/storage.service';
import { HttpService } from './http.service';

const view = {
  actions: { retry: action('retry') },
  forms: {
    icon: formObject('packages'),
    title: formObject('title'),
    titleApp: formObject('title_secondary'),
    description: formObject('description'),
  },
};
export type MaintenanceConfig = DocumentView<typeof view>;

@Injectable({ providedIn: 'root' })
export class MaintenanceModeService {
  /** The last decision came from the stored flag, not from the backend. */
  fromCache = false;
  maintenanceMode = false;
  /** Fires after a newer generation of the configuration has been taken in. */
  readonly cacheChanged$ = new Subject<void>();

  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly storageService = inject(StorageService);
  private readonly router = inject(Router);

  constructor() {
    // The next user's start must not take itself for stopped.
    this.storageService.cleared$.subscribe(() => (this.maintenanceMode = false));
  }

  getConfig(): Promise<MaintenanceConfig> {
    return this.documentsService.view(environment.endpoints.getMaintenanceModeConfig, view);
  }

  async getData(): Promise<{ maintenanceStatus?: boolean } | undefined> {
    const answer = await this.httpService.get<{ data?: { maintenanceStatus?: boolean } }>(
      environment.endpoints.getMaintenanceMode,
    );
    return answer?.response?.data;
  }

  /** Drops the cached configuration and the maintenance flag. */
  async reset(): Promise<void> {
    this.fromCache = true;
    this.maintenanceMode = false;
    await this.httpService.clearCache();
    await this.storageService.remove({ key: StorageKeys.maintenanceMode });
    this.fromCache = false;
  }

  getDate(): Promise<{ value: string | null }> {
    return this.storageService.get({ key: StorageKeys.cacheDate });
  }

  setDate(value: string): Promise<void> {
    return this.storageService.set({ key: StorageKeys.cacheDate, value });
  }

  /** Whether the app is in maintenance; the user is then on the maintenance page. */
  async checkMaintenanceMode(): Promise<boolean> {
    const stored = await this.storageService.get({ key: StorageKeys.maintenanceMode });
    if (stored.value === 'true') {
      this.fromCache = true;
    } else {
      const data = await this.getData();
      if (!data?.maintenanceStatus) return false;
      await this.reset();
      await this.storageService.set({ key: StorageKeys.maintenanceMode, value: 'true' });
    }
    // Set before the navigation, so that a start that ends meanwhile doesn't open a tab over the page.
    this.maintenanceMode = true;
    await this.router.navigate(['maintenance-mode'], { replaceUrl: true });
    return true;
  }

  cacheChanged(): void {
    this.cacheChanged$.next();
  }
}
