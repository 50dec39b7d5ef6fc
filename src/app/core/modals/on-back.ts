import { DestroyRef, inject } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

/** Above the overlays' own handlers, which would only close the screen. */
const PRIORITY = 110;

/**
 * Gives the device's back key and Escape a meaning for as long as the calling screen lives. Open the screen
 * with `backdropDismiss` false, or Escape closes it all the same.
 */
export function onBack(action: () => void): void {
  const subscription = inject(Platform).backButton.subscribeWithPriority(PRIORITY, action);
  const onKey = (event: KeyboardEvent) => {
    if (event.key === 'Escape') action();
  };
  document.addEventListener('keydown', onKey);
  inject(DestroyRef).onDestroy(() => {
    subscription.unsubscribe();
    document.removeEventListener('keydown', onKey);
  });
}
