/*
 * Runs CardTexts against one made-up order answer and compares the text for each action with an
 * exact string. A single instance serves all the cases, which works because nothing in it changes
 * from one call to the next. The table goes through formObjectInfo, and the last test goes through
 * descriptionValue, which puts such a text into a label.
 */
import { CardTexts } from './card-texts';

const wrap = (value: string) => ({ value, formattedValue: value });
/**
 * The tax is a number with three decimals on purpose. It is rounded to 8 before it becomes text
 * and so gives "C$8", whereas the price of plan 9 is a text and passes unrounded.
 */
const result = {
  customer: {
    attributes: {
      first_name: wrap('Mariana'),
      surname: wrap('Obando'),
      dob: wrap('03/05/1990'),
      nationality: wrap('NI'),
      identification_type: wrap('national_id'),
      identification: wrap('0011503900012K'),
    },
  },
  plans: [
    { id: 7, name: 'Básico' },
    { id: 9, name: 'Ilimitado', price: '450' },
  ],
  price: 1799.5,
  tax: 7.995,
  order: { attributes: { date: wrap('2026-03-05') } },
};
const options = {
  select_nationality_types: [{ value: 'NI', identification_type: [{ value: 'national_id', name: 'Cédula' }] }],
};
/**
 * Only dob has a format of its own, month first, so "03/05/1990" is 5 March and comes out as
 * "05/03/1990". The order's date lies outside customer.attributes and gets no such format.
 */
const texts = new CardTexts(result, options, 'C$', { dob: 'mm/dd/yyyy' });

const object = (characteristics: Record<string, string>, label?: string) => ({
  label,
  characteristics: Object.entries(characteristics).map(([key, value]) => ({ key, value })),
});
const firstName = 'customer.attributes.first_name.value';

// The paths are split at the comma alone, so the second one of the first case keeps its leading
// blank and must still be found. The blank in front of "Mariana" in the expected text comes from
// the "names" rule, which sets one before each value.
it.each([
  [{ action: 'names', object_property: `${firstName}, customer.attributes.surname.value` }, ' Mariana Obando'],
  // The blank in front counts as a letter.
  [{ action: 'names', object_property: firstName, hidden_letters_show: '4', hidden_charset: '***' }, ' Mar***'],
  [{ action: 'type-document', mask: '999-999999-9999A' }, 'Cédula 001-150390-0012K'],
  [{ action: 'date', object_property: 'order.attributes.date.value', date: 'DD/MM/YYYY' }, '05/03/2026'],
  [{ action: 'date', object_property: 'customer.attributes.dob.value', date: 'DD/MM/YYYY' }, '05/03/1990'],
  [{ action: 'type-transaction', text: 'Pospago' }, 'Pospago'],
  [{ action: 'phone', object_property: 'nothing.here', text: 'Por asignar' }, 'Por asignar'],
  [{ action: 'postpaid-plan', object_property: 'plans[id==9].id, plans[id==9].name' }, 'ID 9 - Ilimitado'],
  [{ action: 'money', object_property: 'nothing', object_property_alt: 'plans[id==9].price' }, 'C$450'],
  [{ action: 'money', alias: 'numeric', object_property: 'price' }, 'C$1.799,50'],
  [{ action: 'money', alias: 'numeric', object_property: 'tax' }, 'C$8'],
  [{ action: 'money', alias: 'numeric', object_property_alt: 'plans[id==9].price' }, 'C$450'],
  [{ action: 'default', object_property: 'nothing' }, ''],
  [{ object_property: firstName }, ''],
])('%o gives "%s"', (characteristics, text) => {
  expect(texts.formObjectInfo(object(characteristics))).toBe(text);
});

it('writes the value into the description', () => {
  const characteristics = { action: 'default', object_property: firstName };
  // "línea" stays because its accented letter keeps it from matching "line". The "default" rule
  // adds no blank in front, unlike "names", so the sentence keeps its spacing.
  expect(texts.descriptionValue(object(characteristics, 'La línea de line está activa'))).toBe(
    'La línea de Mariana está activa',
  );
});
