import { DestroyRef, ElementRef, inject } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

import { openScreens } from './open-screens';

/** Above the overlays' own handlers, which would only close the screen. */
const PRIORITY = 110;

/** The elements that give the key a meaning, in the order in which they came. */
const asked: Element[] = [];

/** Where the browser itself closes things on Escape, one press comes as the key and as the device's back key. */
const SAME_PRESS_MS = 100;
let pressedAt = -SAME_PRESS_MS;

function once(action: () => void): void {
  if (isSamePress()) return;
  pressedAt = performance.now();
  action();
}

const isSamePress = () => performance.now() - pressedAt < SAME_PRESS_MS;

/** The last one in the screen that lies on top: one beneath it stays as it is. */
function current(): Element | undefined {
  const top = openScreens().at(-1) ?? null;
  return asked.filter((element) => element.closest('ion-modal') === top).at(-1);
}

/**
 * Gives the device's back key and Escape a meaning for as long as the calling component lives and nothing lies over
 * it. Open the screen with `backdropDismiss` false, or Escape closes it all the same.
 */
export function onBack(action: () => void): void {
  const element = inject<ElementRef<Element>>(ElementRef).nativeElement;
  asked.push(element);
  const subscription = inject(Platform).backButton.subscribeWithPriority(PRIORITY, (next) =>
    current() === element || isSamePress() ? once(action) : next(),
  );
  const onKey = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && current() === element) once(action);
  };
  document.addEventListener('keydown', onKey);
  inject(DestroyRef).onDestroy(() => {
    asked.splice(asked.indexOf(element), 1);
    subscription.unsubscribe();
    document.removeEventListener('keydown', onKey);
  });
}
