import { Component } from '@angular/core';

import { onBack } from '@core/modals/on-back';

/** Covers the app while the device asks who is there. */
@Component({
  selector: 'kv-biometric-modal-background',
  template: '',
  styles: `
    :host {
      display: block;
      height: 100%;
      background: var(--ion-color-primary);
    }
  `,
})
export class BiometricModalBackgroundComponent {
  constructor() {
    // Else the key would reach the screens beneath.
    onBack(() => undefined);
  }
}
