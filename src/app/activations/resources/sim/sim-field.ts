import { FormControl, ValidatorFn, Validators } from '@angular/forms';

import { fitMask } from '@core/format/masks';
import { Characteristic } from '@kit/form/dynamic-form-config';
import { SimAttribute, characteristicOf, textOf } from './sim-resource-config';

/** Lengths that can't be read, and 0, count as 1. */
const lengthOf = (value: unknown) => Math.trunc(Number(value)) || 1;

const rules: { key: string; error: string; validator: (value: unknown) => ValidatorFn | undefined }[] = [
  { key: 'maxlength2', error: 'maxlength', validator: (value) => Validators.maxLength(lengthOf(value)) },
  { key: 'minlength2', error: 'minlength', validator: (value) => Validators.minLength(lengthOf(value)) },
  { key: 'required', error: 'required', validator: (value) => (value ? Validators.required : undefined) },
];

/** One of the two codes of a SIM card, as its attribute configures it. */
export class SimField {
  readonly control: FormControl<string>;
  /** The messages of its rules, by the error that each answers. */
  readonly messages: Characteristic[] = [];

  constructor(readonly attribute: SimAttribute) {
    const validators: ValidatorFn[] = [];
    for (const { key, error, validator } of rules) {
      const characteristic = characteristicOf(attribute, key);
      const check = characteristic && validator(characteristic.value);
      if (!check) continue;
      validators.push(check);
      this.messages.push({ ...characteristic, key: error });
    }
    const disabled = !!characteristicOf(attribute, 'disabled')?.value;
    this.control = new FormControl({ value: '', disabled }, { nonNullable: true, validators, updateOn: 'blur' });
  }

  text(key: string): string {
    return textOf(this.attribute, key);
  }

  /** Whether the second field has room for all the digits, by its longest length and by its mask. */
  holds(digits: string): boolean {
    const mask = this.text('mask');
    if (digits.length > (Number(this.text('maxlength2')) || Infinity)) return false;
    return !mask || fitMask(digits, { mask }) === digits;
  }

  /** For a code that was read, not typed. Some cards print one more digit, to check the others, than the field has. */
  fill(text: string): void {
    this.control.setValue(text.slice(0, Number(this.text('maxlength2')) || undefined));
    this.touch();
  }

  touch(): void {
    this.control.updateValueAndValidity();
    this.control.markAsTouched();
  }

  /** A code that is just long enough counts at once: the button wakes while the field still has the focus. */
  typed(text: string): void {
    if (text.length !== Number(this.text('minlength2')) || text === this.control.value) return;
    this.control.setValue(text, { emitModelToViewChange: false });
    this.control.markAsTouched();
  }
}
