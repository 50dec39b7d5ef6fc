/*
 * Checks how withWalletCustomer merges the answers of the form into the customer's record. The
 * `send` helper builds an order around a known record, turns the typed values into the two shapes
 * that a submit carries, and returns the merged order. The table compares parts of the customer;
 * the last test covers what may be added, the line's number and that the order passed in is not
 * changed.
 */
import { FormControl } from '@angular/forms';

import { CustomerRecord, emptyOrder, parametersOf } from '@journey/activation-order';
import { FormField } from '@kit/form/form-field';
import { withWalletCustomer } from './wallet-customer';

const customer = {
  first_name: 'Ana',
  second_name: 'María',
  email: 'ana@example.com',
  address: { state: 'Managua', city: 'Managua', neighborhood: 'Altamira', street: 'Vieja', zipcode: '14001' },
};
/** As the form shows them; the retailer has touched each. */
const fieldOf = (name: string, value: unknown) => {
  // The control is marked dirty by hand, since a value given to the constructor leaves it
  // pristine.
  const control = new FormControl(value);
  control.markAsDirty();
  return { id: name, name, backend_property: name, visible: true, control } as unknown as FormField;
};
const send = (known: CustomerRecord, typed: Record<string, unknown>, msisdn?: string) => {
  const order = { ...emptyOrder(), customer: known };
  // The old number is there to be replaced: the last test expects exactly one `msisdn` afterwards,
  // so adding a second one would fail.
  order.activation[0].resources = [{ parameters: [{ name: 'msisdn', value: 'old' }] }];
  const fields = Object.entries(typed).map(([name, value]) => fieldOf(name, value));
  // Empty answers are left out here but stay in `fields`. For { email: '' } the data is {} while
  // one dirty field holds '', and that field is the only sign that the e-mail was deleted.
  const dataForm = Object.fromEntries(Object.entries(typed).filter(([, value]) => value));
  return withWalletCustomer(order, { dataForm, fields, country: 'Nicaragua', joined: Object.keys(typed) }, msisdn);
};

it.each([
  ['both names in one field stay two', { first_name: 'Ana María' }, { first_name: 'Ana', second_name: 'María' }],
  ['a corrected name wins', { first_name: 'Luz Elena' }, { first_name: 'Luz', second_name: 'Elena' }],
  ['a deleted e-mail is gone', { email: '' }, { email: '' }],
  ["another town has none of the former one's places", { city: 'Tipitapa' }, { address: { neighborhood: ' ' } }],
  ['what the form did not ask stays', {}, { email: 'ana@example.com', address: { neighborhood: 'Altamira' } }],
])('%s', (_, typed, expected) => {
  // toMatchObject ignores members that are not named, so each case states just its own point. With
  // the city changed to Tipitapa, for instance, only the neighborhood is checked: "Altamira" has
  // to give way to a single space.
  expect(send(customer, typed).customer).toMatchObject(expected);
});

it('takes an e-mail that the record lacked, names the line once and leaves the order as it was', () => {
  expect(send({ first_name: 'Ana' }, { email: 'a@b.co' }).customer.email).toBe('a@b.co');
  // A gender is typed but the record has none, so it must not be added. The e-mail in the line
  // above is the exception to that rule.
  expect(send({ first_name: 'Ana' }, { gender: 'F' }).customer).not.toHaveProperty('gender');
  expect(send({ first_name: 'Ana' }, {}).customer).not.toHaveProperty('email');
  // Compared below with a freshly made empty order, so any write into the argument would show.
  const order = emptyOrder();
  withWalletCustomer(order, { dataForm: { state: 'León' }, fields: [], country: 'Nicaragua' }, '84110200');
  expect(order).toEqual(emptyOrder());
  expect(parametersOf(send(customer, {}, '2'))).toEqual([{ name: 'msisdn', value: '2' }]);
});
