/*
 * Takes activation, device and portability orders, hands out their contract links and restarts
 * failed portabilities. An order is first checked for objections; only then does it get its
 * numbers, join the world's accepted list and go into the sales. The reference number ties these
 * steps together: the contract route looks it up among the accepted orders, and the sale's id is
 * derived from it. A retry works on the recorded sales and leaves the accepted list as it was.
 */
import { data, dateAndTime, isoDay, refuse, wrapped, type Area, type Json } from '../answers';
import { recordSale, type SaleType } from '../sales';
import { transactionsOf } from '../transactions';
import type { World } from '../world';
import { portabilityPins } from './portability';

interface Parameter {
  name: string;
  value: Json;
}

interface Orders {
  /** Accepted orders as they were sent, with the number that each of them got. */
  accepted: { order: Json; msisdn: string; reference: string }[];
  /** What the next order ends in, in place of what follows from it. */
  nextStatus?: 'SUCCESS' | 'IN_PROGRESS' | 'PAYMENT_ADVANCE';
}

const createOrders = (): Orders => ({ accepted: [] });

/** The shop's activation orders, for tests and other areas. */
export const ordersOf = (world: World): Orders => world.keep(createOrders);

/**
 * Only the first resource of the first activation is read. A body without one counts as having no
 * parameters, so objection refuses it rather than throwing.
 */
const parametersOf = (order: Json): Parameter[] => order?.activation?.[0]?.resources?.[0]?.parameters ?? [];
const parameterOf = (order: Json, name: string) => parametersOf(order).find((entry) => entry.name === name)?.value;

/** What the real backend would not take. */
function objection(world: World, order: Json): string | undefined {
  const { accepted } = ordersOf(world);
  const names = parametersOf(order).map(({ name }) => name);
  if (!order?.order?.action || !order.order.journey || !names.includes('request_id')) return 'La orden está incompleta';
  // parameterOf takes the first match, so a second entry of the same name would go unnoticed.
  if (new Set(names).size < names.length) return 'La orden repite un dato';
  const ported = String(parameterOf(order, 'customer_msisdn') ?? '');
  if (order.order.journey === 'portability' && !portabilityPins(world).get(ported)?.confirmed) {
    return 'Falta confirmar el PIN de portabilidad';
  }
  // An empty value never counts as used, so orders without a chip don't block each other. Refused
  // orders aren't in the list, so their chip stays free.
  const isUsed = (name: string) => {
    const value = parameterOf(order, name);
    return !!value && accepted.some((other) => parameterOf(other.order, name) === value);
  };
  if (isUsed('icc')) return 'Este chip ya está activo. Usa otro chip.';
  return undefined;
}

function statusOf(order: Json): string {
  if (order.order.journey === 'portability') return 'IN_PROGRESS';
  // Reading activation[0] unguarded holds only after objection has passed, since request_id is
  // found inside it.
  return order.activation[0].offer_device?.id ? 'PAYMENT_ADVANCE' : 'SUCCESS';
}

/** As the reports call it, and what they name where the customer takes no product. */
function kindOf(order: Json): { type: SaleType; name: string } {
  const { journey } = order.order;
  if (journey === 'portability') return { type: 'portability', name: 'Portabilidad prepago' };
  if (journey !== 'registration') return { type: 'activation', name: 'Línea nueva' };
  // A registration with an imei is a handset. Brand and model are joined and trimmed, so if one is
  // missing the other stands alone, and "Equipo" is used when both are.
  if (parameterOf(order, 'imei')) {
    const handset = ['brand', 'model'].map((name) => parameterOf(order, name) ?? '').join(' ');
    return { type: 'device', name: handset.trim() || 'Equipo' };
  }
  return { type: 'line-registration', name: 'Línea' };
}

const transactionId = (reference: string) => `T-${reference}`;

