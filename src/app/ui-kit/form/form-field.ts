/*
 * Turns one configured form object into the live field that the form, its widgets and the
 * submission share, and brings values from outside into the shape that such a field gives.
 * createField reads the characteristics, builds the control with its validators, then adds the
 * mask and the options, which both read from the half-built field. Afterwards the record is
 * mutable state: the form swaps its control, options, visibility and followed choice in place.
 * toFieldValue relies on the options and mask held at that moment, so a choice converted before
 * its options arrive comes out empty.
 */
import { FormControl, ValidatorFn } from '@angular/forms';

import { FormObject } from '@core/config/configuration-document';
import { ISO_DATE, convertDate } from '@core/format/dates';
import { MaskOptions, fitMask } from '@core/format/masks';
import { ChoiceOption, findOption } from '@kit/widgets/choice-option';
import { isEmpty } from '@kit/widgets/form-widget';

import {
  Characteristic,
  DisplayState,
  DynamicFormConfig,
  dateFormatsOf,
  findCharacteristic,
} from './dynamic-form-config';
import { PendingError, createValidators } from './field-validators';

/**
 * A wrapper, so that the state on show can be swapped while the field keeps the same object.
 */
export interface CurrentDisplay {
  current: DisplayState;
}

/** One field of a running form. Screens may set `value`, `disabled` and `statusInput`, and act on `control`. */
export interface FormField {
  /**
   * Not unique: variants that replace one another carry the same id, so the form looks fields up
   * by it with a filter.
   */
  id: string;
  /**
   * The key of the control in the form's record; fields of one name end up with one control.
   */
  name: string;
  /** What renders the field. */
  type: string;
  label?: string;
  show_label?: boolean;
  visible: boolean;
  icon?: string;
  category?: string;
  /** Fields that stand for one another share theirs. */
  control: FormControl<unknown>;
  /**
   * Kept beside the control because variants share one: the form sets these again when this
   * variant is shown.
   */
  validators: ValidatorFn[];
  errorConfiguration: Characteristic[];
  /** What a widget shows as chosen. */
  value: unknown;
  /** A choice from outside whose option hasn't come yet. */
  awaited?: unknown;
  /** The choice that other fields have followed. */
  followed?: unknown;
  statusInput: 'untouched' | 'touched';
  disabled: boolean;
  optionsSelect?: ChoiceOption[];

  inputmode: string;
  placeholder: string;
  mask?: string;
  alias?: string;
  placeholder_mask: string;
  input_format: string;
  format_backend: string;
  /** The mask, alias and formats as one. */
  maskOptions?: MaskOptions;

  labelInput: string;
  placeholderMonth: string;
  placeholderYear: string;
  minYear?: number;
  maxYear?: number;
  minDate?: string;
  maxDate?: string;
  /**
   * True unless configured; a configured false is kept.
   */
  noHoliday: unknown;

  backend_property?: string;
  backend_property_name?: string;
  backendStructure?: string;
  atributeOutput?: string;
  disabledHasValue?: unknown;
  disabledExist?: unknown;

  children?: string;
  /**
   * The id of the field whose options the screen is asked to load after a choice here. `children`
   * only takes part in emptying what lies below.
   */
  childrenChange?: string;
  levelChildren?: number | string;
  /** Each "field name/value". */
  dependsOn: string[];
  /**
   * When set, the field's control stays out of the form until a parent's value matches an entry of
   * `dependsOn`.
   */
  showDependsOn?: unknown;
  /**
   * The tag that a chosen option must name for this variant to show. An empty text still marks a
   * variant; only undefined means that the field is none.
   */
  replaceFor?: string;

  trackSelect?: string;
  otherLabel?: string;
  typeFile?: string;
  subTypeFile?: string;
  validationTypeFile?: string;
  takePhotoText?: string;
  takePhotoIcon?: string;
  cancelText?: string;
  loadingText?: string;
  captureElement?: string;
  /**
   * A missing, empty or zero setting gives 1; "3" gives 3.
   */
  maxFiles: number;
  style?: string;
  hiddenLettersShow?: string;
  hiddenCharset?: string;
  showInputRadio: unknown;

  helper?: Characteristic;
  iconStart?: Characteristic;
  iconEnd?: Characteristic;
  helperShow?: CurrentDisplay;
  iconStartShow?: CurrentDisplay;
  iconEndShow?: CurrentDisplay;
}

/**
 * The error is passed as a function, so that validators can ask for the form's current one on
 * later runs instead of keeping the one from the build.
 */
