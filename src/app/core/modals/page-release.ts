const OVERLAYS = ['Modal', 'Loading', 'Alert', 'Popover', 'ActionSheet'];
const OPEN_OVERLAY = 'ion-modal, ion-loading, ion-alert, ion-popover, ion-action-sheet';

/**
 * While an overlay is open, the interface kit keeps the page beneath from scrolling and hides it from screen readers.
 * When two overlays close at the same time, each takes the other for the last one, and neither frees the page.
 */
export function freePageAfterOverlays(): void {
  const freePage = () => {
    const open = [...document.querySelectorAll(OPEN_OVERLAY)].some((one) => !one.classList.contains('overlay-hidden'));
    if (open) return;
    document.body.classList.remove('backdrop-no-scroll');
    document.querySelector('ion-app > ion-router-outlet')?.removeAttribute('aria-hidden');
  };
  // The event comes just before the overlay leaves the page.
  OVERLAYS.forEach((name) => document.addEventListener(`ion${name}DidDismiss`, () => setTimeout(freePage)));
}
