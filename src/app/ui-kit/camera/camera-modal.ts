import { ModalController } from '@ionic/angular/modal-controller';
import type { ModalOptions } from '@ionic/angular';

import { environment } from '@core/environment/environment';

/**
 * One opening of a screen over the live camera. It frees the camera once, however it closes, and what a closed
 * screen still does reaches no later opening, though all of them share a modal id.
 */
export class CameraModal<Result> {
  private modal?: HTMLIonModalElement;
  private ending?: Promise<boolean>;
  private hidden: Element[] = [];

  constructor(
    private readonly modalController: ModalController,
    private readonly id: string,
    private readonly freeCamera: () => Promise<void>,
  ) {}

  get ended(): boolean {
    return !!this.ending;
  }

  /** Resolves with the data that the screen closes with, when it is about to. */
  async open({ cssClass, ...options }: ModalOptions): Promise<Result | undefined> {
    this.modal = await this.modalController.create({
      ...options,
      id: this.id,
      backdropDismiss: false,
      cssClass: ['camera-modal', ...[cssClass ?? []].flat()],
    });
    const closing = this.modal.onWillDismiss<Result>();
    await this.modal.present();
    if (!this.ended) this.showCameraBehind(true);
    const { data } = await closing;
    await this.end();
    return data;
  }

  /** Frees the camera and brings the pages back; false when the camera couldn't be stopped. */
  end(): Promise<boolean> {
    return (this.ending ??= this.freeCamera()
      .then(
        () => true,
        () => false,
      )
      .finally(() => this.showCameraBehind(false)));
  }

  async dismiss(data?: Result): Promise<void> {
    await this.modal?.dismiss(data);
  }

  /** Devices draw the camera behind the web view: whatever covers it has to go. */
  private showCameraBehind(shown: boolean): void {
    if (!environment.native) return;
    document.body.classList.toggle('scanner-active', shown);
    // A page that something else has hidden stays hidden.
    for (const element of this.hidden) element.classList.remove('ion-hide');
    this.hidden = shown
      ? [...document.querySelectorAll('ion-app > ion-router-outlet, ion-modal')].filter(
          ({ id, classList }) => id !== this.id && !classList.contains('ion-hide'),
        )
      : [];
    for (const element of this.hidden) element.classList.add('ion-hide');
  }
}
