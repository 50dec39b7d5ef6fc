/*
 * Turns the options of an alert into an Ionic modal, with one method for each look. All of them go
 * through build, which splits the options into settings of the modal and inputs of the component
 * shown in it. The promise gives a modal that isn't presented yet.
 */
import { Injectable, Type, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import type { ModalOptions } from '@ionic/angular';

import { AlertImageModalComponent } from './alert-image-modal.component';
import { AlertModalComponent } from './alert-modal.component';
import { AlertOptions, ConfiguredAlertOptions, ImageAlertOptions, SheetAlertOptions } from './alert-options';
import { AlertSheetModalComponent } from './alert-sheet-modal.component';
import { FullscreenErrorComponent } from './fullscreen-error.component';

/** What a screen reader calls the alert. */
const name = (message: AlertOptions['message'] | ConfiguredAlertOptions['message']): string =>
  (typeof message === 'string' ? message : message?.label)?.replace(/<[^>]*>/g, '') ?? '';

type AnyOptions =
  AlertOptions | SheetAlertOptions | (Omit<ImageAlertOptions, 'closeButton'> & { closeButton: unknown });

/** Makes the app's alerts. The caller presents them, and its handlers close them. */
@Injectable({ providedIn: 'root' })
export class AlertService {
  private readonly modalController = inject(ModalController);

  create(options: AlertOptions): Promise<HTMLIonModalElement> {
    return this.build(AlertModalComponent, options, { cssClass: 'kv-alert' });
  }

  createWithImage(options: ImageAlertOptions): Promise<HTMLIonModalElement> {
    // True stands for a missing handler and tells the component to dismiss the modal itself, so
    // the close icon is shown either way.
    const closeButton = options.closeButton ?? true;
    return this.build(AlertImageModalComponent, { ...options, closeButton }, { cssClass: 'kv-alert' });
  }

  /**
   * Opens at half the height, which is also its highest position. Dragging it down to the
   * breakpoint 0 closes it.
   */
  createSheet(options: SheetAlertOptions): Promise<HTMLIonModalElement> {
    return this.build(AlertSheetModalComponent, options, {
      cssClass: 'sheet',
      initialBreakpoint: 0.5,
      breakpoints: [0, 0.5],
    });
  }

  createFullscreenError(options: ConfiguredAlertOptions): Promise<HTMLIonModalElement> {
    return this.build(FullscreenErrorComponent, options);
  }

  /**
   * The id and backdropDismiss belong to the modal and are taken out here; everything else reaches
   * the component under the same name as its input.
   */
  private build(
    component: Type<unknown>,
    { id, backdropDismiss, ...componentProps }: AnyOptions,
    look: Partial<ModalOptions> = {},
  ): Promise<HTMLIonModalElement> {
    // A message of "<b>Hola</b>" gets the label "Hola".
    return this.modalController.create({
      component,
      componentProps,
      htmlAttributes: { 'aria-label': name(componentProps.message) },
      ...look,
      // Given as undefined they would switch the kit's own values off.
      ...(id && { id }),
      ...(backdropDismiss !== undefined && { backdropDismiss }),
    });
  }
}
