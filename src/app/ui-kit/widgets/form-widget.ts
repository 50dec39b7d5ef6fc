import { Directive, Provider, Type } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';

/** A widget that stands for the control of a form field. */
@Directive()
export abstract class FormWidget implements ControlValueAccessor {
  protected controlDisabled = false;
  protected tellChange: (value: unknown) => void = () => undefined;
  protected tellTouched: () => void = () => undefined;

  /** Empties the widget without reporting. An empty write doesn't do that: it must not undo a default option. */
  abstract clear(): void;

  writeValue(_value: unknown): void {
    // Most widgets show only what was chosen in them.
  }

  registerOnChange(tellChange: (value: unknown) => void): void {
    this.tellChange = tellChange;
  }

  registerOnTouched(tellTouched: () => void): void {
    this.tellTouched = tellTouched;
  }

  setDisabledState(disabled: boolean): void {
    this.controlDisabled = disabled;
  }
}

/** Lets a form bind its control to the widget and find all its widgets by `FormWidget`. */
export function provideFormWidget(widget: Type<FormWidget>): Provider[] {
  return [
    { provide: NG_VALUE_ACCESSOR, useExisting: widget, multi: true },
    { provide: FormWidget, useExisting: widget },
  ];
}

export const isEmpty = (value: unknown): boolean => value === undefined || value === null || value === '';
