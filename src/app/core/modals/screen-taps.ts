import { DestroyRef, ElementRef, inject } from '@angular/core';

import { OneAtATime } from '../one-at-a-time';

/**
 * Runs what is tapped on a screen, one thing at a time, and nothing more from the moment in which the screen begins to
 * close: while it fades it still takes taps, and none of them may sell, pay or activate. Create it as a field of the
 * screen's own component.
 */
export class ScreenTaps extends OneAtATime {
  private isLeft = false;

  constructor() {
    super();
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    // A page that another one covers is entered again, a modal is not.
    nativeElement.addEventListener('ionViewWillLeave', () => (this.isLeft = true));
    nativeElement.addEventListener('ionViewWillEnter', () => (this.isLeft = false));
    inject(DestroyRef).onDestroy(() => (this.isLeft = true));
  }

  /** Look at it again after whatever was awaited before something is sent. */
  get left(): boolean {
    return this.isLeft;
  }

  override async run<T>(work: () => Promise<T>): Promise<T | undefined> {
    return this.isLeft ? undefined : super.run(work);
  }
}
