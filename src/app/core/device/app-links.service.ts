import { Injectable, NgZone, inject } from '@angular/core';
import { App } from '@capacitor/app';

/** The addresses that other apps open this one with, on devices. */
@Injectable({ providedIn: 'root' })
export class AppLinksService {
  private readonly zone = inject(NgZone);

  /** The address of a cold start comes too, as soon as somebody listens. */
  listen(open: (url: string) => void): void {
    void App.addListener('appUrlOpen', ({ url }) => this.zone.run(() => open(url)));
  }
}
