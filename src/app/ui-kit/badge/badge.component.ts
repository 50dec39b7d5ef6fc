import { Component, Input } from '@angular/core';

/** A status in a word. The colour is a name of the theme's palette, often the server's. */
@Component({
  selector: 'kv-badge',
  template: '<ng-content />',
  styles: `
    :host {
      display: inline-block;
      width: fit-content;
      padding: 4px 8px;
      border-radius: 4px;
      background: color-mix(in srgb, currentColor 10%, transparent);
      font-size: 12px;
      font-weight: 700;
      line-height: 16px;
      text-transform: uppercase;
    }
  `,
  host: { '[style.color]': 'cssColor' },
})
export class BadgeComponent {
  @Input() color?: string = 'success';

  protected get cssColor(): string {
    const name = /^[\w-]+$/.test(this.color ?? '') ? this.color : 'success';
    return `var(--ion-color-${name}, var(--ion-color-success))`;
  }
}
