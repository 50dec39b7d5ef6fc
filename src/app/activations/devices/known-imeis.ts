/*
 * Works out the options of a form's choice fields by putting the customer's devices first. Each
 * field is judged by its own characteristics, and the result is a new object, so the configuration
 * passed in stays as it was.
 */
import { FormObject, WrappedValue } from '@core/config/configuration-document';
import { formatMask } from '@core/format/masks';
import { findCharacteristic } from '@kit/form/dynamic-form-config';
import { ChoiceOption, FormOptions } from '@kit/widgets/choice-option';
import { CustomerImeiLists } from './imei.service';

const textOf = (object: FormObject, key: string) => String(findCharacteristic(object, key)?.value || '');

/** The options with the customer's own devices before the configured ones, in the fields that are to offer them. */
export function withKnownImeis(
  options: FormOptions | undefined,
  formObjects: readonly FormObject[],
  lists: CustomerImeiLists,
): FormOptions {
  // Any non-empty text in the characteristic counts as asking, even 'false'. Object.hasOwn keeps a
  // field named like an inherited member, such as toString, from finding a function instead of a
  // list. Returning [] leaves the field's configured options alone.
  const offered = formObjects.flatMap((object) => {
    const { name = '' } = object;
    const known = (Object.hasOwn(lists, name) ? lists[name] : undefined)?.filter(({ value }) => value);
    if (!known?.length || !textOf(object, 'map_select_with_dataObjects')) return [];
    const mask = textOf(object, 'mask_value_select') ? textOf(object, 'mask') : '';
    return [[name, [...mapperListSelect(known, mask), ...(options?.[name] ?? [])]]];
  });
  return { ...options, ...Object.fromEntries(offered) };
}

const mapperListSelect = (list: readonly WrappedValue[], mask: string): ChoiceOption[] =>
  list.map(({ value, formattedValue }) => ({ name: formatMask(formattedValue, mask), value, default: false }));
