import { Component } from '@angular/core';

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
export class BiometricModalBackgroundComponent {}
