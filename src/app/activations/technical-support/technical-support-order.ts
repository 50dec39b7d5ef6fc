import { WrappedValue } from '@core/config/configuration-document';
import { WarrantyOption } from '@journey/journey-record';

interface Nested<T> {
  attributes?: T;
}

interface WarrantyEntry {
  id?: WrappedValue;
  name?: WrappedValue;
}

/** Only the lists that were asked for are there. "accesories" is the backend's spelling. */
export interface WarrantyLists {
  brands?: Nested<WarrantyEntry[]>;
  failures?: Nested<WarrantyEntry[]>;
  accesories?: Nested<WarrantyEntry[]>;
}

export const mapperListSelect = (list: Nested<WarrantyEntry[]> | undefined): WarrantyOption[] =>
  (list?.attributes ?? []).map(({ id, name }) => ({ name: name?.value, value: id?.value, default: false }));

/** An accessory is recorded by its name. */
export const mapperListSelectAccesories = (list: Nested<WarrantyEntry[]> | undefined): WarrantyOption[] =>
  mapperListSelect(list).map((option) => ({ ...option, value: option.name }));

/** What was chosen, by name. A value that isn't offered is left out. */
export const namesOf = (options: readonly WarrantyOption[], chosen: unknown): string =>
  [chosen]
    .flat()
    .flatMap((value) => options.find((option) => option.value === value)?.name ?? [])
    .join(' / ');

/** The answer to a service order. */
export interface TechnicalSupportResult {
  order?: Nested<{ reference_number?: WrappedValue }>;
  activation?: Nested<{
    resources?: Nested<{ parameters?: Nested<{ batch_id?: WrappedValue }> }>;
  }>;
  customer?: Nested<{
    first_name?: WrappedValue;
    second_name?: WrappedValue;
    surname?: WrappedValue;
    second_surname?: WrappedValue;
  }>;
}
