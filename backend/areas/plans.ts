/*
 * Presents the monthly plans with their promotions, the customer's credit score and the coupons of
 * regular customers. The plan list is the single source for the offer and for promotions, which
 * are looked up by plan id and list price together. Nothing is kept between requests, and the
 * score is the same for everyone.
 */
import { data, money, refuse, wrapped, type Area, type Json } from '../answers';

interface Plan {
  id: string;
  name: string;
  price: number;
  /**
   * Parts are separated by ' · '. The first one is also the short name, and it has to start with
   * the amount, as in 20 GB, to be shown in bold.
   */
  holds: string;
  suggested?: boolean;
  /**
   * The price may be left out when the promotion consists of texts alone.
   */
  promotion?: { price?: number; texts: string[] };
  /**
   * Only false makes a plan inactive; left out, the plan counts as active.
   */
  active?: boolean;
}

/**
 * The position gives the order field, from 1 for PP-20, so moving an entry changes its place in
 * the offer.
 */
const plans: Plan[] = [
  { id: 'PP-20', name: 'Plan 20 GB', price: 549, holds: '20 GB · minutos sin límite en Nicaragua' },
  {
    id: 'PP-40',
    name: 'Plan 40 GB',
    price: 799,
    holds: '40 GB · minutos sin límite en Centroamérica',
    suggested: true,
    promotion: { price: 599, texts: ['Tres meses por C$599', 'Doble de datos el primer mes'] },
  },
  {
    id: 'PP-80',
    name: 'Plan 80 GB',
    price: 1199,
    holds: '80 GB · roaming en Centroamérica',
    promotion: { texts: ['Roaming gratis 30 días'] },
  },
  { id: 'PP-10', name: 'Plan 10 GB', price: 399, holds: '10 GB', active: false },
];

const characteristic = (name: string, text: string, more: Json = {}) => ({
  name: wrapped(name),
  description: wrapped(text),
  ...more,
});

/**
 * Builds the record that the offer shows. A suggested plan gets two more attributes ahead of the
 * common ones. The holds text is split into one line per part: for PP-20 the first becomes **20
 * GB**, and the second, about minutes, stays as it is.
 */
function planRecord(plan: Plan, index: number): Json {
  return {
    id: wrapped(plan.id),
    name: wrapped(plan.name),
    price: money(plan.price),
    currency: wrapped('NIO', 'C$'),
    status_product: wrapped(plan.active === false ? 'inactive' : 'active'),
    order: wrapped(String(index + 1)),
    short_name_product: wrapped(plan.holds.split(' · ')[0]),
    type: wrapped('2'),
    description_product: wrapped('', '__Permanencia__ de 12 meses\nFactura el día 5 de cada mes'),
    resources: { value: ['data', 'minutes', 'social'].map((icon) => ({ icon: { url: `assets/icons/${icon}.svg` } })) },
    characteristics: {
      attributes: [
        ...(plan.suggested
          ? [characteristic('title', 'El más elegido'), characteristic('suggested', '', { status: wrapped(true) })]
          : []),
        characteristic('discount_value', plan.holds),
        characteristic('payment_method', 'al mes\nIVA incluido'),
        characteristic('resources_title', 'Incluye'),
        characteristic('included', 'Tu plan trae', {
          icon: { value: { url: 'assets/icons/data.svg' } },
          details: {
            value: plan.holds.split(' · ').map((text) => ({
              icon: { url: 'assets/icons/check.svg' },
              description: text.replace(/^\d+ GB/, '**$&**'),
            })),
          },
        }),
      ],
    },
  };
}

export default {
  'GET /offer': () => data(plans.map(planRecord)),

  'GET /promotions': ({ query }) => {
    const plan = plans.find(({ id }) => id === query.get('plan_id'));
    // The caller has to quote the list price, so an outdated offer is turned down: PP-40 needs
    // 799, and 599 gets a 404. A missing price becomes 0 and fails as well.
    if (!plan || Number(query.get('price')) !== plan.price)
      return refuse(404, { message: 'Este plan ya no se ofrece' });
    const { promotion } = plan;
    // PP-40 answers with 599 and two texts, PP-80 with 0 and one text, PP-20 with 0 and no
    // promotions at all. A price of 0 therefore stands for no reduced price.
    return data({
      price: money(promotion?.price ?? 0),
      ...(promotion && { promotions: { attributes: promotion.texts.map((text) => ({ description: wrapped(text) })) } }),
    });
  },

  'GET /offer-scoring': () => {
    // The raw value and its formatted text are written separately, so they have to be changed
    // together. Entries in more are spread last and can override the common fields.
    const row = (label: string, value: Json, formattedValue: string, order: number, more: Json = {}) => ({
      show: true,
      label,
      value,
      formattedValue,
      order: String(order),
      ...more,
    });
    return data({
      activation_fee_amount: wrapped(150, 'C$150.00'),
      customer: {
        show: true,
        attributes: [
          row('Calificación', 'A', 'Buen pagador', 1, { bold: true, textColor: 'success' }),
          row('Límite de crédito', 1500, 'C$1,500.00', 2),
          row('Deuda pendiente', 0, 'C$0.00', 3),
        ],
      },
    });
  },

  // A regular customer of this shop: numbers that end in 7 have a coupon.
  'GET /activations/coupons': ({ query }) =>
    query.get('number')?.endsWith('7')
      ? data({
          id: wrapped('CUPON-50', 'CUPON-50'),
          amount: money(50),
          status: wrapped('available', 'Disponible'),
          type: wrapped(query.get('type')),
        })
      : data({}, { message: 'El cliente no tiene cupones' }),
} satisfies Area;
