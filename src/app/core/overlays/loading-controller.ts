/*
 * Registers the loading element before the base controller creates an overlay with it, so that its
 * code is fetched at the first use.
 */
import { Injectable } from '@angular/core';
import type { LoadingOptions } from '@ionic/angular';
import { OverlayBaseController } from '@ionic/angular/common';
import { loadingController } from '@ionic/core/components';

import { define } from './elements';

/** Stands in for the interface kit's own, which brings the element along. */
@Injectable({ providedIn: 'root' })
export class LoadingController extends OverlayBaseController<LoadingOptions, HTMLIonLoadingElement> {
  constructor() {
    super(loadingController);
  }

  override async create(options?: LoadingOptions): Promise<HTMLIonLoadingElement> {
    // If the import fails, this rejects and no overlay is created.
    await define('loading');
    return super.create(options);
  }
}
