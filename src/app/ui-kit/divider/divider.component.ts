/*
 * Draws a thin line across the full width, hidden from screen readers.
 */
import { Component, Input } from '@angular/core';

@Component({
  selector: 'kv-divider',
  template: '',
  styles: `
    :host {
      display: block;
      width: 100%;
      height: 1px;
      background: rgb(0 0 0 / 12%);
    }
    :host(.grey-60) {
      background: var(--ion-color-grey-60);
    }
  `,
  host: { 'aria-hidden': 'true', '[class.grey-60]': "color === 'grey-60'" },
})
export class DividerComponent {
  /**
   * Only 'grey-60' changes the line; other values leave it translucent black.
   */
  @Input() color?: string;
}
