import { Component, Input } from '@angular/core';

/** A status in a word. The colour is a name of the theme's palette, often the server's. */
@Component({
  selector: 'kv-badge',
  template: '<ng-content />',
  styleUrl: './mark.scss',
  host: { '[style.color]': 'cssColor' },
})
export class BadgeComponent {
  @Input() color?: string = 'success';

  protected get cssColor(): string {
    const name = /^[\w-]+$/.test(this.color ?? '') ? this.color : 'success';
    return `var(--ion-color-${name}, var(--ion-color-success))`;
  }
}
