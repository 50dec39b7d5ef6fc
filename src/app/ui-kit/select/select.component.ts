/*
 * A dropdown that works both as a form control and through plain inputs and outputs. A value from
 * either side, `ngOnChanges` or `writeValue`, is turned into one of the options by `find`; a
 * choice by click or key goes through `choose`, which tells the form first and then the screen.
 */
import { Component, EventEmitter, Input, OnChanges, Output, forwardRef } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';

import { IconComponent } from '@kit/icon/icon.component';
import { OptionsListComponent } from '@kit/widgets/options-list.component';

export interface SelectOption {
  name: string;
  value: unknown;
  icon?: string;
  [member: string]: unknown;
}

/**
 * Raised before use, so the first select's list gets the id `kv-select-1` and no two selects share
 * one.
 */
let instances = 0;

/** A dropdown of any values; records from elsewhere match by their content. */
@Component({
  selector: 'kv-select',
  imports: [IconComponent, OptionsListComponent],
  templateUrl: './select.component.html',
  styleUrl: '../widgets/field.scss',
  host: { '[class.open]': 'open' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => SelectComponent), multi: true }],
})
export class SelectComponent implements ControlValueAccessor, OnChanges {
  @Input() value?: unknown;
  @Input() options: SelectOption[] = [];
  @Input() arrowIcon = 'assets/icons/short-arrow-down.svg';
  @Output() readonly kvChange = new EventEmitter<unknown>();

  protected selected?: SelectOption;
  protected open = false;
  /**
   * Index of the option the keys have reached; -1 for none.
   */
  protected active = -1;
  protected readonly listId = `kv-select-${++instances}`;
  private tellForm: (value: unknown) => void = () => undefined;

  /**
   * Runs on a change of the options too, so a value that came before its options finds its entry
   * once they arrive.
   */
  ngOnChanges(): void {
    this.selected = this.find(this.value);
  }

  writeValue(value: unknown): void {
    this.value = value;
    this.selected = this.find(value);
  }

  registerOnChange(tellForm: (value: unknown) => void): void {
    this.tellForm = tellForm;
  }

  registerOnTouched(): void {
    // Nobody asks whether this control was touched.
  }

  protected toggle(): void {
    this.open = !this.open;
    this.active = this.selected ? this.options.indexOf(this.selected) : -1;
  }

  protected choose(option: { value?: unknown }): void {
    this.open = false;
    // The list has closed by now; choosing the same entry again tells nobody.
    if (option === this.selected) return;
    this.value = option.value;
    this.selected = option as SelectOption;
    this.tellForm(option.value);
    this.kvChange.emit(option.value);
  }

  /**
   * From -1, ArrowDown and ArrowUp both lead to 0; at either end of a filled list the position
   * stays. Tab closes the list but keeps its default action, so the focus still moves on.
   */
  protected onKey(event: KeyboardEvent): void {
    if (!this.open) return;
    if (event.key === 'Escape' || event.key === 'Tab') this.open = false;
    else if (event.key === 'ArrowDown') this.active = Math.min(this.active + 1, this.options.length - 1);
    else if (event.key === 'ArrowUp') this.active = Math.max(this.active - 1, 0);
    else if (event.key === 'Enter' && this.options[this.active]) this.choose(this.options[this.active]);
    else return;
    if (event.key !== 'Tab') event.preventDefault();
  }

  /** Two entries may have the same value: then the one that was chosen stays so. */
  private find(value: unknown): SelectOption | undefined {
    const chosen = this.selected;
    if (chosen && chosen.value === value && this.options?.includes(chosen)) return chosen;
    const same = this.options?.find((option) => option.value === value);
    if (same) return same;
    // Last resort, for equal records that are different objects. The text depends on member order:
    // `{a:1,b:2}` doesn't match `{b:2,a:1}`.
    const sought = JSON.stringify(value);
    return this.options?.find((option) => JSON.stringify(option.value) === sought);
  }
}
