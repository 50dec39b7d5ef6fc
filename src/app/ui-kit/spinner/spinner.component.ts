import { Component } from '@angular/core';

@Component({
  selector: 'kv-spinner',
  template: '<img class="rotation" src="assets/icons/loader.svg" alt="" width="50" height="50" />',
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
