import { FormObject } from '@core/config/configuration-document';
import { ReadValue, answeredOf } from '@core/documents/preloaded-customer';
import { ISO_DATE, dateIn, datePattern, formatDate } from '@core/format/dates';
import { CustomerRecord } from '@journey/activation-order';
import { DateFormats } from '@journey/journey-record';
import { dateFormatsOf, findCharacteristic } from '@kit/form/dynamic-form-config';
import { FormField } from '@kit/form/form-field';
import { FormSubmitEvent, submissionKey } from '@kit/form/form-submission';
import { ChoiceOption, withoutAccents } from '@kit/widgets/choice-option';
import { isEmpty } from '@kit/widgets/form-widget';
import { findSecondNames, namePairs } from './customer-names';

const characteristic = (object: FormObject, key: string) => findCharacteristic(object, key)?.value;

const isFieldOf = (object: FormObject, name: string) =>
  ['name', 'backend_property'].some((key) => characteristic(object, key) === name);

/** Every field of the customer by its own name, whatever record it lies in. */
export function searchAtributes(
  customer: object,
  formObjects: readonly FormObject[],
  written: DateFormats = {},
): ReadValue[] {
  return Object.entries(customer).flatMap(([key, value]) =>
    value && typeof value === 'object'
      ? [...searchAtributes(value, formObjects), { key, value: '' }]
      : [{ key, value: asTyped(key, value, formObjects, written[key]) }],
  );
}

/** A date as its field shows it. The step that wrote it may have had another format than this field. */
function asTyped(key: string, value: unknown, formObjects: readonly FormObject[], written?: string): unknown {
  const field = formObjects.find((object) => isFieldOf(object, key) && characteristic(object, 'mask') === 'datetime');
  if (!field || !value) return value;
  const { input_format, format_backend } = dateFormatsOf(field);
  const text = String(value);
  // Of an ISO date only the day as it is written: a time of another zone would move it.
  const date = dateIn(text, written, format_backend) ?? dateIn(text.slice(0, ISO_DATE.length), ISO_DATE);
  return date ? formatDate(date, input_format) : value;
}

/** The member of the customer that a field's configured path leads to, if any. */
export const memberAtPath = ({ backendStructure = '' }: FormField) => /^customer\.(\w+)$/.exec(backendStructure)?.[1];

/** The formats of the dates that these fields write into the customer. */
export function writtenFormats(
  fields: readonly FormField[],
  memberOf: (field: FormField) => string | undefined,
): DateFormats {
  const formats: DateFormats = {};
  for (const field of fields) {
    const member = memberOf(field);
    const pattern = datePattern(field.format_backend);
    // ISO is read anyway, and is what fields have that are no dates. Without day or century, one would be made up.
    if (!member || pattern === ISO_DATE || !pattern.includes('D') || !pattern.includes('YYYY')) continue;
    // Of fields that stand for one another, the one that is shown gives the value.
    if (field.visible || !formats[member]) formats[member] = field.format_backend;
  }
  return formats;
}

export interface CombinedNames {
  data: ReadValue[];
  /** The names, such as "first_name", whose field holds the second one too. */
  joined: string[];
}

/** Both names stand in one field, unless the second has its own. What the order doesn't know is taken from the customer's document. */
export function combineNames(
  entries: readonly ReadValue[],
  read: readonly ReadValue[],
  formObjects: readonly FormObject[] = [],
): CombinedNames {
  const joined: string[] = [];
  const hasField = (name: string) => formObjects.some((object) => isFieldOf(object, name));
  const absent = namePairs.filter(({ name }) => !entries.some(({ key }) => key === name));
  const all = [...entries, ...absent.map(({ name }) => ({ key: name as string, value: '' as unknown }))];
  const data = all.map(({ key, value }) => {
    const pair = namePairs.find(({ name }) => name === key);
    const second = pair && entries.find((entry) => entry.key === pair.second)?.value;
    if (pair && value && second && !hasField(pair.second)) {
      joined.push(key);
      return { key, value: `${value} ${second}` };
    }
    const names = pair && read.find((entry) => entry.key === pair.other || entry.key === pair.second)?.value;
    return { key, value: value || names || read.find((entry) => entry.key === key)?.value || value };
  });
  return { data, joined };
}

