/*
 * Sells balance to the store by card, wallet or loan, takes declared bank deposits and makes QR
 * codes for payment. The first three go through an order: create-order checks the limit and stores
 * it, prepare-order adds the account for a wallet, and submit-order picks the way to pay and ends
 * in complete, which marks the order paid and records the sale. Deposits and QR codes have no
 * order and go straight to submit-order. Orders, deposits, cards and codes are kept per world,
 * while the card keys belong to the whole module.
 */
import { createRequire } from 'node:module';
import { generateKeyPairSync, randomUUID } from 'node:crypto';
import type { JSEncrypt as Encryption } from 'jsencrypt';
import { toDataURL } from 'qrcode';
import {
  config,
  data,
  dateAndTime,
  money,
  refuse,
  wrapped,
  type Answer,
  type Area,
  type Call,
  type Json,
} from '../answers';
import { recordSale } from '../sales';
import type { ShopUser } from '../state';
import type { World } from '../world';
import { borrowable, dateIn, lend, repay } from './loans';

// The library's module build is made for bundlers. Node itself no longer decrypts this padding.
const JSEncrypt: typeof Encryption = createRequire(import.meta.url)('jsencrypt');

export interface CashInOrder {
  id: string;
  amount: number;
  /** What the store gets on top. */
  extra: number;
  method: 'credit_card' | 'kuvo_money' | 'loan';
  /** The wallet account that pays. */
  wallet?: string;
  /**
   * Turned true by complete alone; until then a payment that was refused can be tried again on the
   * same order.
   */
  submitted: boolean;
}

/** What the shop bought and declared; `cashIn(world)` gives it to the tests too. */
const createCashIn = () => ({
  orders: [] as CashInOrder[],
  /** Declared deposits, which the operator checks before it credits them. */
  deposits: [] as Json[],
  /** The cards of paid orders, as they were decrypted. */
  cards: [] as Json[],
  qrCodes: [] as { id: string; amount: number }[],
});

export const cashIn = (world: World) => world.keep(createCashIn);

/** What a store may buy in a day. */
const dailyMaximum = 20000;
/** Always the same wrong code, for a look at the failure. */
const wrongCode = '000000';

let keys: { publicKey: string; privateKey: string } | undefined;
/**
 * Made on first use and then reused: the public key that create-order hands out has to match the
 * private one that decryptCard uses later.
 */
const cardKeys = () =>
  (keys ??= generateKeyPairSync('rsa', {
    modulusLength: 2048,
    publicKeyEncoding: { type: 'spki', format: 'pem' },
    privateKeyEncoding: { type: 'pkcs1', format: 'pem' },
  }));

/** A loan is due in a week. */
const dueDate = () => wrapped(dateIn(7), dateIn(7), { label: 'Fecha de pago' });

/**
 * Three percent from 500 up, rounded to cents: 500 gives 15, 750.55 gives 22.52, 499 gives
 * nothing.
 */
const extraOf = (amount: number) => (amount >= 500 ? Math.round(amount * 3) / 100 : 0);

/**
 * Counts paid orders without their extra, and neither loans nor open orders: after a paid purchase
 * of 15,000 and an open one of 3,000, there are 5,000 left.
 */
function left(world: World): number {
  const bought = cashIn(world).orders.filter(({ submitted, method }) => submitted && method !== 'loan');
  return Math.max(0, dailyMaximum - bought.reduce((sum, { amount }) => sum + amount, 0));
}

/** The app shows a refused payment in two parts, which come as JSON in the message. */
function refusePayment(type: string, message: string, description: string): Answer {
  // refuse writes the JSON to both value and formattedValue; value is then replaced by the type,
  // so the text for the screen stays in formattedValue only.
  const answer = refuse(422, { code: type, message: JSON.stringify({ message, description }) });
  answer.body.response.result.result_message.value = type;
  return answer;
}

const storePhone = ({ profile }: ShopUser) => profile.phone_number.replace(/^\+505/, '');

/**
 * The checks must all lie before this call, for nothing in here can refuse the payment any more.
 */
