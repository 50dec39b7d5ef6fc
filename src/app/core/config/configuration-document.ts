import { RoleEntry } from '../access/access-rule';

export interface KeyValue {
  key: string;
  /** Text in practice: numbers, flags and dates are written as text. */
  value: string;
}

export interface ConfiguredIcon {
  url?: string;
  show?: boolean;
  name?: string;
}

/** A server value: compute with `value`, show `formattedValue`. */
export interface WrappedValue<T = string> {
  value?: T;
  formattedValue?: string;
  show?: boolean;
  label?: string;
  attributes?: unknown;
}

export interface ConfiguredAttribute {
  name?: WrappedValue;
  description?: WrappedValue;
  value?: WrappedValue;
  [member: string]: unknown;
}

/** In some documents an attribute is a small form object, named by a plain text. */
export interface NamedAttribute {
  name?: string;
  show?: boolean;
  label?: string;
  type?: string;
  icon?: ConfiguredIcon;
  parameters?: KeyValue[];
  characteristics?: KeyValue[];
  attributes?: NamedAttribute[];
}

export interface FormObject {
  name?: string;
  show?: boolean;
  optional?: boolean;
  type?: string;
  subtype?: string;
  label?: string;
  show_label?: boolean;
  icon?: ConfiguredIcon;
  parameters?: KeyValue[];
  characteristics?: KeyValue[];
  access?: RoleEntry[];
  apply_to_flows?: KeyValue[];
  apply_to_type_doc?: KeyValue[];
  attributes?: ConfiguredAttribute[];
}

export interface ConfigAction {
  name?: string;
  show?: boolean;
  type?: string;
  label?: string;
  show_label?: boolean;
  icon?: ConfiguredIcon;
  action_url?: string;
  target_action?: string;
  parameters?: KeyValue[];
  characteristics?: KeyValue[];
  access?: RoleEntry[];
  apply_to_flows?: KeyValue[];
}

export type FormattingEntry = KeyValue;

export interface DataObject {
  name?: string;
  value?: string;
  formatted_value?: string;
  description?: string;
  parameters?: KeyValue[];
  icon?: ConfiguredIcon;
  show?: boolean;
  [member: string]: unknown;
}

export interface ErrorMappingEntry {
  name: string;
  error_message: string;
}

/** What a screen shows and how. Shared through the cache: never change it, copy it. */
export interface ConfigurationDocument {
  form_objects?: FormObject[];
  actions?: ConfigAction[];
  formatting?: FormattingEntry[];
  /** A list in most documents; a few keep a record keyed by data name. */
  dataObjects?: DataObject[] | Record<string, unknown>;
  errorMapping?: ErrorMappingEntry[];
}

export interface MenuEntry {
  menuName: string;
  enabled?: boolean;
  roles?: RoleEntry[];
  connections?: { name: string }[];
  access?: RoleEntry[];
  parameters?: KeyValue[];
  // Each menu has members of its own.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  [member: string]: any;
}

export type MenuDocument = MenuEntry[];
