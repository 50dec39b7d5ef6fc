import { FormField } from '@kit/form/form-field';
import { isEmpty } from '@kit/widgets/form-widget';

/**
 * Writes what is known into the fields, by their ids. With `lock` the retailer can't change it any more; a value that
 * the field doesn't take stays open, or nobody could correct it.
 */
export function prefill(fields: readonly FormField[], known: Record<string, unknown>, lock = false): void {
  for (const field of fields) {
    const value = Object.hasOwn(known, field.id) ? known[field.id] : undefined;
    if (isEmpty(value)) continue;
    const { control } = field;
    control.setValue(value);
    control.markAsTouched();
    field.statusInput = 'touched';
    if (lock && field.visible && control.valid && !isEmpty(control.value)) control.disable();
  }
}