function complete({ world, user }: Call, order: CashInOrder, method: Json, card?: Json): Answer {
  order.submitted = true;
  // The store pays the amount but receives the extra too: 500 bought by card are recorded with
  // price 500 and moved 515. A loan has no extra, so there the two are equal.
  const credited = order.amount + order.extra;
  const isWallet = order.method === 'kuvo_money';
  const phone = storePhone(user);
  recordSale(world, user, {
    type: 'cash-in',
    phone,
    name: order.method === 'loan' ? 'Préstamo de saldo' : 'Compra de saldo',
    price: order.amount,
    moved: credited,
    payment: { value: order.method, label: method.formattedValue },
  });
  return data({
    date: wrapped(dateAndTime(new Date())),
    phone_number: wrapped(phone, phone.replace(/^(\d{4})/, '$1-')),
    payment_method: method,
    card_number: wrapped(card, card, { show: !!card }),
    number_order: wrapped(order.id),
    authorization: wrapped(randomUUID().slice(0, 8).toUpperCase()),
    reference_number: wrapped(`R${order.id}`, `R${order.id}`, { show: isWallet }),
    amount_collect: money(order.amount),
    discount: money(order.extra),
    tax: money(0, { show: order.method === 'credit_card' }),
    amount_to_be_credited: money(credited),
  });
}

/** Undefined when it can't be read. */
function decryptCard(text: unknown): Json {
  const encryption = new JSEncrypt();
  encryption.setPrivateKey(cardKeys().privateKey);
  // decrypt returns false when the text doesn't fit the key, and that ends as undefined just as a
  // value that is no text does.
  const plain = typeof text === 'string' && encryption.decrypt(text);
  return plain ? JSON.parse(plain) : undefined;
}

function payByCard(call: Call, order: CashInOrder): Answer {
  const card = decryptCard(call.body.paymentInstrument);
  const isComplete = card && [card.cardNumber, card.expirationDate, card.cvv, call.body.cardName].every(Boolean);
  // The fingerprint has to end with the order's id, which ties the payment to this order.
  if (!isComplete || !call.body.fingerPrint?.endsWith(order.id)) {
    return refusePayment('INVALID_CARD', 'Tarjeta rechazada', 'No pudimos leer los datos de tu tarjeta.');
  }
  const digits = card.cardNumber.replace(/\D/g, '');
  // A card number ending in 0002 is declined; the order stays unpaid, so another card can follow.
  if (digits.endsWith('0002')) {
    return refusePayment(
      'CARD_DECLINED',
      'Tarjeta rechazada',
      'Tu banco no autorizó el pago. No se hizo ningún cobro.',
    );
  }
  cashIn(call.world).cards.push(card);
  return complete(call, order, wrapped(card.cardType ?? 'Tarjeta'), `**** ${digits.slice(-4)}`);
}

function payByWallet(call: Call, order: CashInOrder): Answer {
  // The wallet is set by prepare-order, which therefore has to come first.
  if (!order.wallet) return refusePayment('NO_WALLET', 'Pago rechazado', 'Ingresa de nuevo a tu billetera.');
  if (!/^\d{6}$/.test(call.body.otpCode) || call.body.otpCode === wrongCode) {
    return refusePayment(
      'INVALID_OTP',
      'Código incorrecto',
      'El código no es válido o ya venció. No se hizo ningún cobro.',
    );
  }
  return complete(call, order, wrapped('Kuvo Money'));
}

/**
 * Whole cents keep the sums exact: "1,500.00" becomes 150000 and a missing amount 0. Text that is
 * no number gives NaN, which equals nothing, so the comparison in declareDeposit refuses it.
 */
const cents = (text: unknown) => Math.round(Number(String(text ?? '').replace(/,/g, '')) * 100);

function declareDeposit({ world, user, body }: Call): Answer {
  const { infoBank, infoClient, paymentDetails, resources, amountTransferred } = body;
  const contact = infoClient?.contactMethod === 'email' ? infoClient.contactEmail : infoClient?.contactNumber;
  const parts = ['kuvoMoney', 'voltAnza', 'credit'].reduce((sum, part) => sum + cents(paymentDetails?.[part]), 0);
  const photo = resources?.[0]?.image;
  if (!infoBank?.bankName || !infoBank.accountNumber || !contact || !photo || parts !== cents(amountTransferred)) {
    return refusePayment('INVALID_DEPOSIT', 'No pudimos registrar tu depósito', 'Revisa los datos e intenta de nuevo.');
  }
  // Comes after the field checks, so a deposit refused for its data never reaches the loan.
  // Without creditsToPayment the credit part counts in the sum only.
  if (body.creditsToPayment && !repay(world, body.creditsToPayment, cents(paymentDetails.credit) / 100)) {
    return refusePayment('CREDIT_PAID', 'Ese crédito ya está pagado', 'Revisa tus créditos antes de pagar otra vez.');
  }
  cashIn(world).deposits.push(body);
  recordSale(world, user, {
    type: 'cash-in',
    status: 'pending',
    phone: storePhone(user),
    name: 'Depósito bancario',
    price: cents(amountTransferred) / 100,
    // The operator credits it once it has been checked.
    moved: 0,
    payment: { value: 'bank_deposit', label: 'Depósito' },
  });
  // The number is the count after the push, so the first deposit gets "1".
  return data({ date: wrapped(dateAndTime(new Date())), number_order: wrapped(String(cashIn(world).deposits.length)) });
}

