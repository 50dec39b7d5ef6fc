/*
 * Checks how customer records are read into form fields, how a submitted form or the backend's
 * answer is written back, and how deepMerge joins records. The helpers field and form build just
 * enough of a form for buildCustomer, and known turns a plain record into the key and value
 * entries that the reading functions take. Most cases are tables whose rows differ in one
 * circumstance, so a failing row points to one branch. Nothing is shared between cases but
 * constant inputs.
 */
import { FormControl } from '@angular/forms';

import { FormField } from '@kit/form/form-field';
import {
  buildCustomer,
  checkedCustomer,
  combineNames,
  memberAtPath,
  searchAtributes,
  writtenFormats,
} from './customer-record';
import { deepMerge } from './deep-merge';

/**
 * Marked dirty and visible because buildCustomer takes an empty field as deleted text only when it
 * is both. The cast hides the members left out, so code that starts to read another one finds
 * undefined here.
 */
const field = (name: string, value: unknown = '', options: object[] = []): FormField => {
  const control = new FormControl(value);
  control.markAsDirty();
  return { id: name, name, visible: true, control, optionsSelect: options } as unknown as FormField;
};

/** What a form with these fields gives: text fields without a text are missing in it. */
const form = (...fields: FormField[]) => ({
  fields,
  dataForm: Object.fromEntries(fields.flatMap(({ name, control }) => (control.value ? [[name, control.value]] : []))),
});

describe('names', () => {
  const known = (record: Record<string, string>) => Object.entries(record).map(([key, value]) => ({ key, value }));

  // In the second row first_name is an empty text, in the third it is missing and combineNames
  // adds it as empty; both then fall back on "name" from the document, giving "Rosa".
  it.each([
    ['both in one field', { first_name: 'Ana', second_name: 'Luz' }, {}, 'Ana Luz'],
    ['from the document', { first_name: '' }, { name: 'Rosa' }, 'Rosa'],
    ['from the document when the order has none', {}, { name: 'Rosa' }, 'Rosa'],
    ['of the order before the document', { first_name: 'Ana' }, { name: 'Rosa' }, 'Ana'],
  ])('%s', (_, order, read, shown) => {
    const { data } = combineNames(known(order), known(read));
    expect(data.find(({ key }) => key === 'first_name')?.value).toBe(shown);
  });

  // The split is at the first space, so "Ana Luz del Mar" leaves "Luz del Mar" as second name.
  // "Ana" alone clears "Luz" only because first_name is listed as joined; "Eva" comes without that
  // list and keeps it.
  it.each([
    ['Ana Luz', ['first_name'], { first_name: 'Ana', second_name: 'Luz' }],
    ['Ana Luz del Mar', ['first_name'], { first_name: 'Ana', second_name: 'Luz del Mar' }],
    ['Ana', ['first_name'], { first_name: 'Ana', second_name: '' }],
    ['Eva', [], { first_name: 'Eva', second_name: 'Luz' }],
  ])('"%s" typed over %o is saved as %o', (text, joined, saved) => {
    const customer = { first_name: 'Ana', second_name: 'Luz' };
    expect(buildCustomer(customer, form(field('first_name', text)), 'Nicaragua', joined)).toMatchObject(saved);
  });
});

describe("the check's answer", () => {
  const typed = { identification: '001-1', first_name: 'Ana Luz', surname: 'Paz', contact_phone_number: '88451207' };
  // The typed "Ana Luz" is expected in two parts, and the second surname as an empty text:
  // checkedCustomer writes one where none was typed.
  const asTyped = { ...typed, first_name: 'Ana', second_name: 'Luz', second_surname: '' };

  // In the last row the check knows the first name "Ana" without a second, so the typed "Luz" is
  // cleared. The empty email is added all the same, since the typed customer has no such member.
  it.each([
    ['has no customer', {}, {}],
    ['has a customer of nulls', { identification: undefined, first_name: undefined }, {}],
    ['has another customer', { identification: '0012', first_name: 'Eva', email: 'eva@correo.example' }, {}],
    [
      'corrects a name and adds what was not asked',
      { identification: '0011', first_name: 'Ana', email: '' },
      { identification: '0011', second_name: '', email: '' },
    ],
  ])('%s', (_, answered, changed) => {
    const said = Object.entries(answered).map(([key, value]) => ({ key, value }));
    expect(checkedCustomer(typed, said)).toEqual({ ...asTyped, ...changed });
  });
});

