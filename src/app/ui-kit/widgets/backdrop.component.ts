import { Component, output } from '@angular/core';

import { onBack } from '@core/modals/on-back';

/** Lies behind what a field has opened. A tap beside it closes it, and so does the back key, which leaves the screen open. */
@Component({
  selector: 'kv-backdrop',
  template: '',
  styles: `
    :host {
      position: fixed;
      z-index: 1;
      inset: 0;
    }
  `,
  host: { 'aria-hidden': 'true', '(click)': 'dismissed.emit()' },
})
export class BackdropComponent {
  readonly dismissed = output<void>();

  constructor() {
    onBack(() => this.dismissed.emit());
  }
}
