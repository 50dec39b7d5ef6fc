import { FormRecord, ValidatorFn } from '@angular/forms';

import { FormObject } from '@core/config/configuration-document';
import { findCharacteristic } from '@kit/form/dynamic-form-config';
import { TextField, createTextField } from '@kit/form/form-only.component';
import { CashinService } from '../orders/cashin.service';

export interface CardForm {
  form: FormRecord;
  /** By the names of their form objects. */
  fields: Record<string, TextField>;
}

/** Every configured field counts, also one that isn't shown. */
export function createCardForm(forms: Record<string, FormObject>, cashinService: CashinService): CardForm {
  /** What only cards have to fulfil, by the characteristic that asks for it. */
  const checks: Record<string, ValidatorFn> = {
    luhn: ({ value }) => (!value || cashinService.luhnCheck(String(value)) ? null : { luhn: true }),
    min_date: (control) => cashinService.expirationDateValidator(control),
  };
  const form = new FormRecord({}, { updateOn: 'blur' });
  const fields: CardForm['fields'] = {};
  for (const [name, formObject] of Object.entries(forms)) {
    if (!findCharacteristic(formObject, 'name')) continue;
    const field = createTextField(formObject);
    for (const [key, check] of Object.entries(checks)) {
      const characteristic = findCharacteristic(formObject, key);
      if (!characteristic?.value) continue;
      field.control.addValidators(check);
      field.errorConfiguration.push(characteristic);
    }
    form.addControl(field.name, field.control);
    fields[name] = field;
  }
  return { form, fields };
}
