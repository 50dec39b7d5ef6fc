import { Injectable, Type, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

import { OneAtATime } from '../one-at-a-time';

/** Remembers the ids of the journey screens that are open as modals, to close them all at once. */
@Injectable({ providedIn: 'root' })
export class ModalsService {
  readonly opened: string[] = [];

  private readonly modalController = inject(ModalController);
  private readonly taps = new OneAtATime();

  addModal(id: string): void {
    this.opened.push(id);
  }

  /** Starts every dismissal and waits for none. */
  async closeAll(): Promise<void> {
    const ids = new Set(this.opened.splice(0));
    // Two screens of one kind may lie over each other with the same id.
    for (const modal of document.querySelectorAll('ion-modal')) if (ids.has(modal.id)) void modal.dismiss();
  }

  /** Opens a screen, loading it first, and remembers it. A second tap meanwhile opens nothing more. */
  openScreen(id: string, load: () => Promise<Type<unknown>>): Promise<void> {
    return this.taps.run(async () => {
      const modal = await this.modalController.create({ component: await load(), id });
      await modal.present();
      this.addModal(id);
    });
  }

  async closeModal(id: string): Promise<void> {
    try {
      await this.modalController.dismiss(undefined, undefined, id);
    } catch {
      // Closed already, or never opened.
    }
  }

  createModalSheet(
    component: Type<unknown>,
    options: { id: string; backdropDismiss?: boolean },
    props?: unknown,
  ): Promise<HTMLIonModalElement> {
    return this.modalController.create({
      component,
      componentProps: { props },
      ...options,
      initialBreakpoint: 1,
      breakpoints: [0, 1],
      // A handle that takes the focus fights for it without end with a screen that opens over the sheet meanwhile.
      handleBehavior: 'none',
      cssClass: 'sheet-modal',
    });
  }
}