async function showQrCode({ world, body }: Call): Promise<Answer> {
  // Written as a negation so that NaN is refused as well as zero and less.
  if (!(Number(body.amount) > 0)) return refuse(422, { message: 'No pudimos generar tu código QR' });
  const code = { id: randomUUID(), amount: Number(body.amount) };
  cashIn(world).qrCodes.push(code);
  const image = await toDataURL(`kuvo-pay:${code.id}?amount=${code.amount}`, { margin: 1, width: 340 });
  // toDataURL gives a data URL with its type in front; only the base64 part after the comma is
  // sent.
  return data({ qr_image: image.split(',')[1] });
}

export default {
  'GET /cashin/validate-balance-purchase': ({ world, query }) => {
    const funds = query.get('operationType') === 'loan' ? borrowable(world) : left(world);
    return data({
      max_funds_to_add: money(funds, { show: funds > 0 }),
      can_purchase_balance: wrapped(funds > 0),
    });
  },

  'GET /cashin/create-order': ({ world, query }) => {
    const amount = Number(query.get('amount'));
    const method = query.get('paymentMethod') as CashInOrder['method'];
    const most = method === 'loan' ? borrowable(world) : left(world);
    if (!(amount > 0) || amount > most) return refuse(422, { message: 'No puedes comprar ese monto hoy' });
    if (!['credit_card', 'kuvo_money', 'loan'].includes(method))
      return refuse(400, { message: 'Elige otra forma de pago' });
    const { orders } = cashIn(world);
    // No route takes orders out of the list, so the count gives unique ids: 70004120, then
    // 70004121.
    const id = String(70004120 + orders.length);
    const extra = method === 'loan' ? 0 : extraOf(amount);
    orders.push({ id, amount, extra, method, submitted: false });
    return data({
      purchase_order_id: wrapped(id),
      amount_with_discount: money(amount + extra),
      discount: money(extra),
      tax: money(0),
      ...(method === 'credit_card' && {
        fingerprint_url: wrapped(`${world.outside}/fingerprint.js`),
        public_key: wrapped(cardKeys().publicKey),
      }),
      ...(method === 'loan' && { expiration_date: dueDate() }),
    });
  },

  'POST /cashin/prepare-order': ({ world, body }) => {
    const order = cashIn(world).orders.find(({ id }) => id === body.purchaseOrderId);
    if (!order || order.submitted || order.method !== body.paymentMethod || !body.accountNumber) {
      return refuse(422, { message: 'No pudimos preparar tu pago. Intenta de nuevo.' });
    }
    order.wallet = body.accountNumber;
    return data({});
  },

  'POST /cashin/submit-order': (call) => {
    const { world, body } = call;
    // These two have no order, so they must leave before the lookup, which would refuse them.
    if (body.paymentMethod === 'bank_deposit') return declareDeposit(call);
    if (body.paymentMethod === 'qr_payment') return showQrCode(call);
    const order = cashIn(world).orders.find(({ id }) => id === body.purchaseOrderId);
    if (!order || order.method !== body.paymentMethod) {
      return refusePayment('UNKNOWN_ORDER', 'Pago rechazado', 'No encontramos tu orden. Empieza de nuevo.');
    }
    // Checked before any way to pay is tried, or a repeated submit would record the sale twice.
    if (order.submitted) return refusePayment('ORDER_PAID', 'Esta orden ya está pagada', 'No se hizo otro cobro.');
    if (order.method === 'credit_card') return payByCard(call, order);
    if (order.method === 'kuvo_money') return payByWallet(call, order);
    // The limit is checked again, because other loans may have been granted since create-order.
    if (order.amount > borrowable(world)) {
      return refusePayment('NO_CREDIT', 'No pudimos darte el préstamo', 'Ya no tienes crédito suficiente.');
    }
    lend(world, order.amount, dateIn(7));
    const answer = complete(call, order, wrapped('Préstamo'));
    answer.body.response.data.expiration_date = dueDate();
    return answer;
  },

  /** The wallet's page lies outside of the app, at an address that only this world knows. */
  'GET /cashin/kuvo-money-login/configuration': ({ world }) => {
    // Replacing in the text form reaches the placeholder at any depth and leaves the world's own
    // document unchanged.
    const document = JSON.stringify(world.document('/cashin/kuvo-money-login/configuration'));
    return config(JSON.parse(document.replaceAll('{{wallet}}', world.outside)));
  },
} satisfies Area;
