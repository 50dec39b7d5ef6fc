/*
 * Runs the helpers for the prefix and the cleared code, and the field class itself, on small
 * hand-made configurations, without Angular's test bed.
 */
import { SimField } from './sim-field';
import { SimResourceConfig, clearedCode, prefixOf } from './sim-resource-config';

const configWith = (...characteristics: [string, string][]): SimResourceConfig => ({
  attributes: [{ name: 'resource_code', characteristics: characteristics.map(([key, value]) => ({ key, value })) }],
});

// Only the first hyphen goes, then the outer blanks: '8-9-5' keeps its second hyphen.
it.each([
  ['89-5 ', '895'],
  ['8-9-5', '89-5'],
])('the prefix %j is sent as %j', (shown, sent) => {
  expect(prefixOf(configWith(['sim_code_default', shown]))).toBe(sent);
});

it('a scanned code loses what the configuration clears', () => {
  expect(clearedCode(configWith(['pattern_to_clear', ' ']), ' 895 12 3 ')).toBe('895123');
});

it('a code that was read keeps to what the field can show', () => {
  const field = new SimField({ name: 'resource_code', characteristics: [{ key: 'maxlength2', value: '4' }] });
  // The cut to four digits comes before validation, so '12345' is not refused as too long.
  field.fill('12345');
  expect([field.control.value, field.control.valid]).toEqual(['1234', true]);
});

it('a code that has just reached its length counts before the field is left', () => {
  const characteristics = [
    { key: 'minlength2', value: '4' },
    { key: 'required', value: 'true' },
  ];
  const field = new SimField({ name: 'resource_code', characteristics });
  expect(field.messages.map(({ key }) => key)).toEqual(['minlength', 'required']);
  // Three characters are not the required four, so nothing is written: the control stays empty and
  // its required rule fails.
  field.typed('123');
  expect(field.control.valid).toBe(false);
  field.typed('1234');
  expect([field.control.value, field.control.valid]).toEqual(['1234', true]);
});
