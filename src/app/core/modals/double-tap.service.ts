import { Injectable, NgZone, inject } from '@angular/core';

/** Nobody taps sooner on what has just come under the finger, having seen it. */
const LOOK_MS = 400;
/** The two taps of a double tap lie closer together. */
const REACH_PX = 30;

/** The first half of a double tap may open or close a screen: the second half then lands on what nobody has read. */
@Injectable({ providedIn: 'root' })
export class DoubleTapService {
  private before?: MouseEvent;
  private last?: MouseEvent;
  /** When a screen last began or ended to come or to go. */
  private changed = -Infinity;

  constructor() {
    const watch = (tap: MouseEvent) => {
      this.before = this.last;
      this.last = tap;
    };
    inject(NgZone).runOutsideAngular(() => {
      document.addEventListener('click', watch, { capture: true });
      for (const change of ['WillPresent', 'DidPresent', 'WillDismiss', 'DidDismiss']) {
        document.addEventListener(`ionModal${change}`, ({ timeStamp }) => (this.changed = timeStamp));
      }
    });
  }

  /** Whether the tap that is being handled was meant for the screen before. */
  isSecondHalf(tap: MouseEvent): boolean {
    const { before } = this;
    // A click without a finger, such as by Enter, has no place.
    if (!before || !tap.detail || tap.timeStamp - this.changed > LOOK_MS) return false;
    return Math.hypot(tap.clientX - before.clientX, tap.clientY - before.clientY) < REACH_PX;
  }
}
