/*
 * Creates toast components outside any template and keeps a list of those that exist. `create`
 * places a hidden toast in the page and returns its instance, on which the caller then calls
 * `present`. When the toast has faded it emits `dismissed`, which leads back here to `dismiss` and
 * `remove`.
 */
import { ApplicationRef, ComponentRef, EnvironmentInjector, Injectable, createComponent, inject } from '@angular/core';

import { KvToastButton, ToastComponent } from './toast.component';

export interface KvToastOptions {
  message: string;
  id?: string;
  buttons?: KvToastButton[];
  duration?: number;
  type?: string;
  /** In the page instead of over it: first in this element, which grows by it. */
  inside?: HTMLElement;
}

let made = 0;

/** Toasts that the app draws itself: with actions under the message, and open until closed unless told otherwise. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  toastList: ComponentRef<ToastComponent>[] = [];

  private readonly application = inject(ApplicationRef);
  private readonly environmentInjector = inject(EnvironmentInjector);

  /** Gives the toast hidden; `present` shows it. */
  async create(options: KvToastOptions): Promise<ToastComponent> {
    const toast = createComponent(ToastComponent, { environmentInjector: this.environmentInjector });
    // An id given by the caller should be unique among the open toasts, because `dismiss` takes
    // the first that matches.
    toast.setInput('id', options.id ?? `kv-toast-${++made}`);
    toast.setInput('message', options.message);
    toast.setInput('buttons', options.buttons ?? []);
    toast.setInput('duration', options.duration);
    toast.setInput('type', options.type ?? 'success');
    toast.instance.dismissed.subscribe(() => this.dismiss(toast.instance.id));
    this.toastList.push(toast);
    const element = toast.location.nativeElement as HTMLElement;
    element.classList.toggle('in-page', !!options.inside);
    if (options.inside) options.inside.prepend(element);
    else this.getAppRoot().append(element);
    // Makes the toast part of Angular's change detection; without this its inputs and its later
    // showing and hiding wouldn't be rendered.
    this.application.attachView(toast.hostView);
    return toast.instance;
  }

  /**
   * Removes at once, without the fade that the toast's own `dismiss` plays. An unknown id does
   * nothing.
   */
  dismiss(id: string): void {
    const toast = this.toastList.find(({ instance }) => instance.id === id);
    if (toast) this.remove(toast);
  }

  dismissAll(): void {
    for (const toast of [...this.toastList]) this.remove(toast);
  }

  getAppRoot(): HTMLElement {
    return document.querySelector<HTMLElement>('ion-app') ?? document.body;
  }

  private remove(toast: ComponentRef<ToastComponent>): void {
    this.toastList = this.toastList.filter((other) => other !== toast);
    // Also runs the toast's `ngOnDestroy`, which stops a duration still running.
    toast.destroy();
    toast.location.nativeElement.remove();
  }
}
