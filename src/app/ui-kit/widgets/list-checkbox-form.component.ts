/*
 * Asks a yes/no question through a nested radio widget and, after yes, shows rows to tick. A
 * single array is reported: [''] for no, otherwise the ticked values. Taps reach report through
 * radioIsSelect or onClickCheckbox, while writeValue turns an array back into the answer and the
 * list's visibility.
 */
import { Component, EventEmitter, Input, Output, forwardRef } from '@angular/core';

import { ChoiceOption } from './choice-option';
import { FormWidget, provideFormWidget } from './form-widget';
import { RadiosFormComponent } from './radios-form.component';
import { TickRowsComponent, toggled } from './tick-rows.component';

/** "Si" reveals a list to tick; "No" is reported as a list holding one empty text. */
@Component({
  selector: 'kv-list-checkbox-form',
  imports: [RadiosFormComponent, TickRowsComponent],
  template: `
    <kv-radios-form
      [label]="label"
      [options]="answers"
      [value]="answer"
      [inputShow]="false"
      [disabled]="controlDisabled"
      (kvChange)="radioIsSelect($event)"
    />
    @if (showList) {
      <kv-tick-rows
        role="group"
        [attr.aria-label]="label"
        [items]="options"
        [ticked]="value"
        [disabled]="controlDisabled"
        (tapped)="onClickCheckbox($event)"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--kv-space-3);
      width: 100%;
    }
  `,
  host: { '[attr.id]': 'id || null' },
  providers: provideFormWidget(forwardRef(() => ListCheckboxFormComponent)),
})
export class ListCheckboxFormComponent extends FormWidget {
  @Input() id?: string = '';
  @Input() label?: string = '';
  @Input() options?: ChoiceOption[] | null;
  @Input() value: unknown[] = [];

  @Output() readonly kvChange = new EventEmitter<unknown[]>();

  showList = false;

  /**
   * Starts as '', which the radio widget counts as empty; false is a real value there, so "No" can
   * be shown as chosen.
   */
  protected answer: unknown = '';
  protected readonly answers: ChoiceOption[] = [
    { name: 'Si', value: true },
    { name: 'No', value: false },
  ];

  override writeValue(value: unknown): void {
    // Clearing first means that null, [] or a value that isn't an array leaves no former ticks
    // behind.
    this.clear();
    if (!Array.isArray(value) || !value.length) return;
    this.value = value;
    // The first entry alone decides: [''] hides the list and answers false, ['a', 'b'] shows it
    // and answers true.
    this.showList = value[0] !== '';
    this.answer = this.showList;
  }

  clear(): void {
    this.value = [];
    this.answer = '';
    this.showList = false;
  }

  radioIsSelect(answer: unknown): void {
    this.answer = answer;
    this.showList = answer === true;
    // From "No" to "Si" the value is still [''], length 1, so [] is reported; a first "Si" finds
    // [] and reports nothing.
    if (!this.showList) {
      this.report(['']);
    } else if (this.value.length) {
      // The form must not keep an earlier answer that the screen no longer shows.
      this.report([]);
    }
  }

  onClickCheckbox(item: ChoiceOption): void {
    this.report(toggled(this.value, item.value));
  }

  private report(value: unknown[]): void {
    this.value = value;
    this.kvChange.emit(value);
  }
}
