import { Component, Input } from '@angular/core';
import { AbstractControl } from '@angular/forms';

import { Characteristic } from './dynamic-form-config';

/** The configured message of each error that a field has, once it was used. */
@Component({
  selector: 'kv-field-errors',
  template: `
    @if (control && (control.dirty || control.touched)) {
      @for (characteristic of configuration; track characteristic.key) {
        @if (control.hasError(characteristic.key)) {
          <span class="kv-field-error">
            @if (characteristic.error?.icon?.show) {
              <img [src]="characteristic.error?.icon?.url" alt="" />
            }
            {{ characteristic.error?.message }}
          </span>
        }
      }
    }
  `,
  styles: `
    img {
      width: 16px;
      height: 16px;
      margin-inline-end: var(--kv-space-1);
      vertical-align: text-bottom;
    }
  `,
  host: { 'aria-live': 'polite' },
})
export class FieldErrorsComponent {
  @Input() control?: AbstractControl | null;
  @Input() configuration?: Characteristic[];
}
