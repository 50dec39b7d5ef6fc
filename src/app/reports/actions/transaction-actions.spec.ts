/*
 * Checks how values are found in a transaction by path, and which configured actions are offered
 * for it. The path tests call getValue directly on a shared item. The last test runs the real
 * TransactionActionsService with a stubbed HttpService, so the configuration query is built for
 * real and can be checked at the end.
 */
import { TestBed } from '@angular/core/testing';

import { EnableService } from '@core/access/enable.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { HttpService } from '@core/http/http.service';
import { ReportTransaction } from '../report-transaction';
import { ActionRoadsService } from './action-roads.service';
import { TransactionActionsService } from './transaction-actions.service';
import { getValue } from './transaction-values';

/**
 * Two steps share a name on purpose, to show which one a lookup by name returns.
 */
const steps = [
  { stepName: 'Firma', link: 'first' },
  { stepName: 'Firma', link: 'second' },
];
const order_data = { flowName: 'port_in', flowTrack: { steps } };
/**
 * The same order_data sits on both sides, which the lookup by name requires. The amount is the
 * number 1, and free is 0 to test a falsy value.
 */
const item: ReportTransaction = {
  type: { value: 'sales' },
  subtype: { value: 'recharge' },
  status: { value: 'done' },
  additional_data: { value: { order_data, amount: { value: 1 }, free: { value: 0 } }, formattedValue: { order_data } },
};

// A 0 counts as empty, so free gives undefined, and a missing member ends the walk without an
// error. For Firma the list is turned round before it becomes an object; the later entry wins
// there, so the first step, with link first, remains.
it.each([
  ['status.value', 'done'],
  ['status.missing.value', undefined],
  ['additional_data.value.free.value', undefined],
  ['additional_data.value.order_data.flowTrack.steps.Firma.link', 'first'],
])('finds at %s %s', (path, value) => expect(getValue(item, path)).toBe(value));

// With an empty order_data on the formatted side no copy is made, steps stays a list, and a list
// has no member called Firma.
it('finds steps by name only where both sides of the record have them, and changes neither', () => {
  const path = 'additional_data.value.order_data.flowTrack.steps.Firma.link';
  const half = { additional_data: { value: { order_data }, formattedValue: { order_data: {} } } };
  expect(getValue(half as unknown as ReportTransaction, path)).toBeUndefined();
  // Compares by identity, so it also fails if the original list had been replaced by an equal one.
  expect(order_data.flowTrack.steps).toBe(steps);
});

it('offers what the user may do and the transaction allows, in the configured order', async () => {
  // The item has no id, so the first entry of enable_by doesn't hold for it. An action made here
  // is offered on its second entry alone, which shows that one fulfilled entry is enough.
  const rule = (name: string, key: string, values?: unknown, access?: unknown[]) => ({
    name,
    access,
    enable_by: [
      { key: 'id.value', values: 'not_empty' },
      { key, values },
    ],
  });
  // Two of the six remain. The first falls to its access list; '1' doesn't equal the number 1; a
  // rule without values and an action without rules are not offered. [2, 1] contains the amount,
  // and the status is filled.
  const actions = [
    rule('for others', 'status.value', 'not_empty', [{ id: 'owner' }]),
    rule('text for a number', 'additional_data.value.amount.value', ['1']),
    rule('no values', 'status.value'),
    { name: 'no rules' },
    rule('by its number', 'additional_data.value.amount.value', [2, 1]),
    rule('by its presence', 'status.value', 'not_empty'),
  ];
  const entry = (transactionDetailSubtype: string) => ({ transaction_detail_type: 'sales', transactionDetailSubtype });
  // The entry for package comes first with the same type, so a search by type alone would stop
  // there and find no actions. The bare entry has no actions member at all.
  const config = [{ ...entry('package'), actions: [] }, { ...entry('recharge'), actions }, entry('bare')];
  const postCache = vi.fn(async () => ({ response: { config } }));
  TestBed.configureTestingModule({
    providers: [
      { provide: ActionRoadsService, useValue: {} },
      { provide: AnalyticsService, useValue: {} },
      {
        provide: EnableService,
        useValue: {
          getUserAccess: async () => ({}),
          // Grants whatever has no access list, or an empty one, so the user's own rights play no
          // part here.
          getEnabledSync: ({ access }: { access?: unknown[] }) => !access?.length,
        },
      },
      { provide: HttpService, useValue: { postCache } },
    ],
  });
  const service = TestBed.inject(TransactionActionsService);
  const names = async (one?: ReportTransaction) => (await service.getActions(one)).map(({ name }) => name);
  expect(await names(item)).toEqual(['by its number', 'by its presence']);
  expect(await names({ ...item, subtype: { value: 'bare' } })).toEqual([]);
  // Differs from the configured recharge by its capital letter alone and must find nothing.
  expect(await names({ ...item, subtype: { value: 'Recharge' } })).toEqual([]);
  expect(await names()).toEqual([]);
  // The key contains no type or subtype of the item, so the same one serves all the calls above.
  expect(postCache).toHaveBeenCalledWith(
    expect.stringMatching(/\/configuration$/),
    expect.objectContaining({ 'content-type': 'kal-vora-transaction-detail-type' }),
    expect.objectContaining({
      key: '/configuration?filters[]&fields[transaction_detail_type,transactionDetailSubtype,actions,status]',
    }),
  );
});
