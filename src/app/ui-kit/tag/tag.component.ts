import { Component } from '@angular/core';

/** A short mark on something, such as the promotion of a product. */
@Component({
  selector: 'kv-tag',
  template: '<ng-content />',
  styles: `
    :host {
      display: inline-block;
      width: fit-content;
      padding: 2px 8px;
      border-radius: var(--kv-radius-pill);
      background: rgba(var(--ion-color-success-rgb), 0.1);
      color: var(--ion-color-success);
      font-size: 11px;
      font-weight: 700;
      line-height: 1.4;
      text-transform: uppercase;
    }
  `,
})
export class TagComponent {}