export function createField(
  formObject: FormObject,
  dataObjects: DynamicFormConfig['dataObjects'],
  pendingError: () => PendingError | undefined,
): FormField {
  const { label = '', parameters } = formObject;
  // Keeps false, 0 and empty text as they are, for settings where these differ from a missing one.
  const given = <T>(key: string) => findCharacteristic(formObject, key)?.value as T | undefined;
  // Turns every falsy value into undefined, so that a `??` default also covers an empty text or 0.
  const filled = <T = string>(key: string) => given<T>(key) || undefined;
  const text = (key: string) => filled(key) ?? '';
  // Starts with a copy of the disabled look; focus and updateIcons later put the active or error
  // one in its place. Without the characteristic there is no wrapper either.
  const display = (key: string) => {
    const characteristic = findCharacteristic(formObject, key);
    return characteristic && { current: { ...characteristic.disabled } };
  };

  const [validators, errorConfiguration] = createValidators(formObject, pendingError);
  // Options are looked up by the form object's own name, not by the "name" characteristic that
  // becomes the field's name.
  const configured = dataObjects?.[formObject.name ?? ''];
  const disabled = !!given('disabled');
  // A dependent field starts hidden even when the configuration shows it, until followParent finds
  // its condition met.
  const dependent = !!given('show_depends_on');
  const field: FormField = {
    id: text('id'),
    name: text('name'),
    type: text('type'),
    label,
    show_label: formObject.show_label,
    visible: !!formObject.show && !dependent,
    icon: formObject.icon?.url,
    category: parameters?.find(({ key }) => key === 'category')?.value,
    control: new FormControl<unknown>({ value: '', disabled }, validators),
    validators,
    errorConfiguration,
    value: '',
    statusInput: 'untouched',
    disabled,

    inputmode: text('inputmode'),
    placeholder: text('placeholder'),
    mask: filled('mask'),
    alias: filled('alias'),
    placeholder_mask: text('placeholder_mask'),
    ...dateFormatsOf(formObject),

    labelInput: text('labelInput'),
    placeholderMonth: text('placeholderMonth'),
    placeholderYear: text('placeholderYear'),
    minYear: filled('min_year'),
    maxYear: filled('max_year'),
    minDate: filled('min_date'),
    maxDate: filled('max_date'),
    noHoliday: given('no_holiday') ?? true,

    backend_property: filled('backend_property'),
    backend_property_name: filled('backend_property_name'),
    backendStructure: filled('backend_structure'),
    atributeOutput: filled('atribute_output'),
    disabledHasValue: given('disabledHasValue'),
    disabledExist: given('disabled_exist'),

    children: filled('children'),
    childrenChange: filled('children_change'),
    levelChildren: filled('level_children'),
    dependsOn: ((formObject.characteristics ?? []) as Characteristic[])
      .filter(({ key }) => key === 'depends_on')
      .map(({ value }) => String(value ?? '')),
    showDependsOn: filled('show_depends_on'),
    replaceFor: given('replaceFor'),

    trackSelect: filled('track_select'),
    otherLabel: filled('other_label'),
    typeFile: filled('type_file'),
    subTypeFile: filled('sub_type_file'),
    validationTypeFile: filled('validation_type_file'),
    takePhotoText: filled('take_photo_text'),
    takePhotoIcon: filled('take_photo_icon'),
    cancelText: filled('cancel_text'),
    loadingText: filled('loading_text'),
    captureElement: filled('capture_element'),
    maxFiles: Number(filled('max_files') ?? 1),
    style: filled('style'),
    hiddenLettersShow: filled('hidden_letters_show'),
    hiddenCharset: filled('hidden_charset'),
    showInputRadio: given('show_input_radio') ?? true,

    helper: findCharacteristic(formObject, 'helper'),
    iconStart: findCharacteristic(formObject, 'icon_start'),
    iconEnd: findCharacteristic(formObject, 'icon_end'),
    helperShow: display('helper'),
    iconStartShow: display('icon_start'),
    iconEndShow: display('icon_end'),
  };
  // Has to follow the literal, as it reads the mask, alias and date formats from the finished
  // field.
  field.maskOptions = maskOf(field);
  // Overwrites only the keys that optionsOf returns: a select's value and children replace those
  // above, other types keep theirs.
  return Object.assign(field, optionsOf(formObject, configured, field));
}

