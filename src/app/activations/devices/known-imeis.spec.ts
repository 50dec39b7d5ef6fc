/*
 * Checks how the customer's devices join a form's configured options. One call covers a masked
 * field, an unmasked one, one that doesn't ask for devices and a list that no field is there for.
 */
import { FormObject } from '@core/config/configuration-document';
import { withKnownImeis } from './known-imeis';

const field = (name: string, characteristics: Record<string, string> = {}): FormObject => ({
  name,
  characteristics: Object.entries(characteristics).map(([key, value]) => ({ key, value })),
});

it("offers the customer's devices before the configured options, in the fields that are to have them", () => {
  const offers = { map_select_with_dataObjects: 'false', mask: '99 99' };
  const known = { value: '1234', formattedValue: '1234' };
  const other = { name: 'Otro equipo', value: 'imei_nuevo' };
  const configured = { imei: [other], plain: [other] };
  // Just the first field has mask_value_select, so 1234 becomes 12 34 there and stays 1234 in the
  // second, though both carry the mask.
  const fields = [field('imei', { ...offers, mask_value_select: 'true' }), field('second', offers), field('plain')];
  expect(
    withKnownImeis(configured, fields, { imei: [known, {}], second: [known], plain: [known], unasked: [known] }),
  ).toEqual({
    imei: [{ name: '12 34', value: '1234', default: false }, other],
    second: [{ name: '1234', value: '1234', default: false }],
    plain: [other],
  });
  // The document is everybody's.
  expect(configured.imei).toEqual([other]);
});
