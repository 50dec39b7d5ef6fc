/*
 * Plays a retailer's way through a journey against `JourneyMemory` and checks what the record
 * holds afterwards. Small functions act as steps in two roles: the function itself is the key
 * under which the memory keeps a step's snapshots, and calling it writes that step's answer. A
 * visit therefore runs `startOver`, then the function, then `pass` where corrections or files
 * matter. The tests cover going back, corrections, late news, a new journey, the id that photos
 * are sent under, and the id of a repeated order.
 */
import { TestBed } from '@angular/core/testing';

import { writeParameters } from './activation-order';
import { JourneyMemory } from './journey-memory';
import { JourneyRecord } from './journey-record';

/** Steps as the screens take them: each starts over, then writes what the retailer gave. */
const steps = {
  line: (record: JourneyRecord, phone: string) => {
    record.phoneOtp = phone;
    writeParameters(record.dataConfirmActivation, [{ name: 'pin', value: phone }]);
  },
  // Replaces the whole customer, address included. The request id names its customer so that a
  // test can tell whose photos the record points to.
  customer: (record: JourneyRecord, number: string) => {
    record.dataConfirmActivation.customer = { identification: number };
    record.requestId = `photos of ${number}`;
  },
  address: (record: JourneyRecord, street: string) => {
    record.dataConfirmActivation.customer.address = { street };
  },
  device: (record: JourneyRecord, imei: string) => {
    record.coupon = { response: { data: { id: { value: `coupon of ${imei}` } } } };
    writeParameters(record.dataConfirmActivation, [{ name: 'imei', value: imei }]);
  },
};
type Step = keyof typeof steps;

describe('what a journey knows after a correction', () => {
  // Flattens the record to one value per answer. Steps that were not taken leave gaps, hence the
  // optional chaining; the keys are there all the same, so an expected `undefined` is really
  // compared.
  const order = (record: JourneyRecord) => ({
    phone: record.phoneOtp,
    customer: record.dataConfirmActivation.customer.identification,
    street: record.dataConfirmActivation.customer.address?.street,
    parameters: record.dataConfirmActivation.activation[0].resources[0]?.parameters.map(({ value }) => value),
    coupon: record.coupon?.response.data?.id?.value,
    photos: record.requestId,
  });

  it.each<[string, [Step, string][], Partial<ReturnType<typeof order>>]>([
    [
      'another customer has nothing of the first, and the line that was proved before',
      [
        ['line', '1'],
        ['customer', 'A'],
        ['address', 'of A'],
        ['customer', 'B'],
      ],
      { phone: '1', customer: 'B', street: undefined, parameters: ['1'], photos: 'photos of B' },
    ],
    [
      'a later step that comes again writes beside the corrected one',
      [
        ['customer', 'A'],
        ['address', 'of A'],
        ['customer', 'B'],
        ['address', 'of B'],
      ],
      { customer: 'B', street: 'of B' },
    ],
    [
      'another device has none of the first one’s coupon until it gets its own',
      [
        ['customer', 'A'],
        ['device', '11'],
        ['customer', 'A'],
      ],
      { customer: 'A', parameters: undefined, coupon: undefined },
    ],
    [
      'another line leaves one number in the order',
      [
        ['line', '1'],
        ['device', '11'],
        ['line', '2'],
        ['device', '22'],
      ],
      { phone: '2', parameters: ['2', '22'], coupon: 'coupon of 22' },
    ],
    [
      'who goes back to the first customer has the first photos',
      [
        ['customer', 'A'],
        ['customer', 'B'],
        ['customer', 'A'],
      ],
      { photos: 'photos of A' },
    ],
  ])('%s', (_, answers, expected) => {
    const memory = TestBed.inject(JourneyMemory);
    for (const [step, answer] of answers) {
      // Has to come before the answer is written: the first visit takes its snapshot here, and one
      // taken later would already contain the step's own answer.
      memory.startOver(steps[step]);
      steps[step](memory.record, answer);
    }
    expect(order(memory.record)).toMatchObject(expected);
  });

  it('has what came late in every later step, and not in an earlier one', () => {
    const memory = TestBed.inject(JourneyMemory);
    for (const step of [steps.customer, steps.address, steps.device]) memory.startOver(step);
    // Reaches the current record and the snapshots of `address` and `device`, but not that of
    // `customer`, which comes before. Going back to `customer` therefore loses the amount again.
    memory.learn(steps.address, { activationFeeAmount: 'C$100' });
    memory.startOver(steps.device);
    expect(memory.record.activationFeeAmount).toBe('C$100');
    memory.startOver(steps.customer);
    expect(memory.record.activationFeeAmount).toBeUndefined();
  });

  it('keeps a correction from the summary when the retailer then goes back one step', () => {
    const memory = TestBed.inject(JourneyMemory);
    // `pass` comes last because it copies the record as the step leaves it. For a correction it
    // compares that copy with the previous one and carries the difference into the later steps.
    const take = (step: Step, answer: string, isCorrection = false) => {
      memory.startOver(steps[step], isCorrection);
      steps[step](memory.record, answer);
      memory.pass(steps[step], isCorrection);
    };
    take('line', '1');
    take('customer', 'A');
    take('address', 'of A');
    take('device', '11');
    take('customer', 'a', true);
    expect(order(memory.record)).toMatchObject({ customer: 'a', street: 'of A', parameters: ['1', '11'] });
    take('line', '2', true);
    expect(order(memory.record)).toMatchObject({ customer: 'a', street: 'of A', parameters: ['2', '11'] });
    take('device', '22');
    expect(order(memory.record)).toMatchObject({ customer: 'a', street: 'of A', parameters: ['2', '22'] });
  });

  it('keeps nothing when the next journey begins', () => {
    const memory = TestBed.inject(JourneyMemory);
    // A clone, because the step below writes into the record's own nested objects and would change
    // a mere reference as well.
    const empty = structuredClone(memory.record);
    memory.startOver(steps.customer);
    steps.customer(memory.record, 'A');
    memory.typed.set('form', []);
    memory.begin('photos');
    expect(memory.record).toEqual({ ...empty, requestId: 'photos' });
    expect(memory.typed.size).toBe(0);
  });
});

