import { data, refuse, wrapped, type Area, type Json } from '../answers';
import type { World } from '../world';

/** Customers who have a wallet, by their document's number. */
const createAccounts = (): Map<string, { order: Json; reference: string }> => new Map();

export const walletAccountsOf = (world: World) => world.keep(createAccounts);

const parameters = (order: Json): { name: string; value: Json }[] =>
  order?.activation?.[0]?.resources?.[0]?.parameters ?? [];

function open(world: World, order: Json): { reference: string } | string {
  const accounts = walletAccountsOf(world);
  const names = parameters(order).map(({ name }) => name);
  const document = order?.customer?.identification;
  if (!document || !names.includes('request_id') || !names.includes('financial_registration')) {
    return 'La orden está incompleta';
  }
  if (new Set(names).size < names.length) return 'La orden repite un dato';
  const account = { order, reference: String(310200 + accounts.size) };
  accounts.set(document, account);
  return account;
}

export default {
  'POST /activation/customer/create-client-zq': ({ world, body, headers }) => {
    if (headers['x-function'] !== body?.order?.action) return refuse(400, { message: 'La orden está incompleta' });
    // One that is there already is validated.
    const account = walletAccountsOf(world).get(body.customer?.identification) ?? open(world, body);
    if (typeof account === 'string') return refuse(409, { message: account });
    return data({
      email: wrapped(body.customer.email ?? ''),
      transaction_id: wrapped(`W-${account.reference}`),
      reference_number: wrapped(account.reference),
    });
  },

  'POST /activation/mfs/order': ({ world, body }) => {
    const { address } = body?.customer ?? {};
    const hasLine = parameters(body).some(({ name, value }) => name === 'msisdn' && value);
    if (!hasLine || !address?.state || !address.city || !address.street) {
      return refuse(400, { message: 'Faltan datos del cliente' });
    }
    if (walletAccountsOf(world).has(body.customer.identification)) {
      return refuse(409, { message: 'Este cliente ya tiene una cuenta Kuvo Money' });
    }
    const account = open(world, body);
    if (typeof account === 'string') return refuse(409, { message: account });
    const today = new Intl.DateTimeFormat('es-NI', { dateStyle: 'medium', timeZone: 'America/Managua' });
    return data({
      customer: { attributes: { email: wrapped(body.customer.email ?? '') } },
      transaction_date: wrapped(today.format(new Date())),
    });
  },
} satisfies Area;