function resultOf(order: Json, msisdn: string, reference: string) {
  const now = new Date();
  // Keeps only the flat fields of a record; nested objects, arrays and null all have typeof
  // "object" and are dropped.
  const texts = (record: Json) =>
    Object.fromEntries(
      Object.entries(record)
        .filter(([, value]) => typeof value !== 'object')
        .map(([name, value]) => [name, wrapped(value)]),
    );
  return {
    transaction_date: wrapped(now.toISOString(), dateAndTime(now)),
    transaction_id: wrapped(transactionId(reference)),
    customer: { attributes: texts(order.customer ?? {}) },
    order: {
      attributes: {
        reference_number: wrapped(reference),
        date: wrapped(isoDay(now)),
        action: wrapped(order.order.action),
      },
    },
    activation: {
      attributes: {
        resources: {
          attributes: {
            parameters: { attributes: { msisdn: wrapped(msisdn), icc: wrapped(parameterOf(order, 'icc') ?? '') } },
          },
        },
      },
    },
  };
}

const order: Area[string] = ({ world, user, body, headers }) => {
  const orders = ordersOf(world);
  // The header must name the same action as the body. Where both are missing they match, and
  // objection then refuses the order for lack of an action.
  const message = headers['x-function'] === body?.order?.action ? objection(world, body) : 'La orden está incompleta';
  if (message) return refuse(409, { message });
  const reference = String(700100 + orders.accepted.length);
  // The msisdn sent comes first, then the pin parameter, then a number made from the count before
  // the push: the third order gets reference 700102 and, if it sends neither, 84110202.
  const msisdn = String(parameterOf(body, 'msisdn') || parameterOf(body, 'pin') || 84110200 + orders.accepted.length);
  orders.accepted.push({ order: body, msisdn, reference });
  const { offer } = body.activation?.[0] ?? {};
  const status = orders.nextStatus ?? statusOf(body);
  // A preset status serves for one accepted order; a refused one returns earlier and leaves it in
  // place.
  orders.nextStatus = undefined;
  const { type, name } = kindOf(body);
  const isPorted = type === 'portability';
  recordSale(world, user, {
    id: transactionId(reference),
    type,
    status: status === 'SUCCESS' ? 'success' : 'pending',
    order: isPorted ? body : undefined,
    // The customer keeps the number that he brings; the other one serves until it has come.
    phone: isPorted ? String(parameterOf(body, 'customer_msisdn')) : msisdn,
    name: offer?.name ?? name,
    price: Number(offer?.price) || 0,
    // The customer pays for the line, not the store.
    moved: 0,
    product_id: offer?.id,
  });
  const answer = data(resultOf(body, msisdn, reference));
  // The result block still says SUCCESS; the order's own outcome goes beside it.
  answer.body.response.status = status;
  return answer;
};

export default {
  'POST /activation/order': order,
  'POST /register/customer/device': order,

  'GET /activation/contract/cosign': ({ world, query }) => {
    const reference = query.get('reference_number') ?? '';
    if (!query.get('date') || !query.get('action')) return refuse(400, { message: 'Falta la fecha o el trámite' });
    if (!ordersOf(world).accepted.some((one) => one.reference === reference)) {
      return refuse(404, { message: 'No encontramos el contrato' });
    }
    const contract = `${world.outside}/contract/sign?reference=${reference}`;
    // Until it is signed, the reports lead to it too.
    const sale = world.state.sales.find(({ id }) => id === transactionId(reference));
    if (sale) sale.details = { contract_url: { label: 'Contrato', value: contract, show: false } };
    return data({ contract_url: wrapped(contract) });
  },

  'POST /activation/portability/retry': ({ world, user, body }) => {
    const steps = body?.orderData?.flowTrack?.steps;
    if (!body?.directRetry || !steps?.length || steps.some((step: Json) => !step.information?.length)) {
      return refuse(400, { message: 'La portabilidad no llegó completa' });
    }
    const { state } = world;
    const failed = transactionsOf(state).find(
      ({ type, status, phone }) =>
        type === 'portability' && status === 'failed' && phone === String(body.customerMsisdn),
    );
    if (!failed) return refuse(409, { message: 'Esta portabilidad ya está en camino' });
    // The same one goes on: the reports show it once, under way since now.
    state.past = state.past.filter((sale) => sale !== failed);
    // Both lists are filtered, since the failed sale may stand in either.
    state.sales = state.sales.filter((sale) => sale !== failed);
    // The spread comes first, so that the new status and the emptied details override those of the
    // failed sale; the id stays the same.
    recordSale(world, user, { ...failed, status: 'pending', details: undefined });
    const answer = data({ transaction_id: wrapped(failed.id) });
    answer.body.response.status = 'IN_PROGRESS';
    return answer;
  },
} satisfies Area;
