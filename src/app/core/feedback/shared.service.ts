import { Injectable, inject } from '@angular/core';
import type { ToastButton } from '@ionic/angular';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ToastController } from '@ionic/angular/toast-controller';

import { AnalyticsService } from '../analytics/analytics.service';
import { injectLate } from '../late';
import { ToastType, toastLook } from './toast-type';

export interface ToastOptions {
  message: string;
  /** "success" when absent. */
  type?: ToastType;
  /** Milliseconds: 5000 when absent; 0 keeps the toast until it is closed. */
  duration?: number;
  id?: string;
  showIcon?: boolean;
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

const escapeHtml = (text: string) =>
  text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);

/** Loading overlays and toasts in the app's dress. Callers present and dismiss what they get. */
@Injectable({ providedIn: 'root' })
export class SharedService {
  /** Reported with every toast. */
  journey = '';

  private readonly loadingController = inject(LoadingController);
  private readonly toastController = inject(ToastController);
  private readonly analyticsService = injectLate(AnalyticsService);

  createLoading({ duration, id }: LoadingOptions = {}): Promise<HTMLIonLoadingElement> {
    return this.loadingController.create({
      spinner: null,
      message: '<img src="assets/icons/loader.svg" alt="" />',
      cssClass: 'custom-loading',
      duration: duration || undefined,
      id,
    });
  }

  createLoadingPrimary(options: PrimaryLoadingOptions): Promise<HTMLIonLoadingElement> {
    // The overlay takes markup, and its message may come from the server.
    const rotation = options.icon === 'loading' ? ' class="rotation"' : '';
    const picture = options.iconShow ? `<img${rotation} src="${escapeHtml(options.iconShow)}" alt="" />` : '';
    return this.loadingController.create({
      spinner: null,
      message: `<div class="loading-container">${picture}<span class="subtitle-1-bold">${escapeHtml(options.message)}</span></div>`,
      cssClass: 'custom-loading-primary',
      duration: options.duration || undefined,
      id: options.id,
    });
  }

  async createToast(options: ToastOptions): Promise<HTMLIonToastElement> {
    this.report(options, options.additionalTrackProperties);
    return this.buildToast({ ...options, showCancel: true, layout: undefined });
  }

  async presentToast(options: ToastOptions): Promise<void> {
    const toast = await this.buildToast(options);
    this.report(options);
    await toast.present();
  }

  private report({ message, type = 'success' }: ToastOptions, additional?: Record<string, unknown>): void {
    void this.analyticsService().track('Message Displayed', {
      journey: this.journey,
      message,
      event_type: type,
      ...additional,
    });
  }

  private buildToast(options: ToastOptions): Promise<HTMLIonToastElement> {
    const { icon, color } = toastLook(options.type ?? 'success');
    const buttons = [...(options.buttons ?? [])];
    if (options.showCancel !== false) {
      buttons.push({
        icon: 'assets/icons/close.svg',
        role: 'cancel',
        htmlAttributes: { 'aria-label': 'Cerrar' },
      });
    }
    return this.toastController.create({
      // Overlays take markup, and the message may come from the server.
      message: escapeHtml(options.message),
      duration: options.duration === 0 ? undefined : (options.duration ?? 5000),
      position: 'top',
      cssClass: ['custom-toast', color],
      icon: options.showIcon ? icon : undefined,
      layout: options.layout,
      buttons,
      ...(options.id && { id: options.id }),
    });
  }
}
