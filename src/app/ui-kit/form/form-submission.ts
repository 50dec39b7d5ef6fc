import { PreloadedCustomer } from '@core/documents/preloaded-customer';
import { formatDate } from '@core/format/dates';
import { findOption } from '@kit/widgets/choice-option';
import { isEmpty } from '@kit/widgets/form-widget';

import { FormField, toFieldValue } from './form-field';

export interface FormSubmitEvent {
  /** The values by their backend property, else by the field's id. */
  dataForm: Record<string, unknown>;
  /** The live fields. */
  fields: FormField[];
  /** Whether the retailer typed or changed what a document could have told. */
  manualInputOCR: boolean;
  /** Where the screen puts the values: the key of one, and the name of its place. */
  outputObject: { key: string; value: string }[];
  /** The values at their configured paths. */
  object: Record<string, unknown>;
}

type Container = Record<string, unknown>;

/** Unset for a field that isn't part of the form at the moment. */
type ValueOf = (field: FormField) => unknown;

export const submissionKey = (field: FormField): string => field.backend_property || field.id;

/** What was left empty, as the body doesn't name it: a former answer has to go. Photos are never named there. */
export const emptiedKeys = ({ dataForm, fields }: Pick<FormSubmitEvent, 'dataForm' | 'fields'>): Set<string> =>
  new Set(
    fields
      .filter(({ type }) => type !== 'file')
      .map(submissionKey)
      .filter((key) => !(key in dataForm)),
  );

/** The fields' values, and the places where they belong; those with a path are also written into `structure`. */
export function buildBody(
  fields: readonly FormField[],
  valueOf: ValueOf,
  structure: Container,
): Pick<FormSubmitEvent, 'dataForm' | 'outputObject'> {
  const dataForm: Container = {};
  const outputObject: FormSubmitEvent['outputObject'] = [];
  for (const field of fields) {
    const key = submissionKey(field);
    const value = valueOf(field);
    if (field.type === 'select') {
      dataForm[key] = isEmpty(value) ? '' : value;
      if (field.backend_property_name) {
        dataForm[field.backend_property_name] = isEmpty(value)
          ? undefined
          : findOption(field.optionsSelect, value)?.name;
      }
    } else if (value && field.type !== 'file') {
      // A photo has gone its own way when it was taken.
      dataForm[key] = field.type === 'date' ? formatDate(String(value), field.format_backend) : value;
    }
    if (field.atributeOutput) outputObject.push({ key, value: field.atributeOutput });
    if (field.backendStructure) setNestedPropertyValue(structure, field.backendStructure, dataForm[key]);
  }
  return { dataForm, outputObject };
}

/** Writes at a path such as "customer.contacts[0].email" and makes what is missing on the way. */
export function setNestedPropertyValue(record: Container, path: string, value: unknown): void {
  const pieces = path.split(/[.[\]]/).filter(Boolean);
  const last = pieces.pop();
  // A configured path must not reach what all objects share.
  if (!last || [...pieces, last].includes('__proto__')) return;
  const container = pieces.reduce((current, piece, index) => {
    const next = Object.hasOwn(current, piece) ? current[piece] : undefined;
    if (next && typeof next === 'object') return next as Container;
    const created = /\d/.test(pieces[index + 1] ?? last) ? [] : {};
    current[piece] = created;
    return created as Container;
  }, record);
  container[last] = value;
}

/** Whether any value differs from what the customer's document gave; without a document, everything was typed. */
export function wasTypedByHand(
  fields: readonly FormField[],
  customer: PreloadedCustomer | undefined,
  valueOf: ValueOf,
): boolean {
  if (!customer?.data?.length) return true;
  return customer.data.some(({ key, value }) => {
    const field = fields.find(({ id }) => id === key);
    if (!field) return false;
    const current = valueOf(field);
    return current !== value && current !== toFieldValue(field, value);
  });
}
