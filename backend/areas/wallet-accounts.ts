/*
 * Opens wallet accounts for customers through two routes that share one map per world, keyed by
 * the customer's identification. Both hand the order to `open`, which checks it, stores the
 * account and records a sale, or returns a message that the route sends as a 409. They differ on a
 * customer who already has an account: the client route answers with the stored reference, while
 * the order route refuses.
 */
import { data, dateAndTime, refuse, wrapped, type Area, type Json } from '../answers';
import { recordSale } from '../sales';
import type { ShopUser } from '../state';
import type { World } from '../world';

/** Customers who have a wallet, by their document's number. */
const createAccounts = (): Map<string, { order: Json; reference: string }> => new Map();

export const walletAccountsOf = (world: World) => world.keep(createAccounts);

/**
 * Any missing level of the order gives an empty list, so `open` finds no required names and
 * reports the order as incomplete instead of throwing.
 */
const parameters = (order: Json): { name: string; value: Json }[] =>
  order?.activation?.[0]?.resources?.[0]?.parameters ?? [];

function open(world: World, user: ShopUser, order: Json): { reference: string } | string {
  const accounts = walletAccountsOf(world);
  const names = parameters(order).map(({ name }) => name);
  const document = order?.customer?.identification;
  if (!document || !names.includes('request_id') || !names.includes('financial_registration')) {
    return 'La orden está incompleta';
  }
  // A set drops repeats: `request_id`, `msisdn`, `msisdn` makes 2 names out of 3, so the order is
  // refused.
  if (new Set(names).size < names.length) return 'La orden repite un dato';
  // The size is read before the account is stored, so the first reference is 310200 and the next
  // customer's is 310201.
  const account = { order, reference: String(310200 + accounts.size) };
  accounts.set(document, account);
  recordSale(world, user, {
    id: `W-${account.reference}`,
    type: 'wallet-account',
    phone: String(order.customer.phone_number ?? parameters(order).find(({ name }) => name === 'msisdn')?.value ?? ''),
    name: 'Cuenta Kuvo Money',
    price: 0,
    moved: 0,
  });
  return account;
}

export default {
  'POST /activation/customer/create-client-zq': ({ world, user, body, headers }) => {
    if (headers['x-function'] !== body?.order?.action) return refuse(400, { message: 'La orden está incompleta' });
    // One that is there already is validated.
    const account = walletAccountsOf(world).get(body.customer?.identification) ?? open(world, user, body);
    if (typeof account === 'string') return refuse(409, { message: account });
    return data({
      email: wrapped(body.customer.email ?? ''),
      transaction_id: wrapped(`W-${account.reference}`),
      reference_number: wrapped(account.reference),
    });
  },

  'POST /activation/mfs/order': ({ world, user, body }) => {
    const { address } = body?.customer ?? {};
    const hasLine = parameters(body).some(({ name, value }) => name === 'msisdn' && value);
    if (!hasLine || !address?.state || !address.city || !address.street) {
      return refuse(400, { message: 'Faltan datos del cliente' });
    }
    // This must come before `open`, which would replace the stored account and record a second
    // sale.
    if (walletAccountsOf(world).has(body.customer.identification)) {
      return refuse(409, { message: 'Este cliente ya tiene una cuenta Kuvo Money' });
    }
    const account = open(world, user, body);
    if (typeof account === 'string') return refuse(409, { message: account });
    return data({
      customer: { attributes: { email: wrapped(body.customer.email ?? '') } },
      transaction_date: wrapped(dateAndTime(new Date())),
    });
  },
} satisfies Area;
