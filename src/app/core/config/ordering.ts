import { FormObject, KeyValue } from './configuration-document';

/** Optional ones count although they are hidden: a choice in the form may bring them up. */
export function shownObjects(objects: readonly FormObject[]): FormObject[] {
  return objects.filter(({ show, optional }) => show || optional);
}

/** The parameter "order" as a number; absent, empty, zero and text count as 1. */
export function orderOf(item: { parameters?: KeyValue[] }): number {
  return Number(item.parameters?.find(({ key }) => key === 'order')?.value) || 1;
}

/** A sorted copy; items of the same order keep their place. */
export function sortByOrder<T extends { parameters?: KeyValue[] }>(items: readonly T[] | undefined): T[] {
  return [...(items ?? [])].sort((left, right) => orderOf(left) - orderOf(right));
}

/** As `sortByOrder`; those of the same order follow the parameter "category", and one without it keeps its place. */
export function sortByOrderAndCategory<T extends { parameters?: KeyValue[] }>(items: readonly T[] | undefined): T[] {
  const categoryOf = (item: T) => item.parameters?.find(({ key }) => key === 'category')?.value;
  return [...(items ?? [])].sort((left, right) => {
    const [first, second] = [categoryOf(left), categoryOf(right)];
    const byCategory = !first || !second || first === second ? 0 : first < second ? -1 : 1;
    return orderOf(left) - orderOf(right) || byCategory;
  });
}

function applies(entries: KeyValue[] | undefined, key: string, value: string | undefined): boolean {
  return !entries?.length || entries.some((entry) => entry.key === key && entry.value === value);
}

/** What applies in the running activation flow and, where a document type is given, for that type. */
export function filterByFlow<T extends Pick<FormObject, 'apply_to_flows' | 'apply_to_type_doc'>>(
  items: readonly T[],
  flow?: string,
  typeDocument?: string,
): T[] {
  const ofFlow = items.filter(({ apply_to_flows }) => applies(apply_to_flows, 'name_flow', flow));
  return typeDocument === undefined ? ofFlow : filterByTypeDocument(ofFlow, typeDocument);
}

/** All while the customer's kind of document isn't known. */
export function filterByTypeDocument<T extends Pick<FormObject, 'apply_to_type_doc'>>(
  items: readonly T[],
  typeDocument?: string,
): T[] {
  return items.filter(
    ({ apply_to_type_doc }) => typeDocument === undefined || applies(apply_to_type_doc, 'type_document', typeDocument),
  );
}
