/*
 * Recommends catalogue products to a customer, either on their own or as a step up from a package
 * already chosen, and hands out the addresses of two outside pages. The choice depends on the last
 * digit of the customer's number, while prices and details come from the shared catalogue.
 */
import { data, money, wrapped, type Area } from '../answers';
import { createCatalog } from './products';

interface Recommendation {
  /** A product of the catalogue, by name. */
  product: string;
  message: string;
  /** What it has that a smaller package lacks. */
  more?: string;
}

/** What suits a customer, by the last digit of the number. Who isn't here gets no offer. */
const recommended: Record<string, Recommendation[]> = {
  1: [
    { product: 'Internet 8 GB', message: 'Hoy recibe el doble de datos', more: 'Doble de datos' },
    { product: 'Todo en uno semanal', message: 'Con minutos sin límite', more: 'Minutos sin límite' },
    { product: 'Recarga C$100', message: 'Recibe el triple de saldo' },
  ],
  3: [{ product: 'Todo en uno quincenal', message: 'Lo compró el mes pasado', more: 'Minutos sin límite' }],
  5: [
    { product: 'Recarga C$50', message: 'Su recarga de cada semana' },
    { product: 'Redes 7 días', message: 'TikTok e Instagram toda la semana', more: 'Más redes sociales' },
  ],
  9: [{ product: 'Internet 20 GB', message: 'Un mes sin preocuparse', more: '30 días de internet' }],
};

export default {
  'GET /sales/product/recommended': ({ world, query }) => {
    const { packages, recharges } = world.keep(createCatalog);
    const chosen = packages.find(({ id }) => id.value === query.get('product_id'));
    // A number ending in 1 has three candidates, one ending in 2 none. A missing number finds no
    // entry either and yields an empty list.
    const offers = (recommended[query.get('customer_msisdn')?.at(-1) ?? ''] ?? []).flatMap(
      ({ product, message, more }) => {
        const record = [...packages, ...recharges].find(({ name }) => name.value === product);
        // Products are matched by their exact name, so a recommendation that the catalogue doesn't
        // contain is dropped without an error.
        if (!record) return [];
        // Without a chosen package this is the full price. With one at 100 and an offer at 150 it
        // is 50; at 0 or below, the offer is left out.
        const additional = record.price.value - (chosen?.price.value ?? 0);
        // In place of a package, only a larger one is worth a word.
        if (query.has('product_id') && (!chosen || !more || additional <= 0)) return [];
        // The offer is built as a new record with a new attributes array, so the shared catalogue
        // doesn't collect offer fields from one call to the next.
        const { attributes } = record.characteristics;
        return {
          ...record,
          offer_type: wrapped('nbo', 'Oferta para tu cliente'),
          promotion_trace_id: wrapped(`nbo-${record.id.value}`),
          extra_message: wrapped(message),
          additional_price: money(additional),
          characteristics: {
            attributes: [
              ...attributes,
              { name: wrapped('additional_resource'), status: wrapped(true), description: wrapped(more ?? '') },
            ],
          },
        };
      },
    );
    return data(offers);
  },

  'GET /sales/external-orders': ({ world }) => data({ url: wrapped(`${world.outside}/pre-sales`) }),
  'GET /wc/get-url': ({ world }) => data({ url: wrapped(`${world.outside}/working-capital`) }),
} satisfies Area;