/**
 * The customer as the backend's check knows them. What it doesn't say stays as it was typed, and all of it does when
 * the check speaks of another document.
 */
export function checkedCustomer(typed: CustomerRecord, answered: readonly ReadValue[]): CustomerRecord {
  const said = answeredOf(answered, typed.identification).map(({ key, value }) => [key, value]);
  const known = findSecondNames(Object.fromEntries(said) as CustomerRecord);
  const customer = findSecondNames(typed);
  for (const { name, second } of namePairs) {
    // A second name belongs to its first one.
    if (known[name] || !customer[second]) customer[second] = '';
  }
  for (const [key, value] of Object.entries(known)) {
    // A member without a value is kept too: later steps fill in only what the customer has.
    if (!isEmpty(value) || !Object.hasOwn(customer, key)) customer[key] = value;
  }
  return customer;
}

const comparable = (value: unknown): string => withoutAccents(String(value)).toLowerCase();

/** The code of the place that was chosen or typed. */
function codeOf(name: string, { dataForm, fields }: Pick<FormSubmitEvent, 'dataForm' | 'fields'>): unknown {
  const given = dataForm[name];
  const options: ChoiceOption[] = fields.find((field) => field.name === name)?.optionsSelect ?? [];
  const chosen = isEmpty(given)
    ? undefined
    : options.findLast(({ value }) => !isEmpty(value) && comparable(value) === comparable(given));
  return chosen?.['id'] || '';
}

/** The customer with what the form changed; entries that the customer doesn't have yet stay out. */
export function buildCustomer(
  known: CustomerRecord,
  form: Pick<FormSubmitEvent, 'dataForm' | 'fields'>,
  country: string,
  joined: readonly string[] = [],
): CustomerRecord {
  const { dataForm, fields } = form;
  const fieldOf = (key: string) => fields.find((field) => submissionKey(field) === key);
  const customer: CustomerRecord = { ...known };
  for (const key of Object.keys(known)) {
    if (Object.hasOwn(dataForm, key)) customer[key] = dataForm[key];
    else if (wasEmptied(fieldOf(key))) customer[key] = '';
  }
  for (const { name, second } of namePairs) {
    // The field held both names, and the second one was deleted in it.
    const isSingle = !String(customer[name] ?? '')
      .trim()
      .includes(' ');
    if (joined.includes(name) && !fieldOf(second) && isSingle) customer[second] = '';
  }
  const place = (name: string) => (dataForm[name] || known.address?.[name]) as string | undefined;
  const isMoved = (name: string) =>
    !!known.address?.[name] && comparable(place(name)) !== comparable(known.address[name]);
  /** A neighbourhood of the former town is none of the new one. */
  const placeIn = (name: string, ...above: string[]) =>
    above.some(isMoved) ? ((dataForm[name] || '') as string) : place(name);
  const address = {
    country,
    zipcode: place('zipcode'),
    state: place('state'),
    state_code: codeOf('state', form),
    city: placeIn('city', 'state'),
    city_code: codeOf('city', form),
    street: place('street'),
    neighborhood: placeIn('neighborhood', 'state', 'city'),
    neighborhood_code: codeOf('neighborhood', form),
    countyId: '',
    address_remarks: dataForm['address_remarks'] || '',
  };
  return findSecondNames({ ...customer, address }, (second) => !!fieldOf(second)?.visible);
}

/** Text fields without a text are missing in the form's values, also when the retailer has deleted it. */
const wasEmptied = (field: FormField | undefined): boolean =>
  !!field?.visible && field.control.dirty && isEmpty(field.control.value);
