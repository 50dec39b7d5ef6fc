/*
 * Centres a loader icon and, through the status role and its label, lets screen readers announce
 * that something is loading.
 */
import { Component } from '@angular/core';

import { IconComponent } from '@kit/icon/icon.component';

@Component({
  selector: 'kv-spinner',
  imports: [IconComponent],
  template: '<kv-icon class="rotation" src="assets/icons/loader.svg" />',
  styles: `
    :host {
      display: flex;
      justify-content: center;
      padding: var(--kv-space-6);
    }
  `,
  host: { role: 'status', 'aria-label': 'Cargando' },
})
export class SpinnerComponent {}
