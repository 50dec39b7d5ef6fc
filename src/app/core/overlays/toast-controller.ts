import { Injectable } from '@angular/core';
import type { ToastOptions } from '@ionic/angular';
import { OverlayBaseController } from '@ionic/angular/common';
import { toastController } from '@ionic/core/components';

import { define } from './elements';

/** Stands in for the interface kit's own, which brings the element along. */
@Injectable({ providedIn: 'root' })
export class ToastController extends OverlayBaseController<ToastOptions, HTMLIonToastElement> {
  constructor() {
    super(toastController);
  }

  override async create(options?: ToastOptions): Promise<HTMLIonToastElement> {
    await define('toast');
    return super.create(options);
  }
}
