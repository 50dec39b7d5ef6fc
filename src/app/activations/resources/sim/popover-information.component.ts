/*
 * Shows a text with an optional picture above it, both handed in by whoever opens the popover.
 * Without a picture address no image element is drawn.
 */
import { Component, Input } from '@angular/core';

/** Where the numbers stand on the card. */
@Component({
  selector: 'kv-popover-information',
  template: `
    @if (image) {
      <img [src]="image" alt="SIM Card Information" />
    }
    <p class="body">{{ text }}</p>
  `,
  styles: `
    :host {
      display: block;
      padding: var(--kv-space-4);
    }
    img {
      display: block;
      max-width: 100%;
      margin: 0 auto var(--kv-space-3);
    }
  `,
})
export class PopoverInformationComponent {
  @Input() image?: string;
  @Input() text?: string;
}
