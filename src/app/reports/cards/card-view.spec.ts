/*
 * Checks what cardView makes of a transaction: the title, kind, amount and badge of the card, and
 * the rows with its details. The channel and the accounting type decide the layout, so the table
 * varies these two and changes single cells where a case needs it. Every transaction starts out as
 * a failed sale of a top-up, and each expectation shows what differs from that.
 */
import { AdditionalDataEntry, ReportTransaction } from '../report-transaction';
import { DailyTransactionsConfig } from '../reports.service';
import { cardView } from './card-view';

/**
 * The label is the text expected in the results, so an expected 'seller' or 'to your balance'
 * points to the form it came from.
 */
const form = (label: string) => ({ show: true, label, icon: { url: `${label}.svg` } });
/**
 * transactionIdValue is hidden while transactionId is shown, which leaves the id row with a label
 * but no value. statusSuccessColor is what the colour of a transaction is compared with for the
 * badge.
 */
const config = {
  forms: {
    phoneNumber: form('number'),
    transactionType: form('type'),
    transactionAmount: form('to your balance'),
    sellerLabel: form('seller'),
    transactionId: form('id'),
    transactionIdValue: { show: false },
    transactionStatus: form('status'),
    phoneNumberActivation: form('number'),
    billingAccountActivation: form('account'),
    registerType: form('registered'),
  },
  actions: {},
  formatting: { statusSuccessColor: 'success' },
} as unknown as DailyTransactionsConfig;

const cell = (value: string) => ({ value, formattedValue: value, show: true });
/**
 * Cells replace whole members of the transaction, whereas texts replace or add single entries of
 * its additional data.
 */
function transaction(
  channel: string,
  accounting: string,
  cells: Partial<ReportTransaction> = {},
  texts: Record<string, string> = {},
): ReportTransaction {
  // Later keys win, so an empty customer_msisdn in texts clears the default number and doesn't
  // fall back to it.
  const entries = Object.entries({ amount: 'C$50.00', customer_msisdn: '8845-1207', ...texts });
  return {
    channel: cell(channel),
    accounting_type: cell(accounting),
    type: cell('Sale'),
    subtype: cell('Top-up'),
    status: cell('Failed'),
    color: cell('danger'),
    additional_data: {
      formattedValue: Object.fromEntries(
        entries.map(([name, formattedValue]): [string, AdditionalDataEntry] => [name, { label: name, formattedValue }]),
      ),
    },
    ...cells,
  };
}

describe('cardView', () => {
  const failed = { text: 'Failed', color: 'danger' };

  // Expected values stand in the order title, kind, amount, status. ' Debit ' must be read like
  // debit, despite the spaces and the capital. A sale in credit has no badge even though its
  // status is Failed, but a cashin in credit has one. Activations have no amount, although the
  // data holds C$50.00, and use the billing account as title when the number is empty.
  it.each([
    ['a sale: whose, what, how much', transaction('sales', ' Debit '), ['8845-1207', 'Top-up', 'C$50.00', failed]],
    [
      'a sale that has ended well: no badge',
      transaction('sales', 'debit', { color: cell('success') }),
      ['8845-1207', 'Top-up', 'C$50.00', undefined],
    ],
    [
      'money that came in: what brought it',
      transaction('sales', 'credit'),
      ['Top-up', 'to your balance', 'C$50.00', undefined],
    ],
    [
      'a purchase of balance: its state too',
      transaction('cashin', 'credit'),
      ['Top-up', 'to your balance', 'C$50.00', failed],
    ],
    ['a line without a price', transaction('activations', ''), ['8845-1207', 'Top-up', undefined, failed]],
    [
      'a line that only has an account yet',
      transaction('activations', '', {}, { customer_msisdn: '', billing_account: '6001' }),
      ['6001', 'Top-up', undefined, failed],
    ],
    [
      'a line whose state is hidden',
      transaction('activations', '', { status: { formattedValue: 'Failed', show: false } }),
      ['8845-1207', 'Top-up', undefined, undefined],
    ],
    [
      'a registration: what was registered',
      transaction('manual_registration', ''),
      ['Sale', 'registered Top-up', undefined, failed],
    ],
  ])('shows %s', (_, item, expected) => {
    // The optional access turns a missing view into four undefined values, which match none of the
    // cases, so the test fails with a readable difference.
    const view = cardView(item, config);
    expect([view?.title, view?.kind, view?.amount, view?.status]).toEqual(expected);
  });

  // Neither debit nor credit: for the sales channel there is then no card at all, not an empty
  // one.
  it('shows nothing of a sale that neither brought nor took money', () => {
    expect(cardView(transaction('sales', 'transfer'), config)).toBeUndefined();
  });

  it('lists what is known, in the order of a ticket', () => {
    const rows = (item: ReportTransaction) => cardView(item, config)?.rows.map(({ label, value }) => [label, value]);
    // Has show set, which the entries made by transaction() lack; amount and number are
    // accordingly not among the expected rows.
    const more = { label: 'Validity', formattedValue: '7 days', show: true };
    // The seller is empty, so no row is expected for it, unlike the id, whose label stays.
    const sale = transaction('sales', 'debit', { id: cell('70'), seller: cell('') });
    // Changes sale itself. The copies spread from it below share this additional data, so Validity
    // turns up in them as well.
    sale.additional_data!.formattedValue!['validity'] = more;
    expect(rows(sale)).toEqual([
      ['id', undefined],
      ['status', 'Failed'],
      ['Validity', '7 days'],
    ]);
    // The same sale in credit loses its id and status rows and keeps just the additional entry.
    expect(rows({ ...sale, accounting_type: cell('credit') })).toEqual([['Validity', '7 days']]);
    // Looks for the seller row alone and leaves open what else a cashin lists.
    expect(rows({ ...sale, channel: cell('cashin'), seller: cell('Kevin') })).toContainEqual(['seller', 'Kevin']);
  });
});
