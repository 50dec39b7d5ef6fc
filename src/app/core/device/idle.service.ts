import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';

/** Not "scroll": the app scrolls by itself too, and would then never be idle. */
const ACTIVITY = ['pointerdown', 'pointermove', 'keydown', 'wheel', 'touchmove'];

/** Tells when nobody has used the app for a while. */
@Injectable({ providedIn: 'root' })
export class IdleService {
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);
  private stopWatch?: () => void;
  private checkNow?: () => void;

  /** Calls once and then stops; a new watch takes the place of the one before. */
  watch(seconds: number, onIdle: () => void): void {
    this.stop();
    this.zone.runOutsideAngular(() => {
      const limit = seconds * 1000;
      let lastUsed = Date.now();
      let timer: ReturnType<typeof setTimeout>;
      const check = () => {
        clearTimeout(timer);
        // The phone's clock may have been set back.
        lastUsed = Math.min(lastUsed, Date.now());
        const left = lastUsed + limit - Date.now();
        if (left > 0) {
          timer = setTimeout(check, left);
        } else {
          this.stop();
          this.zone.run(onIdle);
        }
      };
      // Timers sleep with the phone: the first touch after that must find the time over, not begin it anew.
      const use = () => {
        if (Date.now() - lastUsed >= limit) check();
        else lastUsed = Date.now();
      };
      const options = { capture: true, passive: true };
      ACTIVITY.forEach((event) => this.document.addEventListener(event, use, options));
      this.document.addEventListener('visibilitychange', check);
      this.checkNow = check;
      this.stopWatch = () => {
        clearTimeout(timer);
        ACTIVITY.forEach((event) => this.document.removeEventListener(event, use, options));
        this.document.removeEventListener('visibilitychange', check);
      };
      check();
    });
  }

  /** Tells at once if the time is over, for whoever can't wait for the timer. */
  check(): void {
    this.checkNow?.();
  }

  stop(): void {
    this.stopWatch?.();
    this.stopWatch = undefined;
    this.checkNow = undefined;
  }
}