/** An entry for "nothing chosen" before the options. */
export function withEmptyOption(
  name: string | undefined,
  options: readonly ChoiceOption[] | undefined,
): ChoiceOption[] {
  // Builds a new array, so the given options aren't changed; without options the empty entry
  // stands alone.
  return [{ name, value: '', childrens: [] }, ...(options ?? [])];
}

/** The property that holds each option's own options, which is also the id of the field that they feed. */
export function childrenKey(options: readonly ChoiceOption[] | undefined): string | undefined {
  // Looks at the first option only and takes its last array property: `{ value: 'a',
  // characteristics: [], city: [] }` gives "city". Pass the options without the empty entry, whose
  // own `childrens` array would be found instead.
  return Object.entries(options?.[0] ?? {}).findLast(
    ([key, value]) => Array.isArray(value) && key !== 'characteristics',
  )?.[0];
}

/** The options follow the form object's own type, which may differ from the type of the widget. */
function optionsOf(
  { type }: FormObject,
  configured: ChoiceOption[] | undefined,
  field: FormField,
): Pick<Partial<FormField>, 'optionsSelect' | 'value' | 'children'> {
  switch (type) {
    // The default goes into `value` alone; the control still holds the empty text when the field
    // is created.
    case 'select':
      return {
        optionsSelect: withEmptyOption(field.label, configured),
        value: configured?.find((option) => option['default'] === true)?.value ?? '',
        children: field.children ?? childrenKey(configured),
      };
    case 'specialDate':
      return { optionsSelect: [{ name: field.placeholderMonth, value: '' }, ...(configured ?? [])] };
    case 'radio':
    case 'list-checkbox':
    case 'checkbox':
      return { optionsSelect: configured };
    case 'calendar':
      return { optionsSelect: [...(configured ?? [])] };
    default:
      return { optionsSelect: [] };
  }
}

function maskOf({ mask, alias, placeholder_mask, input_format, format_backend }: FormField): MaskOptions | undefined {
  // An alias wins over a mask, and the date formats are then left out.
  if (alias) return { mask: alias, placeholder: placeholder_mask, groupSeparator: '.' };
  if (!mask) return undefined;
  return { mask, placeholder: placeholder_mask, inputFormat: input_format, outputFormat: format_backend };
}

/** The types whose value comes from a list. */
export const isChoice = ({ type }: FormField): boolean => type === 'select' || type === 'select-input';

/**
 * A value from outside as the field itself would give it: what it can't show whole is empty. A date that the field has
 * given before is read as its own, as 05/03 may be another day in the format that it's typed in.
 */
export function toFieldValue(field: FormField, value: unknown, isOwn = false): unknown {
  // Empty values pass unchanged, so clearing a field never depends on its options or mask.
  if (isEmpty(value)) return value;
  const { maskOptions, optionsSelect, format_backend } = field;
  switch (field.type) {
    case 'select':
    case 'select-input':
      return findOption(optionsSelect, value)?.value ?? '';
    case 'radio': {
      // An option with an empty value stands for free text: with one, an unlisted "abc" is kept;
      // without one it becomes empty.
      const takesText = field.showInputRadio && optionsSelect?.some((option) => isEmpty(option.value));
      return findOption(optionsSelect, value)?.value ?? (takesText ? value : '');
    }
    case 'checkbox':
    case 'list-checkbox': {
      // A single value and a list are treated alike: 'a' and ['a'] both become ['a'].
      const values = [value].flat();
      // "No" is a list that holds one empty text.
      if (field.type === 'list-checkbox' && values.length === 1 && values[0] === '') return values;
      // Unknown entries drop out: ['a', 'x'] with only "a" on offer gives ['a']. The list is a new
      // array, so the form's receive writes it back each time, and its `receiving` flag stops the
      // loop.
      return values.flatMap((one) => findOption(optionsSelect, one)?.value ?? []);
    }
    case 'calendar':
      return convertDate(String(value), format_backend, format_backend);
    // The field holds the ISO day; buildBody formats it for the backend on submission.
    case 'date':
      return convertDate(String(value), format_backend, ISO_DATE);
  }
  if (!maskOptions) return value;
  // A date may come with the midnight that it began at.
  const text = maskOptions.mask === 'datetime' && /T\d\d:/.test(String(value)) ? isoDay(String(value)) : value;
  const fitting = fitMask(text, maskOptions, isOwn) ?? '';
  // Compared as text, so that a number 123 that fits as "123" stays a number and the form needn't
  // write it again.
  return fitting === String(value) ? value : fitting;
}

const isoDay = (text: string): string => convertDate(text, undefined, ISO_DATE);
