/*
 * Checks that a customer may order and is who they claim to be: by one-time code, by recovery
 * questions, or by an identity flow that combines a code with a selfie. Codes and questions are
 * kept in the world between requests, so a code must be sent before it is checked, and questions
 * fetched before they are answered. Both code routes share one map, keyed by phone number in the
 * one and by document in the other.
 */
import { data, refuse, wrapped, type Area, type Json } from '../answers';
import { createCustomers } from './customers';

interface Sent {
  code: string;
  /**
   * Milliseconds since the epoch, compared with Date.now().
   */
  until: number;
}

/** Codes under way, by the number that they went to or the document that they are to prove. Each is good once. */
const createCodes = (): Map<string, Sent> => new Map();
/** What was asked of whom, and what the right answers are. */
const createQuestions = (): Map<string, Map<string, string>> => new Map();

const codeLifeMs = 5 * 60_000;
const ownNumber = /^(?:505)?([578]\d{7})$/;
/**
 * Gives the eight digits without 505, or undefined for a number off the network: 50588451207
 * becomes 88451207. Codes sent to a customer's line and questions are stored under this form, so
 * both spellings find the same entry.
 */
const national = (msisdn: unknown) => ownNumber.exec(String(msisdn ?? ''))?.[1];

/**
 * A second request for the same key replaces the first code and starts a new five minutes. For
 * 88451207 the code is 451207.
 */
function send(codes: Map<string, Sent>, key: string, phone: string) {
  // Whoever tries the app out has no such phone: the code is the end of its number.
  codes.set(key, { code: phone.slice(-6), until: Date.now() + codeLifeMs });
  return data({});
}

/**
 * Each failure has its own status: 409 when no code was sent, 410 when it expired, 400 when it is
 * wrong. A wrong attempt leaves the code in the map, so the customer can try again until it
 * expires; a right one deletes it. The comparison is strict, so a code given as a number fails.
 */
function check(codes: Map<string, Sent>, key: string, code: unknown) {
  const sent = codes.get(key);
  if (!sent) return refuse(409, { message: 'Pide primero un código' });
  if (sent.until < Date.now()) return refuse(410, { message: 'El código venció. Pide otro.' });
  if (sent.code !== code) return refuse(400, { message: 'El código no es correcto' });
  codes.delete(key);
  return data({});
}

/** Numbers that end in 0 have a plan, all others are prepaid. */
const planOf = (phone: string) => (phone.endsWith('0') ? 'POST' : 'PRE');

const questions: { id: string; name: string; options: string[]; right: string }[] = [
  {
    id: 'last_topup',
    name: '¿De cuánto fue su última recarga?',
    options: ['C$ 50', 'C$ 100', 'C$ 1,500'],
    right: '100',
  },
  { id: 'since', name: '¿Desde qué año tiene la línea?', options: ['2012', '2017', '2021'], right: '2017' },
  {
    id: 'last_package',
    name: '¿Qué paquete compró de último?',
    options: ['Internet 1 día', 'Internet 7 días', 'Ninguno'],
    right: 'Internet 7 días',
  },
];

const registered = ['88451207', '57700331'];

