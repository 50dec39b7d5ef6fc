import { emptyOrder, parametersOf } from '@journey/activation-order';
import { writeWalletCustomer } from './wallet-customer';

it('corrects the customer of the order, adds nothing but the address, and names the line once', () => {
  const order = emptyOrder();
  order.customer = { first_name: 'Ana', dob: '1990-03-15', address: { neighborhood: 'Altamira', street: 'Vieja' } };
  writeWalletCustomer(order, { first_name: 'Luz', gender: 'F', state: 'León', city: 'León' }, 'Nicaragua', '84110200');
  expect(order.customer).toEqual({
    first_name: 'Luz',
    dob: '1990-03-15',
    address: {
      zipcode: '',
      state: 'León',
      city: 'León',
      street: ' ',
      neighborhood: 'Altamira',
      country: 'Nicaragua',
      address_remarks: ' ',
    },
  });
  expect(parametersOf(order), 'an order without a SIM gets no line').toEqual([]);

  order.activation[0].resources = [{ parameters: [{ name: 'msisdn', value: 'old' }] }];
  for (const number of ['1', '2']) writeWalletCustomer(order, {}, 'Nicaragua', number);
  expect(parametersOf(order)).toEqual([{ name: 'msisdn', value: '2' }]);
});
