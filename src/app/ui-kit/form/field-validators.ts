import { AbstractControl, ValidationErrors, ValidatorFn, Validators } from '@angular/forms';

import { FormObject } from '@core/config/configuration-document';
import { datePattern, movedToday, readDate } from '@core/format/dates';
import { isEmpty } from '@kit/widgets/form-widget';

import { Characteristic, dateFormatsOf, findCharacteristic } from './dynamic-form-config';

/** An error that was found outside the form, such as an address that the backend refused. */
export interface PendingError {
  name: string;
  value: boolean;
}

interface Context {
  /** "yyyy-mm-dd": how the field's dates are written. */
  dateFormat: string;
  pendingError: () => PendingError | undefined;
}

export type ValidatorKey =
  | 'maxlength'
  | 'minlength'
  | 'required'
  | 'pattern'
  | 'email'
  | 'min_date'
  | 'max_date'
  | 'error_validation'
  | 'error_max_number'
  | 'error_min_number'
  | 'error_match_value';

/** A day that no calendar has. The documents have no words for it. */
const impossibleDate = { key: 'impossible_date', error: { message: 'Esa fecha no existe. Revisa el día y el mes.' } };

type ValidatorFactory = (value: unknown, context: Context) => ValidatorFn | undefined;

/** By the characteristic that switches each on, which is also its error's key. In the order of the error lines. */
const factories: Record<ValidatorKey, ValidatorFactory> = {
  maxlength: (length) => Validators.maxLength(lengthOf(length)),
  minlength: (length) => Validators.minLength(lengthOf(length)),
  required: (value) => (value ? Validators.required : undefined),
  pattern: (value) => (value ? matchesPattern(String(value)) : undefined),
  email: (value) => (value ? Validators.email : undefined),
  min_date: (distance, { dateFormat }) => {
    if (!distance) return undefined;
    return failsWhen('min_date', (value) => {
      return readDate(String(value), dateFormat) < bound(distance, 'past', dateFormat);
    });
  },
  max_date: (distance, { dateFormat }) => {
    if (!distance) return undefined;
    return failsWhen('max_date', (value) => {
      return readDate(String(value), dateFormat) > bound(distance, 'future', dateFormat);
    });
  },
  error_validation: (value, { pendingError }) => (value ? failsOnce(pendingError) : undefined),
  error_max_number: (limit) =>
    limit ? failsWhen('error_max_number', (value) => !(Number(limit) >= Number(value))) : undefined,
  error_min_number: (limit) =>
    limit ? failsWhen('error_min_number', (value) => !(Number(value) >= Number(limit))) : undefined,
  error_match_value: (name) => (name ? differsFrom(String(name)) : undefined),
};

/** A field's validators, and the characteristics that gave them, which hold the messages. */
export function createValidators(
  formObject: FormObject,
  pendingError: () => PendingError | undefined = () => undefined,
  keys = Object.keys(factories) as ValidatorKey[],
): [ValidatorFn[], Characteristic[]] {
  const dateFormat = dateFormatsOf(formObject).format_backend;
  const validators: ValidatorFn[] = [];
  const characteristics: Characteristic[] = [];
  for (const key of keys) {
    const characteristic = findCharacteristic(formObject, key);
    const validator = characteristic && factories[key](characteristic.value, { dateFormat, pendingError });
    if (!validator) continue;
    validators.push(validator);
    characteristics.push(characteristic);
  }
  const isDate = characteristics.some(({ key }) => key === 'min_date' || key === 'max_date');
  if (isDate || findCharacteristic(formObject, 'mask')?.value === 'datetime') {
    validators.push(failsWhen(impossibleDate.key, (value) => !readDate(String(value), dateFormat).isValid()));
    characteristics.push(impossibleDate);
  }
  return [validators, characteristics];
}

function lengthOf(value: unknown): number {
  return Number(value) || 1;
}

function failsWhen(key: string, fails: (value: unknown) => boolean): ValidatorFn {
  return ({ value }) => (!isEmpty(value) && fails(value) ? { [key]: true } : null);
}

/** The pattern as it stands, found anywhere in the text. One that can't be read checks nothing. */
function matchesPattern(pattern: string): ValidatorFn | undefined {
  try {
    return Validators.pattern(new RegExp(pattern));
  } catch {
    return undefined;
  }
}

/** Written and read back in the field's own format, so that only what it holds is compared. */
function bound(distance: unknown, direction: 'past' | 'future', dateFormat: string) {
  return readDate(movedToday(String(distance), direction).format(datePattern(dateFormat)), dateFormat);
}

function failsOnce(pendingError: Context['pendingError']): ValidatorFn {
  return ({ value }) => {
    const pending = pendingError();
    if (!value || !pending?.value) return null;
    pending.value = false;
    return { error_validation: true };
  };
}

const comparable = (value: unknown): string =>
  String(value)
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLocaleLowerCase();

const rechecked = new WeakSet<AbstractControl>();

function differsFrom(name: string): ValidatorFn {
  return (control): ValidationErrors | null => {
    const other = (control.parent?.controls as Record<string, AbstractControl> | undefined)?.[name];
    if (isEmpty(control.value) || !other) return null;
    if (comparable(other.value) === comparable(control.value)) return { error_match_value: true };
    // The two fields name each other: the one that is checked again doesn't check back.
    if (other.invalid && !rechecked.has(control)) {
      rechecked.add(other);
      other.updateValueAndValidity();
      rechecked.delete(other);
    }
    return null;
  };
}
