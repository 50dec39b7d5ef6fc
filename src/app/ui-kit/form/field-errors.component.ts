/*
 * Writes a line for each configured error that the control has at present, and only after the user
 * has changed or left the field. The configuration decides the order of the lines, and an error
 * without an entry there shows nothing.
 */
import { Component, Input } from '@angular/core';
import { AbstractControl } from '@angular/forms';
import { IconComponent } from '@kit/icon/icon.component';

import { Characteristic } from './dynamic-form-config';

/** The configured message of each error that a field has, once it was used. */
@Component({
  selector: 'kv-field-errors',
  imports: [IconComponent],
  template: `
    @if (control && (control.dirty || control.touched)) {
      @for (characteristic of configuration; track characteristic.key) {
        @if (control.hasError(characteristic.key)) {
          <span class="kv-field-error">
            @if (characteristic.error?.icon?.show) {
              <kv-icon [src]="characteristic.error?.icon?.url" />
            }
            {{ characteristic.error?.message }}
          </span>
        }
      }
    }
  `,
  styles: `
    kv-icon {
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
