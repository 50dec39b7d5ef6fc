import { ConfiguredIcon, KeyValue } from '@core/config/configuration-document';
import { Characteristic } from '@kit/form/dynamic-form-config';

/** A field or text of the SIM step. Here the name is a plain text. */
export interface SimAttribute {
  name: string;
  show?: boolean;
  label?: string;
  characteristics?: Characteristic[];
  parameters?: KeyValue[];
}

export interface SimAction {
  name: string;
  show?: boolean;
  label?: string;
  icon?: ConfiguredIcon;
}

/** What kind of card the store activates now, and how its numbers are typed. */
export interface SimResourceConfig {
  status?: boolean;
  resourceId?: string;
  resourceType?: string;
  attributes?: SimAttribute[];
  actions?: SimAction[];
}

export const attributeOf = (config: SimResourceConfig | undefined, name: string) =>
  config?.attributes?.find((attribute) => attribute.name === name);

export const actionOf = (config: SimResourceConfig | undefined, name: string) =>
  config?.actions?.find((action) => action.name === name);

export const characteristicOf = (attribute: SimAttribute | undefined, key: string) =>
  attribute?.characteristics?.find((characteristic) => characteristic.key === key);

export const textOf = (attribute: SimAttribute | undefined, key: string): string =>
  String(characteristicOf(attribute, key)?.value ?? '');

/** What stands before the typed digits, as it is sent: without the first hyphen and outer blanks. */
export const prefixOf = (config: SimResourceConfig | undefined): string =>
  textOf(attributeOf(config, 'resource_code'), 'sim_code_default').replace('-', '').trim();

/** A code that was read off the card, without blanks and what the configuration has cleared from it. */
export function clearedCode(config: SimResourceConfig | undefined, text: string): string {
  const pattern = textOf(attributeOf(config, 'resource_code'), 'pattern_to_clear');
  const whole = text.replace(/\s/g, '');
  return pattern ? whole.replace(new RegExp(pattern, 'g'), '') : whole;
}
