import { Injectable, inject } from '@angular/core';

import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

/** The short-lived login at the mobile wallet, which some retailers pay from. */
@Injectable({ providedIn: 'root' })
export class AuthMfsService {
  private readonly storageService = inject(StorageService);

  /** Whether the last login still counts. */
  async getInTTL(): Promise<boolean> {
    const { value } = await this.storageService.get({ key: StorageKeys.mfsTtl });
    return !!value && Date.now() < Number(value);
  }
}
