import { WrappedValue } from '@core/config/configuration-document';
import { CustomerRecord, ResourceParameter } from '@journey/activation-order';

/** By the backend's own field names, such as "imei" and "brand_id". */
export type WarrantyDevice = Record<string, unknown>;

export interface WarrantyItem {
  /** Always empty. */
  offer?: Record<string, never>;
  device: WarrantyDevice;
  /** Empty, or one record that has the parameters. */
  resources: { parameters: ResourceParameter[] }[];
}

/** A device that the customer leaves for repair. */
export interface TechnicalSupportOrder {
  customer: CustomerRecord;
  /** Always one item. */
  warranty: WarrantyItem[];
  order: { reference_number: string; date: string; action: string; journey: string };
}

export function emptyTechnicalSupportOrder(): TechnicalSupportOrder {
  return {
    customer: {},
    warranty: [{ offer: {}, device: {}, resources: [] }],
    order: { reference_number: '', date: '', action: '', journey: '' },
  };
}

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

/** Brands and failures are chosen by their id, accessories by their name. */
export interface WarrantyOption {
  name?: string;
  value?: string;
  default: boolean;
  [member: string]: unknown;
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
