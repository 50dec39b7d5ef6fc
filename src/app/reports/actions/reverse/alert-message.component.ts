import { Component, Input } from '@angular/core';

/** A box that the eye can't miss, for what must be known before a tap. */
@Component({
  selector: 'kv-alert-message',
  template: '<ng-content />',
  host: { class: 'kv-notice', '[style.--color]': 'tint' },
  styles: `
    :host {
      border: 1px solid var(--color);
      background: color-mix(in srgb, var(--color) 10%, var(--kv-surface));
      box-shadow: var(--kv-shadow);
    }
  `,
})
export class AlertMessageComponent {
  @Input() color?: string;

  protected get tint(): string {
    const known = this.color === 'success' || this.color === 'danger' ? this.color : 'warning';
    return `var(--ion-color-${known})`;
  }
}
