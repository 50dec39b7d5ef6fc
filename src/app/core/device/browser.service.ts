import { Injectable } from '@angular/core';

import { environment } from '../environment/environment';

/** An address from a document or an answer may hold anything; only web pages are opened. */
function isWebPage(url: string): boolean {
  try {
    return /^https?:$/.test(new URL(url, globalThis.location.href).protocol);
  } catch {
    return false;
  }
}

/** Opens outside pages. */
@Injectable({ providedIn: 'root' })
export class BrowserService {
  /** "_self" replaces the app in a browser; on devices the page opens over it. */
  async open({ url, windowName = '_self' }: { url: string; windowName?: '_self' | '_blank' }): Promise<void> {
    if (!isWebPage(url)) {
      console.warn('Not a web page');
      return;
    }
    if (environment.native) {
      const { Browser } = await import('@capacitor/browser');
      await Browser.open({ url, windowName });
    } else if (windowName === '_self') {
      globalThis.location.assign(url);
    } else {
      globalThis.open(url, windowName, 'noopener');
    }
  }

  /** Opens beside the app what a card or an answer links to. */
  async openLink(url: string | undefined): Promise<void> {
    if (url) await this.open({ url, windowName: '_blank' });
  }
}
