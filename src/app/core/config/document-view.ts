import {
  ConfigAction,
  ConfigurationDocument,
  DataObject,
  FormObject,
  KeyValue,
  MenuDocument,
  MenuEntry,
} from './configuration-document';
import { filterByFlow, shownObjects, sortByOrder, sortByOrderAndCategory } from './ordering';

/** Takes one thing out of a document. */
export type Read<T, D = ConfigurationDocument> = (document: D) => T;

/**
 * What a screen needs of its document: for each of its own names, where the document has it. The table is written
 * once and gives the values as well as their type:
 *
 *     const view = {
 *       title: formObject('title'),
 *       actions: { confirm: action('confirm') },
 *       maxAmount: converted(Number, formatting('max_amount')),
 *     };
 *     export type TransferConfig = DocumentView<typeof view>;
 *
 *     getConfig = () => this.documentsService.view(environment.endpoints.transfer.getConfig, view);
 */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type ViewTable = Read<any, any> | { readonly [name: string]: ViewTable };

export type DocumentView<V> = V extends (...args: never[]) => infer T ? T : { [K in keyof V]: DocumentView<V[K]> };

export function viewOf<const V extends ViewTable>(document: unknown, view: V): DocumentView<V> {
  if (typeof view === 'function') return view(document) as DocumentView<V>;
  return Object.fromEntries(
    Object.entries(view).map(([name, part]) => [name, viewOf(document, part)]),
  ) as DocumentView<V>;
}

const valueOf = (entries: KeyValue[] | undefined, key: string) => entries?.find((entry) => entry.key === key)?.value;

export const formObject =
  (name: string): Read<FormObject | undefined> =>
  (document) =>
    document.form_objects?.find((object) => object.name === name);

export const action =
  (name: string): Read<ConfigAction | undefined> =>
  (document) =>
    document.actions?.find((one) => one.name === name);

export const formatting =
  (key: string): Read<string | undefined> =>
  (document) =>
    valueOf(document.formatting, key);

export const errorText =
  (name: string): Read<string | undefined> =>
  (document) =>
    document.errorMapping?.find((entry) => entry.name === name)?.error_message;

/** Of a form object or an action: `characteristic(formObject('amount'), 'mask')`. */
export const characteristic =
  (of: Read<{ characteristics?: KeyValue[] } | undefined>, key: string): Read<string | undefined> =>
  (document) =>
    valueOf(of(document)?.characteristics, key);

export const parameter =
  (of: Read<{ parameters?: KeyValue[] } | undefined>, key: string): Read<string | undefined> =>
  (document) =>
    valueOf(of(document)?.parameters, key);

/** One member of a document whose data objects are a record, or the first of that name where they are a list. */
export const dataObject =
  <T = DataObject>(name: string): Read<T | undefined> =>
  ({ dataObjects }) =>
    (Array.isArray(dataObjects) ? dataObjects.find((entry) => entry.name === name) : dataObjects?.[name]) as
      T | undefined;

/** All of them, as the document has them. */
export const dataObjects =
  <T = ConfigurationDocument['dataObjects']>(): Read<T | undefined> =>
  (document) =>
    document.dataObjects as T | undefined;

/** All of them; none where the document keeps a record there, or nothing. */
export const dataObjectList: Read<DataObject[]> = ({ dataObjects }) => (Array.isArray(dataObjects) ? dataObjects : []);

const inputsOf = ({ form_objects }: ConfigurationDocument) =>
  shownObjects(form_objects ?? []).filter(({ subtype }) => subtype === 'input');

/** The fields of a form in their order, without the hidden ones. */
export const inputs: Read<FormObject[]> = (document) => sortByOrder(inputsOf(document));
export const inputsByCategory: Read<FormObject[]> = (document) => sortByOrderAndCategory(inputsOf(document));

export const menuEntry =
  (menuName: string): Read<MenuEntry | undefined, MenuDocument> =>
  (menu) =>
    menu.find((entry) => entry.menuName === menuName);

/** Whether the document shows it: `shown(dataObject('enabled'))`. */
export const shown =
  (of: Read<{ show?: boolean } | undefined>): Read<boolean | undefined> =>
  (document) =>
    of(document)?.show;

/** `converted(Number, formatting('length'))`. */
export const converted =
  <A, B, D>(convert: (value: A) => B, of: Read<A, D>): Read<B, D> =>
  (document) =>
    convert(of(document));

/** A filter for `DocumentsService.view`: what applies in a running activation flow, to its customer's document type. */
export const applyingTo =
  (flow?: string, typeDocument?: string) =>
  (document: ConfigurationDocument): ConfigurationDocument => ({
    ...document,
    form_objects: filterByFlow(document.form_objects ?? [], flow, typeDocument),
    actions: filterByFlow(document.actions ?? [], flow),
  });
