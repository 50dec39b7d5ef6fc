import { Component, EventEmitter, Input, Output, forwardRef } from '@angular/core';

import { ChoiceOption } from './choice-option';
import { FormWidget, provideFormWidget } from './form-widget';
import { TickRowsComponent, toggled } from './tick-rows.component';

@Component({
  selector: 'kv-checkbox-form',
  imports: [TickRowsComponent],
  template: `
    <fieldset>
      @if (formObject?.show_label) {
        <legend>{{ formObject?.label }}</legend>
      }
      <kv-tick-rows [items]="items" [ticked]="ticked" [disabled]="controlDisabled" (tapped)="onClickCheckbox($event)" />
    </fieldset>
  `,
  styleUrl: './choices.scss',
  host: { '[attr.id]': 'id || null' },
  providers: provideFormWidget(forwardRef(() => CheckboxFormComponent)),
})
export class CheckboxFormComponent extends FormWidget {
  @Input() id?: string;
  @Input() items?: ChoiceOption[] | null;
  @Input() formObject?: { label?: string; show_label?: boolean };

  @Output() readonly kvChange = new EventEmitter<unknown[]>();

  ticked: unknown[] = [];

  override writeValue(value: unknown): void {
    this.ticked = Array.isArray(value) ? value : [];
  }

  clear(): void {
    this.ticked = [];
  }

  onClickCheckbox(item: ChoiceOption): void {
    this.ticked = toggled(this.ticked, item.value);
    this.kvChange.emit(this.ticked);
  }
}
