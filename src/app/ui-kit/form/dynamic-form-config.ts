import { ConfigAction, ConfiguredIcon, FormObject } from '@core/config/configuration-document';
import { ChoiceOption } from '@kit/widgets/choice-option';

/** What a screen hands to the form, taken from its configuration document. */
export interface DynamicFormConfig {
  /** One for each field, in the order of display. */
  formObjects?: FormObject[];
  /** The options of each field, by the name of its form object. */
  dataObjects?: Record<string, ChoiceOption[] | undefined>;
  /** Named texts of the card: `titleCard`, `subtitleCard`, `aditionInfo`, `line`, `resendPin` and others. */
  forms?: Record<string, FormObject | undefined>;
  /** `confirm` submits, `pinCode` asks for another code. */
  actions?: Record<string, ConfigAction | undefined>;
  formatting?: { otherStyleCategory?: string; [other: string]: unknown };
}

export interface DisplayState {
  icon?: ConfiguredIcon;
  message?: string;
}

/** A characteristic of a field: a setting, and for validators and icons what the retailer sees. */
export interface Characteristic {
  key: string;
  value?: unknown;
  error?: DisplayState;
  disabled?: DisplayState;
  active?: DisplayState;
}

/** Of a form object or of an option. */
export function findCharacteristic(object: object | undefined, key: string): Characteristic | undefined {
  const { characteristics } = (object ?? {}) as { characteristics?: Characteristic[] };
  return characteristics?.find((entry) => entry.key === key);
}

/** How a field shows its dates and how it gives them. A typed one is given as it's typed, unless the document says how. */
export function dateFormatsOf(formObject: FormObject): { input_format: string; format_backend: string } {
  const given = (key: string) => String(findCharacteristic(formObject, key)?.value || '');
  const typed = given('mask') === 'datetime' ? given('input_format') : '';
  const format_backend = given('format_backend') || typed || 'yyyy-mm-dd';
  return { input_format: given('input_format') || format_backend, format_backend };
}
