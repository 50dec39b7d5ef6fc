/*
 * Checks `OrderManagerService` in both directions: an order is flattened into key paths and
 * rebuilt, texts are read back as values, and names that would reach a prototype are dropped.
 */
import { OrderManagerService } from './order-manager.service';

const service = new OrderManagerService();

describe('an order as a flat list', () => {
  it('comes back with its lists, empty texts and flags', () => {
    const order = {
      customer: { first_name: 'Ana', second_name: '', manual_input: false, address: { city: 'Managua' } },
      activation: [{ offer: {}, resources: [{ parameters: [{ name: 'icc', value: '8950' }] }] }],
    };
    const information = service.informationPortabilityOrderMapper(order);
    expect(information).toContainEqual({ key: 'customer/second_name', value: 'empty' });
    // Lists aren't walked into, so the whole `activation` array is one JSON text under one key.
    expect(information.filter(({ key }) => key.startsWith('activation'))).toHaveLength(1);
    expect(service.createObjectActivation(information)).toEqual(order);
  });

  it.each([
    ['8888', 8888],
    ['0888', '0888'],
    ['12E5', '12E5'],
    ['89505012345678901234', '89505012345678901234'],
    ['true', true],
    ['null', null],
    ['Ana', 'Ana'],
  ])('reads %s as %o', (text, value) => {
    // "12E5" parses to 1200000, which no longer prints as the same text, so the text is kept.
    // "0888" isn't valid JSON at all.
    expect(service.createObjectActivation([{ key: 'a/b', value: text }])).toEqual({ a: { b: value } });
  });

  it('writes nothing outside the order', () => {
    const order = service.createObjectActivation([
      { key: '__proto__/polluted', value: 'yes' },
      { key: 'a/constructor/prototype/polluted', value: 'yes' },
      { key: 'toString/inner', value: 'kept' },
    ]);
    // A forbidden name drops its whole entry before a branch is made, so not even an empty `a`
    // remains.
    expect(order).toEqual({ toString: { inner: 'kept' } });
    expect(({} as { polluted?: string }).polluted).toBeUndefined();
  });
});
