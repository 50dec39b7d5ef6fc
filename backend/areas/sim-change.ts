/*
 * Moves a phone line to a new SIM card. The request is checked for completeness, then the number,
 * then the card: it must be of the shop and not in use. Only after that is a sale at price 0
 * recorded and the card remembered, so a refused order leaves no trace. A card counts as used
 * whether an activation or an earlier change took it.
 */
import { data, refuse, wrapped, type Area, type Json } from '../answers';
import { receiptOf, recordSale } from '../sales';
import type { World } from '../world';
import { ordersOf } from './activations';

/** The cards that lines were moved to. */
const createCards = (): Set<string> => new Set();

/**
 * The country code may be there or not, and only the eight digits are captured: 50588887777 and
 * 88887777 both give 88887777.
 */
const ownNumber = /^(?:505)?([578]\d{7})$/;
const ofTheShop = /^89505\d{14}$/;

/**
 * A missing card, list or entry gives empty text, which then fails the checks of the route instead
 * of throwing.
 */
const parameterOf = (card: Json, name: string): string =>
  String(card?.parameters?.find((entry: Json) => entry.name === name)?.value ?? '');

function isActive(world: World, iccid: string): boolean {
  // Accepted activation orders keep their card under icc, while this route's request calls it
  // iccid. Only the first resource of the first activation is compared.
  const inOrder = ({ order }: { order: Json }) => parameterOf(order.activation?.[0]?.resources?.[0], 'icc') === iccid;
  return ordersOf(world).accepted.some(inOrder) || world.keep(createCards).has(iccid);
}

export default {
  'POST /sims/order': ({ world, user, body, headers }) => {
    const [oldCard, newCard] = body?.resources ?? [];
    const phone = ownNumber.exec(parameterOf(oldCard, 'msisdn'))?.[1];
    const iccid = parameterOf(newCard, 'iccid');
    const isNamed = oldCard?.name === 'old_simcard' && newCard?.name === 'new_simcard';
    // Without the header the action has to be sim_change; with it, the header and the order must
    // agree.
    const isOwnAction = (headers['x-function'] || 'sim_change') === body?.order?.action;
    if (!isNamed || !isOwnAction || !parameterOf(newCard, 'request_id') || !body.customer?.identification) {
      return refuse(400, { message: 'La orden está incompleta' });
    }
    if (!phone) return refuse(404, { message: 'Este número no es de nuestra red' });
    if (!ofTheShop.test(iccid)) return refuse(409, { message: 'Esta SIM no es de tu tienda.' });
    if (isActive(world, iccid)) return refuse(409, { message: 'Esta SIM ya está activa. Usa otra.' });

    const sale = recordSale(world, user, { type: 'sim-change', phone, name: 'Cambio de SIM', price: 0, moved: 0 });
    const receipt = receiptOf(sale);
    // From here on isActive finds the card, so the same order sent again gets the 409.
    world.keep(createCards).add(iccid);
    return data({
      transaction_id: receipt.id_transaction,
      transaction_date: receipt.date,
      kuvo_reward: wrapped('NotApplicable'),
    });
  },
} satisfies Area;
