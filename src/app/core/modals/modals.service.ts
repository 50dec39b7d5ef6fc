import { Injectable, Type, inject } from '@angular/core';
import type { ModalOptions } from '@ionic/angular';
import { ModalController } from '@ionic/angular/modal-controller';

import { SharedService } from '../feedback/shared.service';
import { WaitingService } from '../feedback/waiting.service';
import { inTime } from '../http/no-answer';
import { injectLate } from '../late';
import { OneAtATime } from '../one-at-a-time';
import { isScriptGone, script } from '../scripts';

/** A screen that comes sooner needs no cover, which would only flash. */
const COVER_AFTER_MS = 400;

export interface ScreenOptions extends Omit<ModalOptions, 'component'> {
  id: string;
  /** Loads the screen's class; one that is there already comes in `async () => TheScreen`. */
  load: () => Promise<Type<unknown>>;
}

/** For a screen that has been left: while it fades it still takes taps, and none of them may do anything. */
const ignore = (tap: Event) => tap.stopPropagation();

/**
 * Shows a screen and goes on as soon as it begins to appear: from then on taps are meant for it, however long its
 * animation lasts.
 */
export async function appear(modal: HTMLIonModalElement): Promise<void> {
  const appearing = new Promise<void>((resolve) =>
    modal.addEventListener('ionModalWillPresent', () => resolve(), { once: true }),
  );
  await Promise.race([appearing, modal.present()]);
}

/** Remembers the ids of the journey screens that are open as modals, to close them all at once. */
@Injectable({ providedIn: 'root' })
export class ModalsService {
  readonly opened: string[] = [];

  private readonly modalController = inject(ModalController);
  private readonly sharedService = injectLate(SharedService);
  private readonly waitingService = injectLate(WaitingService);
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

  /**
   * Opens a screen over the others and remembers its id: one without stays when all others are closed, and closes
   * itself. Rejects, with the retailer told, when its code can't be had.
   */
  async open({ load, ...options }: Omit<ScreenOptions, 'id'> & { id?: string }): Promise<HTMLIonModalElement> {
    const modal = await this.modalController.create({ component: await this.fetch(load), ...options });
    modal.addEventListener('ionModalWillDismiss', () => modal.addEventListener('click', ignore, true), { once: true });
    if (options.id) this.addModal(options.id);
    this.sharedService().clearErrors();
    await appear(modal);
    return modal;
  }

  /** As `open`, for what a tap asks for: a second tap meanwhile opens nothing more. */
  async openScreen(id: string, load: ScreenOptions['load']): Promise<void> {
    await this.taps.run(() => this.open({ id, load })).catch(console.warn);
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

  private async fetch(load: ScreenOptions['load']): Promise<Type<unknown>> {
    const screen = inTime(script(load()));
    const cover = () => this.waitingService().during(() => screen.catch(() => undefined));
    const timer = setTimeout(() => void cover(), COVER_AFTER_MS);
    try {
      return await screen;
    } catch (error) {
      if (!isScriptGone(error)) void this.sharedService().presentFailure();
      throw error;
    } finally {
      clearTimeout(timer);
    }
  }
}