describe('which photos and papers belong to the order', () => {
  // The order counts: the memory looks for filed photos from the first step up to the one that
  // names the customer. It knows the steps by `modal_name`.
  const flow = ['early', 'photo', 'identity', 'papers'].map((name) => ({ component_name: name, modal_name: name }));
  const visits: Record<string, (memory: JourneyMemory, given: string) => void> = {
    /** Names the customer before there are photos. */
    early: (memory, number) => {
      memory.nameCustomer(number, 'early');
      // `photographCustomer` falls back on this number while the order has no identification yet.
      memory.record.currentUserDocument = number;
    },
    photo: (memory) => {
      // Comes before the file is sent, since it may renew the request id. On a second visit with
      // nobody named in the restored record, the earlier photo stays under the old id and the new
      // one goes under another.
      memory.photographCustomer('photo');
      file(memory);
    },
    identity: (memory, number) => {
      // Gives the step whose photos have to be taken again, if there is one; the customer is then
      // not written to the order.
      again = memory.nameCustomer(number, 'identity');
      if (!again) memory.record.dataConfirmActivation.customer = { identification: number };
    },
    papers: (memory) => file(memory),
  };
  // `sendsFile` files under the id of an open screen that belongs to the flow, so this element
  // takes the name of each visited step.
  const screen = document.createElement('ion-modal');
  let filed: string[];
  let again: string | undefined;
  const file = (memory: JourneyMemory) => {
    filed.push(memory.record.requestId);
    memory.sendsFile();
  };
  afterEach(() => screen.remove());

  // A way lists visits as a step and, where it needs one, a number. Each boolean says whether the
  // file sent at that place still belongs to the record's final id. With another customer after
  // `photo`, the id is renewed, giving `[false]`, and `photo` has to come again.
  it.each<[string, string, boolean[], isAgain?: boolean]>([
    ['a misread digit', 'photo, identity 1503900012K, identity 1503900017K', [true]],
    ['a photo that was read badly, or not at all', 'photo, identity 1503900012K', [true]],
    [
      'two digits that changed places, and one that was missing',
      'photo, identity 150390021K, identity 150390012K',
      [true],
    ],
    ['another customer', 'photo, identity 1503900012K, identity 2208990004B', [false], true],
    [
      'another customer, photographed again',
      'photo, identity 1503900012K, identity 2208990004B, photo, identity 2208990004B, papers',
      [false, true, true],
    ],
    [
      'the first one after all, photographed again',
      'photo, identity 1503900012K, identity 2208990004B, photo, identity 1503900012K',
      [false, true],
    ],
    ['another one before the camera', 'photo, identity 1503900012K, photo, identity 2208990004B', [false, true]],
    ['another one before the camera, whom nobody had named', 'photo, photo, identity 2208990004B', [false, true]],
    [
      'a paper that comes on the second way',
      'identity 1503900012K, papers, identity 1503900012K, papers',
      [true, true],
    ],
    ['papers of the customer before', 'identity 1503900012K, papers, identity 2208990004B, papers', [false, true]],
    [
      'another customer in the step before the photos',
      'early 1503900012K, photo, early 2208990004B, photo, identity 2208990004B',
      [false, true],
    ],
  ])('%s', (_, way, expected, isAgain = false) => {
    const memory = TestBed.inject(JourneyMemory);
    memory.begin();
    // After `begin`, which replaces the record, and before the first `startOver`, so that the
    // snapshots contain the flow too.
    memory.record.currentComponentsInFlow = flow;
    document.body.append(screen);
    filed = [];
    again = undefined;
    for (const [name, number = ''] of way.split(', ').map((visit) => visit.split(' '))) {
      screen.id = name;
      memory.startOver(visits[name]);
      visits[name](memory, number);
      memory.pass(visits[name], false);
    }
    expect(filed.map((id) => id === memory.record.requestId)).toEqual(expected);
    expect(again).toBe(isAgain ? 'photo' : undefined);
  });
});

it('knows an order that is sent again by its id, and any other by another', () => {
  const memory = TestBed.inject(JourneyMemory);
  const order = { customer: { identification: 'A' } };
  const first = memory.orderOf(order);
  // Equal content is enough; it need not be the same object.
  expect(memory.orderOf({ customer: { identification: 'A' } })).toEqual(first);
  const second = memory.orderOf({ customer: { identification: 'B' } });
  expect(second.request_id).not.toBe(first.request_id);
  // The first may have been booked all the same.
  expect(memory.orderOf(order)).toEqual(first);
  memory.record.requestId = 'first-id';
  const photographed = memory.orderOf({ ...order, photos: 'first-id' });
  memory.record.requestId = 'second-id';
  // The record's current request id is blanked out of the content before it is compared, so both
  // orders read alike although their photos have different ids.
  expect(memory.orderOf({ ...order, photos: 'second-id' }).request_id).toBe(photographed.request_id);
  // Each try gets a deep copy, so changing its customer leaves the order at `A`.
  first.customer.identification = 'C';
  expect(order.customer.identification).toBe('A');
});