// "LEON" finds "León" because accents and case are dropped before comparing, which gives the code
// "10". The old address has no state, so the state doesn't count as changed and "Managua" stays,
// but its code "12-01" goes, as codes come from the form's options alone.
it('sends the codes of the chosen places, and keeps of the old address what the form left empty', () => {
  const places = [{ name: 'León', value: 'León', id: '10' }];
  const customer = { address: { city: 'Managua', city_code: '12-01', street: 'Calle 3', zipcode: '11001' } };
  expect(buildCustomer(customer, form(field('state', 'LEON', places), field('street')), 'Nicaragua').address).toEqual({
    country: 'Nicaragua',
    state: 'LEON',
    state_code: '10',
    city: 'Managua',
    city_code: '',
    street: 'Calle 3',
    zipcode: '11001',
    neighborhood_code: '',
    countyId: '',
    address_remarks: '',
  });
});

// The phone field is dirty and empty, so the number is cleared; dob has no field and stays; pet is
// no member of the known customer and is left out.
it('changes what the customer has, empties what was deleted, and adds nothing', () => {
  const customer = { email: 'a@b.ni', phone: '88881234', dob: '1990-03-15' };
  const saved = buildCustomer(customer, form(field('email', 'c@d.ni'), field('phone'), field('pet', 'Firulais')), '');
  expect(saved).toMatchObject({ email: 'c@d.ni', phone: '', dob: '1990-03-15' });
  expect(saved).not.toHaveProperty('pet');
});

it('fills in nested fields, and dates as their field shows them', () => {
  const characteristics = [
    { key: 'name', value: 'dob' },
    { key: 'mask', value: 'datetime' },
    { key: 'input_format', value: 'dd/mm/yyyy' },
  ];
  // The order matters to toEqual: the members of a nested record come before the record's own
  // entry, whose value is an empty text.
  expect(searchAtributes({ dob: '1990-03-15T00:00:00Z', address: { city: 'Rivas' } }, [{ characteristics }])).toEqual([
    { key: 'dob', value: '15/03/1990' },
    { key: 'city', value: 'Rivas' },
    { key: 'address', value: '' },
  ]);
});

// The columns are the date, the format it was written in and the format the field sends. In the
// fourth row the written format has to win: read as mm/dd/yyyy, "05/03/1990" would be the 3rd of
// May.
it.each([
  ['03/05/1990', undefined, 'mm/dd/yyyy'],
  ['1990-03-05', 'mm/dd/yyyy', 'mm/dd/yyyy'],
  ['05/03/1990', undefined, undefined],
  ['05/03/1990', 'dd/mm/yyyy', 'mm/dd/yyyy'],
  ['03/05/1990', 'mm/dd/yyyy', 'yyyy-mm-dd'],
])('fills in %s, written as %s, as the 5th of March where the field sends %s', (dob, written, format_backend) => {
  // The name differs from the member "dob" on purpose of the lookup: the field is found by its
  // backend_property.
  const settings = {
    name: 'birth_date',
    backend_property: 'dob',
    mask: 'datetime',
    input_format: 'dd/mm/yyyy',
    format_backend,
  };
  const characteristics = Object.entries(settings).map(([key, value = '']) => ({ key, value }));
  expect(searchAtributes({ dob }, [{ characteristics }], { dob: written })).toEqual([
    { key: 'dob', value: '05/03/1990' },
  ]);
});

it("keeps the format of each date's own field", () => {
  const at = (backendStructure: string, format_backend: string, visible = true) =>
    ({ backendStructure, format_backend, visible }) as FormField;
  // The hidden dob field must not replace the visible one. The others that drop out have a path
  // one level too deep, the ISO format, or a year without its century.
  const fields = [
    at('customer.dob', 'mm/dd/yyyy'),
    at('customer.dob', 'dd/mm/yyyy', false),
    at('customer.contact.dob', 'dd/mm/yyyy'),
    at('customer.email', 'yyyy-mm-dd'),
    at('customer.identification_issue_date', 'dd-mm-yyyy'),
    at('customer.identification_exp_date', 'dd/mm/yy'),
  ];
  expect(writtenFormats(fields, memberAtPath)).toEqual({ dob: 'mm/dd/yyyy', identification_issue_date: 'dd-mm-yyyy' });
});

it('merges records into the order, puts lists and empty values in place, and reaches no shared object', () => {
  const order = { customer: { name: 'Ana', contact: 'x' }, activation: [{ icc: '1' }], note: 'text' };
  // Parsed from text because "__proto__" in an object literal would set the prototype, whereas
  // JSON.parse makes it an ordinary key that deepMerge really meets.
  const source = JSON.parse(
    '{"customer":{"phone":"8","name":null},"activation":[{"pin":"2"}],"note":{"a":1},"__proto__":{"bad":1},"constructor":{"prototype":{"bad":1}}}',
  );
  expect(deepMerge(order, source)).toEqual({
    customer: { name: null, contact: 'x', phone: '8' },
    activation: [{ pin: '2' }],
    note: 'text',
  });
  expect({}).not.toHaveProperty('bad');
});
