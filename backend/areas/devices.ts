/*
 * Offers handsets for sale and answers questions about devices in use: which IMEIs a line has been
 * in, what model an IMEI belongs to, and whether it is blocked. Nothing is stored; the answers
 * about devices are derived from the digits of the phone number or IMEI, so the same question gets
 * the same answer.
 */
import { data, money, refuse, wrapped, type Area, type Json } from '../answers';

interface Handset {
  id: string;
  brand: string;
  model: string;
  price: number;
  holds: string[];
}

const handsets: Handset[] = [
  { id: 'EQ-A15', brand: 'Samsung', model: 'Galaxy A15', price: 6499, holds: ['128 GB', 'Cámara de 50 MP'] },
  { id: 'EQ-A05', brand: 'Samsung', model: 'Galaxy A05', price: 4299, holds: ['64 GB', 'Cámara de 50 MP'] },
  { id: 'EQ-R13', brand: 'Xiaomi', model: 'Redmi 13C', price: 4999, holds: ['128 GB', 'Batería de 5000 mAh'] },
  { id: 'EQ-G24', brand: 'Motorola', model: 'Moto G24', price: 5499, holds: ['128 GB', 'Sonido estéreo'] },
  { id: 'EQ-H40', brand: 'Honor', model: 'X6b', price: 5899, holds: ['256 GB', 'Batería de 5200 mAh'] },
  { id: 'EQ-N10', brand: 'Nokia', model: '105', price: 899, holds: ['Radio FM', 'Linterna'] },
];

/**
 * The set drops repeats and keeps the order of first appearance, so Samsung is listed once and
 * comes first.
 */
export const brands = [...new Set(handsets.map(({ brand }) => brand))];

const handsetRecord = ({ id, brand, model, price, holds }: Handset): Json => {
  const resources = holds.map((name) => ({ name, description: '' }));
  return {
    id: wrapped(id),
    name: wrapped(`${brand} ${model}`),
    price: money(price),
    currency: wrapped('NIO', 'C$'),
    category_product: wrapped(brand.toLowerCase(), brand),
    description_product: wrapped(holds.join(' · ')),
    resources: wrapped(resources, resources),
  };
};

const imeiNumber = /^\d{15}$/;
/**
 * An optional 505, then eight digits starting with 5, 7 or 8. imeisOf takes the last eight, so
 * both spellings give the same devices.
 */
const ownNumber = /^(?:505)?[578]\d{7}$/;
/**
 * Groups the 15 digits as 2, 6, 6 and 1: 356938087654321 becomes 35 693808 765432 1.
 */
const written = (imei: string) => imei.replace(/^(\d\d)(\d{6})(\d{6})(\d)$/, '$1 $2 $3 $4');

/** The two devices in which a line has been: their numbers end like the line's own. */
const imeisOf = (phone: string) => ['3569380', '8612530'].map((start) => start + phone.slice(-8));

const infoOf = (imei: string): Json => {
  // The last digit but one picks the handset, and 6 to 9 wrap round to the first four. In
  // 356938087654321 it is 2, the Redmi 13C. Both IMEIs of a line share their last eight digits,
  // and so the model.
  const handset = handsets[Number(imei.at(-2)) % handsets.length];
  return {
    imei: wrapped(imei, written(imei)),
    brand: wrapped(handset.brand),
    model: wrapped(handset.model),
    activation_date: wrapped('2025-11-14', '14/11/2025'),
  };
};

export default {
  'GET /device-offer': () => data(handsets.map(handsetRecord)),

  'GET /activations/device/imei-lists': ({ query }) => {
    const phone = query.get('phone') ?? '';
    if (!ownNumber.test(phone)) return refuse(404, { message: 'Este número no es de nuestra red' });
    return data({ imei: imeisOf(phone).map((imei) => wrapped(imei)) });
  },

  'GET /activations/device-info': ({ query }) => {
    const [phone, imei] = [query.get('phone'), query.get('imei')];
    // The phone number takes precedence; one that isn't of the network falls through to the IMEI,
    // if that was sent too.
    if (phone && ownNumber.test(phone)) return data(infoOf(imeisOf(phone)[0]));
    if (imei && imeiNumber.test(imei)) return data(infoOf(imei));
    return refuse(404, { message: 'No encontramos el equipo' });
  },

  // Stolen ones end in 99, those of the operator's own stock in 88.
  'GET /check-imei-list': ({ query }) => {
    const imei = query.get('imei') ?? '';
    if (!imeiNumber.test(imei)) return refuse(400, { message: 'El IMEI tiene 15 números' });
    const isStolen = imei.endsWith('99');
    return data({
      blackList: wrapped(isStolen),
      whiteList: wrapped(imei.endsWith('88')),
      blackListMessage: wrapped(isStolen ? 'Este equipo está reportado como robado.' : ''),
    });
  },
} satisfies Area;
