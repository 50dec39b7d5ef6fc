import { Component, Input } from '@angular/core';

/** The header's colour, going on behind the top of the content that follows. Takes no room itself. */
@Component({
  selector: 'kv-background',
  template: '<div [style.height]="height || \'40px\'"></div>',
  styles: `
    :host {
      display: block;
      position: relative;
      height: 0;
    }
    div {
      position: absolute;
      inset: 0 0 auto;
      border-radius: 0 0 16px 16px;
      background: var(--ion-color-primary);
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class BackgroundComponent {
  @Input() height = '40px';
}
