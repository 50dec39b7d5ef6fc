/*
 * Keeps a list of modal ids in step with what is opened and closed, so that `dismissAll` can close
 * them by name.
 */
import { Injectable } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import type { ModalOptions } from '@ionic/angular';

/** The interface kit's modal controller, which also knows the ids of its open modals. */
@Injectable({ providedIn: 'root' })
export class WcModalService extends ModalController {
  opened: string[] = [];

  override async create(options: ModalOptions): Promise<HTMLIonModalElement> {
    const { id } = options;
    // Listed before the modal exists; a failed creation takes it out again.
    if (id) this.opened.push(id);
    try {
      const modal = await super.create(options);
      // Covers modals closed without this service's `dismiss`, such as by a tap on the backdrop.
      void modal.onDidDismiss().then(() => this.forget(id));
      return modal;
    } catch (error) {
      this.forget(id);
      throw error;
    }
  }

  override async dismiss(data?: unknown, role?: string, id?: string): Promise<boolean> {
    const dismissed = await super.dismiss(data, role, id);
    this.forget(id);
    return dismissed;
  }

  async dismissAll(): Promise<void> {
    // One modal that fails to close doesn't stop the others.
    await Promise.allSettled(this.opened.map((id) => super.dismiss(undefined, undefined, id)));
    this.opened = [];
  }

  private forget(id?: string): void {
    this.opened = this.opened.filter((one) => one !== id);
  }
}
