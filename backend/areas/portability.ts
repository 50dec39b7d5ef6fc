/*
 * Gives out a portability PIN for a phone number and later checks it. The POST route stores one
 * entry per number in a map that the world keeps; the GET route looks that entry up, runs its
 * checks in a fixed order and marks it confirmed. So the POST has to come first. Code elsewhere
 * reaches the same map through portabilityPins.
 */
import { data, dateAndTime, refuse, wrapped, type Answer, type Area, type Json } from '../answers';
import type { World } from '../world';

interface Pin {
  pin: string;
  /** Whoever asked for it, as "type/number". */
  document: string;
  operator: string;
  expires: number;
  /** It was given with the right PIN: the number may come. */
  confirmed?: boolean;
}

const day = 24 * 60 * 60_000;

/** By the number that leaves its operator. */
const createPins = () => new Map<string, Pin>();
export const portabilityPins = (world: World) => world.keep(createPins);

/** Numbers that this operator has given out itself. */
const isOurs = (number: string) => number.startsWith('8411');

/**
 * Upper case makes the document number match however it was typed: CI with 12a gives CI/12A both
 * when the PIN is stored and when it is checked.
 */
const documentOf = (type: Json, number: Json) => `${type}/${String(number).toUpperCase()}`;

/** The app has texts of its own for these codes. */
function refusePin(code: string, message: string): Answer {
  const answer = refuse(409, { code });
  answer.body.response.result.result_message = wrapped(code, message);
  return answer;
}

export default {
  'POST /activation/portability/code': ({ world, body }) => {
    const { id_type, id_number, operator_id, donor_msisdn } = body ?? {};
    if (!id_type || !id_number || !operator_id) return refuse(400, { message: 'Faltan datos para pedir el PIN' });
    const number = String(donor_msisdn ?? '');
    if (!/^[578]\d{7}$/.test(number)) return refuse(400, { message: 'Este no es un número de celular' });
    if (isOurs(number)) return refuse(409, { message: 'Este número ya es de nuestra red' });
    // A second request for the same number replaces the entry, so the 24 hours start again and an
    // earlier confirmation is gone. For 88881234 the PIN is 1234.
    portabilityPins(world).set(number, {
      pin: number.slice(-4),
      document: documentOf(id_type, id_number),
      operator: operator_id,
      expires: Date.now() + day,
    });
    const now = new Date();
    return data({ date: wrapped(now.toISOString(), dateAndTime(now)) });
  },

  'GET /activation/portability/code': ({ world, query }) => {
    const known = portabilityPins(world).get(query.get('customer_msisdn') ?? '');
    if (!known) return refusePin('21', 'No hay un PIN para este número');
    if (known.expires < Date.now()) return refusePin('22', 'El PIN venció');
    const document = documentOf(query.get('customer_id_type'), query.get('customer_id_number'));
    if (known.document !== document || known.operator !== query.get('operator_id')) {
      return refusePin('24', 'El PIN es de otro cliente o de otro operador');
    }
    // The PIN is compared last, so code 23 is only given when the customer and the operator
    // already match the request.
    if (known.pin !== query.get('portability_pin')) return refusePin('23', 'El PIN no es correcto');
    known.confirmed = true;
    return data({});
  },
} satisfies Area;
