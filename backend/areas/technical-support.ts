/*
 * Takes devices in for repair. The first route sends the lists to choose from, with ids made from
 * the places in them; the second turns such ids back into names, records a pending sale at price 0
 * and answers with a ticket. The world keeps a map from IMEI to ticket, which stops a device from
 * being taken in twice.
 */
import { data, refuse, wrapped, type Area, type Json } from '../answers';
import { recordSale } from '../sales';
import { brands } from './devices';

/** The devices that are in repair, by their IMEI. */
const createRepairs = (): Map<string, string> => new Map();

/**
 * The places in these lists are the ids the app sends back, so a new entry in the middle would
 * change the meaning of the ids after it.
 */
const failures = ['No enciende', 'No carga', 'Pantalla quebrada', 'No reconoce la SIM', 'No se escucha', 'Otra'];
const accesories = ['Cargador', 'Caja', 'Audífonos', 'Chip', 'Memoria', 'Protector'];

const options = (names: readonly string[]): Json =>
  names.map((name, place) => ({ id: wrapped(String(place + 1)), name: wrapped(name) }));
/**
 * Reverses the numbering of options: id 2 gives index 1, No carga among the failures. A missing,
 * zero or too large id gives undefined, which the route refuses as incomplete.
 */
const nameIn = (names: readonly string[], id: unknown) => names[Number(id) - 1];
const within = (attributes: Json) => ({ attributes });

export default {
  'GET /activations/device/warranty-lists': ({ query }) => {
    const lists = { brands, failures, accesories };
    // A list is sent only if the query has its name with the text true, so the names of these
    // constants are part of the interface. With none asked for, the answer is an empty object.
    const asked = Object.entries(lists).filter(([name]) => query.get(name) === 'true');
    return data(Object.fromEntries(asked.map(([name, names]) => [name, within(options(names))])));
  },

  'POST /create/service/order': ({ world, user, body }) => {
    const { customer, warranty } = body ?? {};
    const { device, resources } = warranty?.[0] ?? {};
    const [brand, failure] = [nameIn(brands, device?.brand_id), nameIn(failures, device?.failure_id)];
    const id = resources?.[0]?.parameters?.find(({ name }: Json) => name === 'request_id')?.value;
    if (!customer?.identification || !brand || !failure || !id) {
      return refuse(400, { message: 'La orden está incompleta' });
    }
    // By now a device is known to exist, since its brand and failure were both found; that is why
    // it is read without a check.
    if (!/^\d{15}$/.test(device.imei)) return refuse(400, { message: 'El IMEI tiene 15 números' });
    const repairs = world.keep(createRepairs);
    if (repairs.has(device.imei)) {
      return refuse(409, { message: `Este equipo ya está en reparación con el ticket ${repairs.get(device.imei)}.` });
    }
    // The price and the moved amount are 0, so taking a device in costs nothing. The name is the
    // brand and the model, or the brand alone when no model is sent.
    const sale = recordSale(world, user, {
      type: 'technical-support',
      status: 'pending',
      phone: customer.contact_phone_number ?? '',
      name: [brand, device.model].filter(Boolean).join(' '),
      price: 0,
      moved: 0,
      details: { failure: { label: 'Falla', value: failure } },
    });
    // The ticket can only be made after the sale is recorded, because it is built from the sale's
    // id. The batch below uses the last four characters of the same id.
    const ticket = `ST-${sale.id}`;
    repairs.set(device.imei, ticket);
    const { first_name, second_name, surname, second_surname } = customer;
    // The customer's names go back under the same keys, with empty text for those not sent.
    const names = Object.entries({ first_name, second_name, surname, second_surname });
    return data({
      order: within({ reference_number: wrapped(ticket) }),
      activation: within({
        resources: within({ parameters: within({ batch_id: wrapped(`L-${sale.id.slice(-4)}`) }) }),
      }),
      customer: within(Object.fromEntries(names.map(([name, value]) => [name, wrapped(value ?? '')]))),
    });
  },
} satisfies Area;
