import { Injectable } from '@angular/core';

import { environment } from '@core/environment/environment';
import { injectLazy } from '@core/late';

/** Asks for newer versions from the device's app store. A browser has none, and loads none of this. */
@Injectable({ providedIn: 'root' })
export class UpdaterService {
  private readonly storeUpdateService = injectLazy(() =>
    import('./store-update.service').then((module) => module.StoreUpdateService),
  );

  async check(): Promise<void> {
    if (environment.native) await (await this.storeUpdateService()).check();
  }
}