export default {
  'POST /activation/customer/otp': ({ world, body }) => {
    const phone = national(body?.customer?.msisdn);
    return phone
      ? send(world.keep(createCodes), phone, phone)
      : refuse(404, { message: 'Este número no es de nuestra red' });
  },

  'GET /activation/customer/otp': ({ world, query }) =>
    check(world.keep(createCodes), national(query.get('customer_msisdn')) ?? '', query.get('customer_otpcode')),

  'POST /activation/customer/contract': ({ body }) => {
    const phone = national(body?.customer?.msisdn);
    if (!phone) return refuse(404, { message: 'Este número no es de nuestra red' });
    // The IMSI is filled up to 15 digits: 71030, the eight of the number, then 00.
    return data({
      Plan: { attributes: { planType: wrapped(planOf(phone)) } },
      asset: { attributes: { imsi: wrapped(`71030${phone}00`) } },
      ClientType: { attributes: { documenNumber: wrapped('0011503900012K') } },
    });
  },

  'POST /activation/customer/prevalidate': ({ world, body }) => {
    const { identification, identification_type, nationality } = body?.customer ?? {};
    // The number sits among the parameters of the first resource. Where a level is absent the
    // result is undefined, which national turns into the 404 below.
    const phone = body?.resources?.[0]?.parameters?.find(({ name }: Json) => name === 'phone_number')?.value;
    if (!identification || !identification_type || !nationality || !body.order?.action) {
      return refuse(400, { message: 'Faltan datos del cliente' });
    }
    if (!national(phone)) return refuse(404, { message: 'Este número no es de nuestra red' });
    if (identification === '0010512850003M') {
      return refuse(409, { message: 'El cliente tiene una deuda pendiente' });
    }
    // Whom the operator doesn't know has to prove more.
    const isKnown = Object.hasOwn(world.keep(createCustomers), String(identification).toUpperCase());
    return data({
      status: {
        attributes: { id: wrapped(`PV-${phone}`), name: wrapped(isKnown ? 'Completed' : 'PartiallyCompleted') },
      },
    });
  },

  'GET /activation/customer/recovery-questions': ({ world, query }) => {
    const phone = national(query.get('msisdn'));
    if (!phone) return refuse(404, { message: 'Este número no es de nuestra red' });
    // Fetching the questions again replaces the earlier set, which is how a customer gets another
    // attempt after a failure.
    world.keep(createQuestions).set(phone, new Map(questions.map(({ id, right }) => [id, right])));
    return data({
      questionsList: questions.map(({ id, name, options }) => ({
        id,
        name,
        optionItems: options.map((value) => ({ value })),
      })),
    });
  },

  'POST /activation/customer/recovery-answer': ({ world, body }) => {
    const asked = world.keep(createQuestions);
    const phone = national(body?.msisdn) ?? '';
    const right = asked.get(phone);
    if (!right) return refuse(409, { message: 'Las preguntas ya no valen. Empieza de nuevo.' });
    // Deleted before the answers are judged, so each set of questions allows one attempt, right or
    // wrong.
    asked.delete(phone);
    const answers: { questionkey: string; answer: string }[] = body.answers ?? [];
    // The length check catches questions left out, which every() alone would let pass: two right
    // answers out of three give Failed, and so does an empty list.
    const isRight =
      answers.length === right.size && answers.every(({ questionkey, answer }) => right.get(questionkey) === answer);
    return data({ status: isRight ? 'Success' : 'Failed' });
  },

  'GET /customer-identity/get-flows': ({ query }) => {
    if (!query.get('documentId') || !query.get('documentType')) return refuse(400, { message: 'Falta el documento' });
    // The id doubles as the priority, so external-otp, with 1, ranks ahead of ocr-selfiematch,
    // with 2.
    const flow = (id: number, name: string, more: Json = {}) => ({
      flow_id: wrapped(id),
      flow_name: wrapped(name),
      priority: wrapped(id),
      mandatory: wrapped(true),
      ...more,
    });
    const numbers = registered.map((value, index) => ({ key: `phone_${index + 1}`, value }));
    return data({
      validations_number: wrapped('3'),
      flow_type: wrapped('automatic'),
      flows: wrapped([flow(1, 'external-otp', { initial_data: wrapped(numbers, '') }), flow(2, 'ocr-selfiematch')], ''),
    });
  },

  'POST /customer-identity/external/send-otp': ({ world, body }) =>
    body?.documentId && registered.includes(body.phoneNumber)
      ? send(world.keep(createCodes), body.documentId, body.phoneNumber)
      : refuse(404, { message: 'El cliente no tiene este número' }),

  'POST /customer-identity/external/validate-otp': ({ world, body }) =>
    check(world.keep(createCodes), String(body?.documentId ?? ''), body?.OTPCode),
} satisfies Area;
