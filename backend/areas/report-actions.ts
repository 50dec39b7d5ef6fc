/*
 * Tells the app which actions each kind of transaction offers, and carries them out. The offered
 * table feeds both routes: POST /configuration sends it whole, and POST /reports/action looks in
 * it again before it runs the function of that name in actions, so a client cannot run an action
 * on a kind of transaction that does not offer it. Reversals go through a route of their own,
 * which only an owner may use and which compares the request with the stored sale first.
 */
import { config, data, money, refuse, type Answer, type Area, type Call, type Json } from '../answers';
import { isReversible, receiptOf, reverseSale, type Sale } from '../sales';
import { transactionsOf } from '../transactions';
import { pdf } from '../pdf';

/**
 * Builds the enable_by condition on the status. POST /reports/action reads the same values again,
 * so one list rules both what the app is told and what is accepted here.
 */
const whileIn = (...statuses: string[]) => [{ key: 'status.value', values: statuses }];
const owners = [{ id: 'owner', permissions: [] }];

/**
 * This one depends on the reversible flag and not on a status. The function table has no entry for
 * reverse, as the work is done by POST /sales/transaction/reverse.
 */
const reversal = (product: string) => ({
  name: 'reverse',
  label: 'Reversar',
  subtype: 'reversion_flow',
  access: owners,
  enable_by: [{ key: 'additional_data.value.reversible.value', values: [true] }],
  parameters: [
    { key: 'product_type', value: product },
    { key: 'refresh', value: 'true' },
  ],
});

const receipt = {
  name: 'receipt',
  label: 'Descargar recibo',
  subtype: 'download_file',
  access: [],
  enable_by: whileIn('success', 'reversed'),
  parameters: [{ key: 'download_success_message', value: 'Guardamos el recibo en tus documentos' }],
};

const contract = {
  name: 'contract',
  label: 'Firmar contrato',
  subtype: 'browser',
  access: [],
  enable_by: [{ key: 'additional_data.value.contract_url.value', values: 'not_empty' }],
  parameters: [{ key: 'url', value: 'additional_data.value.contract_url.value' }],
};

const payment = {
  name: 'payment',
  label: 'Validar pago',
  subtype: 'validate-postpaid-payment',
  access: [],
  enable_by: whileIn('pending'),
  parameters: [],
};

const retry = {
  name: 'retry',
  label: 'Reintentar',
  subtype: 'retry_portability',
  access: [],
  enable_by: whileIn('failed'),
  parameters: [],
};

const cancel = {
  name: 'cancel',
  label: 'Cancelar orden',
  subtype: 'api-method',
  access: [],
  enable_by: whileIn('pending'),
  parameters: [{ key: 'refresh', value: 'true' }],
};

/** By the transaction's type and subtype. */
const offered: [string, string, Json[]][] = [
  ['sale', 'recharge', [reversal('recharge'), receipt]],
  ['sale', 'package', [reversal('package'), receipt]],
  ['reversal', 'reversal', [receipt]],
  ['cash_in', 'cash-in', [receipt]],
  ['activation', 'activation', [contract, payment]],
  ['activation', 'portability', [retry]],
  ['technical_service', 'technical-support', [cancel]],
];

/**
 * The keys must equal the names of the offered actions. Of those, reverse, contract and retry have
 * no function here, so asking for them through POST /reports/action gives a 404.
 */
const actions: Record<string, (sale: Sale) => Answer> = {
  receipt: (sale) => {
    const { phone, product_name, date, id_transaction, payment_method, price } = receiptOf(sale);
    const content = pdf('Recibo', [
      `Transacción: ${id_transaction.formattedValue}`,
      `Fecha: ${date.formattedValue}`,
      `Número: ${phone.formattedValue}`,
      `Producto: ${product_name.formattedValue}`,
      `Total: C$${price.formattedValue}`,
      `Forma de pago: ${payment_method.formattedValue}`,
    ]);
    return data({ content, type_file: 'application/pdf' });
  },
  /** Whoever asks has paid by then. */
  payment: (sale) => {
    // Only a pending sale gets this far, because the payment action lists just that status. The
    // new status is set on the very object that saleOf found.
    sale.status = 'success';
    const order_detail = { message_code: 'PAYMENT_CONFIRMED', transaction_id: sale.id, phone_number: sale.phone };
    return data({ orderPaymentStatusResponse: { order_detail } });
  },
  // Cancelling has no status of its own: the order ends as failed, and the pending check before it
  // refuses one that has already ended.
  cancel: (sale) => {
    sale.status = 'failed';
    return data({}, { message: 'Cancelamos la orden' });
  },
};

const saleOf = ({ world }: Call, id: unknown) => transactionsOf(world.state).find((sale) => sale.id === id);

export default {
  'POST /configuration': ({ body }) =>
    body?.['content-type'] === 'kal-vora-transaction-detail-type'
      ? config(
          offered.map(([type, subtype, list]) => ({
            transaction_detail_type: type,
            transactionDetailSubtype: subtype,
            actions: list,
            status: 'active',
          })),
        )
      : refuse(400, { message: 'No conocemos ese contenido' }),

  'POST /reports/action': (call) => {
    const { item, name } = call.body ?? {};
    const sale = saleOf(call, item?.id?.value);
    // The type and subtype are taken from the item in the request, while the sale itself is found
    // by its id alone.
    const known = offered.find(([type, subtype]) => type === item?.type?.value && subtype === item?.subtype?.value);
    const action = known?.[2].find((one) => one.name === name);
    // hasOwn looks at the table's own keys, so an offered action without a function stops here and
    // is not called as undefined.
    if (!sale || !action || !Object.hasOwn(actions, name)) {
      return refuse(404, { message: 'No encontramos la transacción' });
    }
    // Only the first condition is read, which is enough because each action that can run has
    // exactly one, made by whileIn. A receipt asked for while the sale is pending gets the 409.
    const [{ values }] = action.enable_by;
    if (!values.includes(sale.status))
      return refuse(409, { message: 'La transacción ya cambió. Actualiza el reporte.' });
    return actions[name](sale);
  },

  'POST /sales/transaction/reverse': (call) => {
    const { body, headers, user, world } = call;
    const sale = saleOf(call, body?.transaction_id);
    // The role is checked before the sale is reported as found or not, so anyone but an owner gets
    // the same 403 for every id.
    if (!user.roles.some(({ id }) => id === 'owner')) return refuse(403, { message: 'Solo el dueño puede reversar' });
    if (!sale || body.transaction_type !== 'sale' || headers['x-function'] !== sale.type) {
      return refuse(404, { message: 'No encontramos la venta' });
    }
    // The amount and the number must equal the stored ones strictly: a price sent as text does not
    // match.
    if (body.amount !== sale.price || body.customer_msisdn !== sale.phone) {
      return refuse(400, { message: 'Los datos no coinciden con la venta' });
    }
    // This comes before the general check so that a sale reversed earlier gets its own message.
    if (sale.status === 'reversed') return refuse(409, { message: 'Esta venta ya fue reversada' });
    if (!isReversible(sale)) return refuse(409, { message: 'Solo puedes reversar las ventas exitosas de hoy' });
    // The receipt is that of the reversal which reverseSale returns, so the id and the date are
    // the reversal's, while the amounts below come from the original sale.
    const { phone, product_name, date, id_transaction } = receiptOf(reverseSale(world, user, sale));
    return data({
      id: id_transaction,
      phone,
      product: product_name,
      date,
      initial_amount: money(sale.price),
      reversed_amount: money(sale.price),
      not_recovery_amount: money(0),
    });
  },
} satisfies Area;
