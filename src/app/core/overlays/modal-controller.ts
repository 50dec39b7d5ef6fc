/*
 * Fetches the modal element, then creates the overlay with a delegate through which Angular builds
 * the screen inside it.
 */
import { EnvironmentInjector, Injectable, Injector, inject } from '@angular/core';
import type { ModalOptions } from '@ionic/angular';
import { AngularDelegate, OverlayBaseController } from '@ionic/angular/common';
import { modalController } from '@ionic/core/components';

import { define } from './elements';

/** Stands in for the interface kit's own, which brings the element along. */
@Injectable({ providedIn: 'root' })
export class ModalController extends OverlayBaseController<ModalOptions, HTMLIonModalElement> {
  private readonly angularDelegate = inject(AngularDelegate);
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly injector = inject(Injector);

  constructor() {
    super(modalController);
  }

  override async create(options: ModalOptions): Promise<HTMLIonModalElement> {
    await define('modal');
    const { injector, ...others } = options;
    // The caller's injector goes into the delegate and is kept out of the options for the overlay.
    const delegate = this.angularDelegate.create(this.environmentInjector, this.injector, 'modal', injector);
    // The delegate comes after the spread, so it outranks one in the caller's options, whose
    // object stays unchanged.
    return super.create({ ...others, delegate });
  }
}
