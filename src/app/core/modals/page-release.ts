import type { BackButtonEvent } from '@ionic/core';

/** Of the interface kit's own handler. */
const OVERLAY_PRIORITY = 100;
/** Above the router's, which goes back a page. */
const PAGE_PRIORITY = 1;
const OVERLAYS = ['Modal', 'Loading', 'Alert', 'Popover', 'ActionSheet'];
const OVERLAY = 'ion-modal, ion-loading, ion-alert, ion-popover, ion-action-sheet';

const shown = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].filter((one) => !one.classList.contains('overlay-hidden'));

/**
 * While an overlay is open, the interface kit keeps the page beneath from scrolling and hides it from screen readers.
 * When two overlays close at the same time, each takes the other for the last one, and neither frees the page.
 */
export function freePageAfterOverlays(): void {
  const freePage = () => {
    if (shown(OVERLAY).length) return;
    document.body.classList.remove('backdrop-no-scroll');
    document.querySelector('ion-app > ion-router-outlet')?.removeAttribute('aria-hidden');
  };
  // The event comes just before the overlay leaves the page.
  OVERLAYS.forEach((name) => document.addEventListener(`ion${name}DidDismiss`, () => setTimeout(freePage)));
}

/** The interface kit gives the back key and Escape to the last overlay, and a toast, which may be that, ignores them. */
export function passToastsOnBack(): void {
  const beneathToast = () => {
    if (shown(`${OVERLAY}, ion-toast`).at(-1)?.localName !== 'ion-toast') return undefined;
    const last = shown(OVERLAY).at(-1) as HTMLIonModalElement | undefined;
    return last?.backdropDismiss ? last : undefined;
  };
  document.addEventListener('ionBackButton', (event) => {
    const overlay = beneathToast();
    if (overlay) (event as BackButtonEvent).detail.register(OVERLAY_PRIORITY, () => void overlay.dismiss());
  });
  document.addEventListener('keydown', ({ key }) => {
    if (key === 'Escape') void beneathToast()?.dismiss();
  });
}

/** Under an overlay that the back key doesn't close, such as one that waits for an answer, the page stays as well. */
export function keepPageOnBack(): void {
  document.addEventListener('ionBackButton', (event) => {
    if (shown(OVERLAY).length) (event as BackButtonEvent).detail.register(PAGE_PRIORITY, () => undefined);
  });
}
