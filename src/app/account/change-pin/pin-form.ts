/*
 * Turns the PIN fields of a configuration document into Angular controls with validators, and the
 * resulting errors back into the document's messages. A form object becomes a PinField, a list of
 * those becomes the form group, and `errorsOf` picks the rules that a control has broken. The
 * rule's key holds this together: it names the characteristic, the validator and Angular's error
 * alike.
 */
import { AbstractControl, FormControl, FormGroup, ValidationErrors, ValidatorFn, Validators } from '@angular/forms';

import { ConfiguredIcon, FormObject, KeyValue } from '@core/config/configuration-document';

/** A validation characteristic also says what is shown when it is not met. */
type Rule = KeyValue & { error?: { message?: string; icon?: ConfiguredIcon } };

export interface PinField {
  control: string;
  label?: string;
  id?: string;
  placeholder?: string;
  type: string;
  inputmode?: string;
  rules: Rule[];
}

/**
 * Text that isn't a number, and zero, become 1: "6" gives 6, "abc" gives NaN and so 1.
 */
const lengthOf = (value: string) => Number(value) || 1;
// The value of a characteristic may also be the flag itself.
const isOn = ({ value }: { value: unknown }) => value !== '' && value !== false;

const validators: Record<string, (value: string) => ValidatorFn> = {
  required: () => Validators.required,
  minlength: (value) => Validators.minLength(lengthOf(value)),
  maxlength: (value) => Validators.maxLength(lengthOf(value)),
};

/**
 * The order matters: `errorsOf` goes through it to choose the one error that the confirmation
 * shows.
 */
const ruleKeys = ['required', 'minlength', 'maxlength', 'error_compare'];
/**
 * These can be present and yet turned off by their value. The length rules apply as soon as they
 * are present.
 */
const switches = ['required', 'error_compare'];

export function createPinField(control: string, object: FormObject | undefined): PinField | undefined {
  if (!object?.show) return undefined;
  const find = (key: string) => object.characteristics?.find((entry) => entry.key === key) as Rule | undefined;
  return {
    control,
    label: object.show_label ? object.label : undefined,
    id: find('id')?.value,
    placeholder: find('placeholder')?.value,
    type: find('type')?.value ?? 'password',
    inputmode: find('inputmode')?.value,
    rules: ruleKeys.flatMap((key) => {
      const rule = find(key);
      return rule && (!switches.includes(key) || isOn(rule)) ? [rule] : [];
    }),
  };
}

/** The confirmation must repeat the new PIN, whichever of the two changed last. */
function repeatsNewPin(control: AbstractControl): ValidationErrors | null {
  const newPin = control.parent?.get('new_pin');
  // Without a parent or a `new_pin` control there is nothing to compare with, and the value
  // passes.
  return newPin && newPin.value !== control.value ? { error_compare: true } : null;
}

export function createPinForm(fields: PinField[]): FormGroup<Record<string, FormControl<string>>> {
  const form = new FormGroup<Record<string, FormControl<string>>>({});
  for (const { control, rules } of fields) {
    // `error_compare` has no entry among the validators and yields nothing here; the comparison is
    // added by the control's name below.
    const rulesOf = rules.flatMap(({ key, value }) => validators[key]?.(value) ?? []);
    if (control === 'confirm_new_pin') rulesOf.push(repeatsNewPin);
    form.addControl(control, new FormControl('', { nonNullable: true, validators: rulesOf }));
  }
  const confirmation = form.get('confirm_new_pin');
  // Angular validates a control when its own value changes, so without this an edit of the new PIN
  // would leave the confirmation with an outdated verdict.
  form.get('new_pin')?.valueChanges.subscribe(() => confirmation?.updateValueAndValidity());
  return form;
}

/** What is wrong with a field, in the document's words. The confirmation names one thing at a time. */
export function errorsOf({ control, rules }: PinField, errors: ValidationErrors | null): Rule[] {
  const broken = rules.filter(({ key }) => errors?.[key]);
  if (control !== 'confirm_new_pin') return broken;
  // An empty confirmation beside a new PIN of "1234" breaks both `required` and `error_compare`;
  // `required` comes first in the list, so only its message is shown.
  const first = ruleKeys.find((key) => errors?.[key]);
  return broken.filter(({ key }) => key === first);
}
