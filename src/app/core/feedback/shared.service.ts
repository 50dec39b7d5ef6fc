import { Injectable, inject } from '@angular/core';
import type { ToastButton } from '@ionic/angular';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ToastController } from '@ionic/angular/toast-controller';

import { AnalyticsService } from '../analytics/analytics.service';
import { UNEXPECTED_ERROR } from '../http/response-envelope';
import { picture } from '../images/picture';
import { injectLate } from '../late';
import { ToastType, toastLook } from './toast-type';
import { WaitingService } from './waiting.service';

export interface ToastOptions {
  message: string;
  /** "success" when absent. */
  type?: ToastType;
  /** Milliseconds: 5000 when absent; 0 keeps the toast until it is closed. */
  duration?: number;
  id?: string;
  showIcon?: boolean;
  /** What the message is about and must not cover: it stands right below, if that is in sight. */
  below?: Element | null;
  /** `presentToast` only: false leaves out the close button. */
  showCancel?: boolean;
  layout?: 'baseline' | 'stacked';
  buttons?: ToastButton[];
  /** `createToast` only. */
  additionalTrackProperties?: Record<string, unknown>;
}

export interface LoadingOptions {
  duration?: number;
  id?: string;
}

export interface PrimaryLoadingOptions extends LoadingOptions {
  message: string;
  /** "loading" makes the picture turn. */
  icon?: string;
  iconShow?: string;
}

/** Longer than anything that money waits for: those screens say themselves how it ended. */
const COVER_LIMIT_MS = 70_000;

/** Nobody reads an error and tries again within a second. */
const JUST_MS = 1000;

/** Loading overlays and toasts in the app's dress. Callers present and dismiss what they create. */
@Injectable({ providedIn: 'root' })
export class SharedService {
  /** Reported with every toast. */
  journey = '';
  /** Errors that may still be on the screen, by when they came. */
  private readonly errors = new Map<HTMLIonToastElement, number>();

  private readonly loadingController = inject(LoadingController);
  private readonly toastController = inject(ToastController);
  private readonly analyticsService = injectLate(AnalyticsService);
  private readonly waitingService = injectLate(WaitingService);

  /** Does the work beneath the common cover, which is gone once the work has ended, however it ended. */
  whileLoading<T>(work: () => Promise<T>, message?: string): Promise<T> {
    return this.waitingService().during(work, message);
  }

  createLoading(options: LoadingOptions = {}): Promise<HTMLIonLoadingElement> {
    return this.buildLoading('custom-loading', [picture('assets/icons/loader.svg')], 'Cargando', options);
  }

  createLoadingPrimary(options: PrimaryLoadingOptions): Promise<HTMLIonLoadingElement> {
    const container = document.createElement('div');
    container.className = 'loading-container';
    if (options.iconShow) container.append(picture(options.iconShow, options.icon === 'loading' ? 'rotation' : ''));
    const text = document.createElement('span');
    text.className = 'subtitle-1-bold';
    text.textContent = options.message;
    container.append(text);
    return this.buildLoading('custom-loading-primary', [container], options.message, options);
  }

  async createToast(options: ToastOptions): Promise<HTMLIonToastElement> {
    this.report(options, options.additionalTrackProperties);
    return this.buildToast({ ...options, showCancel: true, layout: undefined });
  }

  /** Never rejects: what it tells of matters more than that it can't be shown. */
  async presentToast(options: ToastOptions): Promise<void> {
    this.report(options);
    try {
      const toast = await this.buildToast(options);
      await toast.present();
    } catch (failure) {
      console.warn(failure);
    }
  }

  /** Without the server's own words the retailer still reads that it failed. */
  presentFailure(message?: string, duration?: number): Promise<void> {
    return this.presentToast({ message: message || UNEXPECTED_ERROR, type: 'error', showIcon: true, duration });
  }

  /**
   * For a new try and for the next screen of a journey: the last error would be taken for theirs. One that has only
   * just come belongs to the screen that comes with it.
   */
  clearErrors(): void {
    for (const [toast, since] of this.errors) if (Date.now() - since > JUST_MS) void toast.dismiss();
  }

  /** The kit shows markup in a message only where it may in toasts too, so the content goes in as elements. */
  private async buildLoading(
    cssClass: string,
    content: Node[],
    label: string,
    { duration, id }: LoadingOptions,
  ): Promise<HTMLIonLoadingElement> {
    (document.activeElement as HTMLElement | null)?.blur?.();
    const loading = await this.loadingController.create({
      spinner: null,
      // Left to close the keyboard itself, it would take the focus once it has appeared: by then the retailer may be
      // typing on the next screen.
      keyboardClose: false,
      cssClass,
      duration: duration || undefined,
      htmlAttributes: { 'aria-label': label },
      ...(id && { id }),
    });
    loading.querySelector('.loading-wrapper')?.append(...content);
    if (!duration) this.endWithPatience(loading);
    return loading;
  }

  /** No answer may ever come: then the screen beneath is free again, at least to be left. */
  private endWithPatience(loading: HTMLIonLoadingElement): void {
    let timer: ReturnType<typeof setTimeout>;
    const end = () => {
      void loading.dismiss();
      void this.presentToast({
        message: 'Esto tarda más de lo normal. Puedes volver atrás e intentarlo de nuevo.',
        type: 'warning',
        showIcon: true,
      });
    };
    loading.addEventListener('ionLoadingWillPresent', () => (timer = setTimeout(end, COVER_LIMIT_MS)));
    loading.addEventListener('ionLoadingWillDismiss', () => clearTimeout(timer));
  }

  private report({ message, type = 'success' }: ToastOptions, additional?: Record<string, unknown>): void {
    void this.analyticsService().track('Message Displayed', {
      journey: this.journey,
      message,
      event_type: type,
      ...additional,
    });
  }

  private async buildToast(options: ToastOptions): Promise<HTMLIonToastElement> {
    const { icon, color } = toastLook(options.type ?? 'success');
    const buttons = [...(options.buttons ?? [])];
    if (options.showCancel !== false) {
      buttons.push({
        icon: 'assets/icons/close.svg',
        role: 'cancel',
        htmlAttributes: { 'aria-label': 'Cerrar' },
      });
    }
    const isAnchored = (options.below?.getBoundingClientRect().bottom ?? 0) > 0;
    const toast = await this.toastController.create({
      message: options.message,
      duration: options.duration === 0 ? undefined : (options.duration ?? 5000),
      position: 'top',
      cssClass: ['custom-toast', color, ...(isAnchored ? ['anchored'] : [])],
      ...(isAnchored && { positionAnchor: options.below as HTMLElement }),
      icon: options.showIcon ? icon : undefined,
      layout: options.layout,
      buttons,
      ...(options.id && { id: options.id }),
    });
    if (options.type === 'error') {
      this.errors.set(toast, Date.now());
      void toast.onDidDismiss().then(() => this.errors.delete(toast));
    }
    return toast;
  }
}
