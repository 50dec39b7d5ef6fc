/*
 * Makes a popover in two stages: its element is defined, then the base controller creates it with
 * a delegate bound to Angular's injectors.
 */
import { EnvironmentInjector, Injectable, Injector, inject } from '@angular/core';
import type { PopoverOptions } from '@ionic/angular';
import { AngularDelegate, OverlayBaseController } from '@ionic/angular/common';
import { popoverController } from '@ionic/core/components';

import { define } from './elements';

/** Stands in for the interface kit's own, which brings the element along. */
@Injectable({ providedIn: 'root' })
export class PopoverController extends OverlayBaseController<PopoverOptions, HTMLIonPopoverElement> {
  private readonly angularDelegate = inject(AngularDelegate);
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly injector = inject(Injector);

  constructor() {
    super(popoverController);
  }

  override async create(options: PopoverOptions): Promise<HTMLIonPopoverElement> {
    // A failed import rejects here, before a delegate is made.
    await define('popover');
    // The options can't be left out: taking members from undefined would throw.
    const { injector, ...others } = options;
    const delegate = this.angularDelegate.create(this.environmentInjector, this.injector, 'popover', injector);
    return super.create({ ...others, delegate });
  }
}
