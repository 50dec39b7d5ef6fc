/*
 * Lists the packages, top-ups and categories on sale, and sells them. The plain package and price
 * lists are turned into the wrapped records that the app reads by createCatalog, which both the
 * catalog route and the sale route hand to world.keep. A sale is therefore checked against the
 * world's records, with any change made to them, and not against the constants. It has to pass the
 * product, receiver and balance checks in that order before recordSale books it and receiptOf
 * builds the answer.
 */
import { data, formatMoney, money, refuse, wrapped, type Area, type Json } from '../answers';
import { receiptOf, recordSale } from '../sales';

const included = {
  internet: { name: 'Internet', icon: 'assets/icons/data.svg' },
  calls: { name: 'Minutos', icon: 'assets/icons/minutes.svg' },
  texts: { name: 'SMS', icon: 'assets/icons/sms.svg' },
  social: { name: 'Redes sociales', icon: 'assets/icons/social.svg' },
  roaming: { name: 'Roaming', icon: 'assets/icons/roaming.svg' },
  channels: { name: 'Canales', icon: 'assets/icons/tv.svg' },
};
type Included = keyof typeof included;

interface Package {
  name: string;
  category: string;
  price: number;
  validity: string;
  /** What the package holds, the main thing first. */
  holds: Partial<Record<Included, string>>;
  /** Its place among the best sellers. */
  suggested?: number;
  promotion?: string;
}

/**
 * The place in this list gives a package its id and its order, so an insertion in the middle
 * renumbers all that follow. The first is 4101 and the second 4102; put new packages at the end to
 * keep the ids.
 */
const packages: Package[] = [
  {
    name: 'Internet 1 GB',
    category: 'internet',
    price: 25,
    validity: '1 día',
    holds: { internet: '1 GB', social: 'WhatsApp' },
  },
  {
    name: 'Internet 3 GB',
    category: 'internet',
    price: 60,
    validity: '3 días',
    holds: { internet: '3 GB', social: 'WhatsApp' },
    suggested: 2,
  },
  {
    name: 'Internet 8 GB',
    category: 'internet',
    price: 130,
    validity: '7 días',
    holds: { internet: '8 GB', social: 'WhatsApp y Facebook' },
    promotion: 'Doble de datos',
  },
  {
    name: 'Internet 20 GB',
    category: 'internet',
    price: 320,
    validity: '30 días',
    holds: { internet: '20 GB', social: 'WhatsApp y Facebook' },
  },
  { name: 'Internet nocturno', category: 'internet', price: 18, validity: '1 noche', holds: { internet: '5 GB' } },
  {
    name: 'Todo en uno diario',
    category: 'todo-incluido',
    price: 35,
    validity: '1 día',
    holds: { internet: '1.5 GB', calls: '60 min', texts: '30 SMS' },
    suggested: 1,
  },
  {
    name: 'Todo en uno semanal',
    category: 'todo-incluido',
    price: 110,
    validity: '7 días',
    holds: { internet: '6 GB', calls: 'Minutos sin límite', texts: '100 SMS', social: 'WhatsApp' },
    suggested: 3,
  },
  {
    name: 'Todo en uno quincenal',
    category: 'todo-incluido',
    price: 190,
    validity: '15 días',
    holds: { internet: '12 GB', calls: 'Minutos sin límite', texts: '200 SMS', social: 'WhatsApp' },
  },
  {
    name: 'Todo en uno mensual',
    category: 'todo-incluido',
    price: 380,
    validity: '30 días',
    holds: { internet: '25 GB', calls: 'Minutos sin límite', texts: '500 SMS', social: 'Redes sin límite' },
    suggested: 4,
  },
  {
    name: 'Redes 3 días',
    category: 'redes',
    price: 30,
    validity: '3 días',
    holds: { social: 'TikTok e Instagram', internet: '500 MB' },
  },
  {
    name: 'Redes 7 días',
    category: 'redes',
    price: 65,
    validity: '7 días',
    holds: { social: 'TikTok e Instagram', internet: '1 GB' },
  },
  { name: 'Minutos nacionales', category: 'llamadas', price: 20, validity: '2 días', holds: { calls: '100 min' } },
  { name: 'Minutos a Estados Unidos', category: 'llamadas', price: 85, validity: '7 días', holds: { calls: '60 min' } },
  {
    name: 'Centroamérica 5 días',
    category: 'roaming',
    price: 240,
    validity: '5 días',
    holds: { roaming: '3 GB', calls: '30 min' },
  },
  {
    name: 'Centroamérica 10 días',
    category: 'roaming',
    price: 420,
    validity: '10 días',
    holds: { roaming: '7 GB', calls: '60 min' },
  },
  { name: 'TV básica', category: 'tv-satelital', price: 280, validity: '30 días', holds: { channels: '62 canales' } },
  { name: 'TV familiar', category: 'tv-satelital', price: 450, validity: '30 días', holds: { channels: '98 canales' } },
];

/**
 * Each name has to equal the category used in the packages, because packageRecord finds the title
 * by it. The order here is the order sent to the app, and a missing open is sent as false.
 */
const categories = [
  { name: 'todo-incluido', title: 'Todo incluido', icon: 'package', open: true },
  { name: 'internet', title: 'Internet', icon: 'data', open: true },
  { name: 'redes', title: 'Redes sociales', icon: 'social' },
  { name: 'llamadas', title: 'Llamadas', icon: 'minutes' },
  { name: 'roaming', title: 'Roaming', icon: 'roaming' },
  { name: 'tv-satelital', title: 'TV satelital', icon: 'tv' },
];

function packageRecord(item: Package, index: number): Json {
  // Object.entries keeps the order in which the keys were written, and that decides which entry is
  // the main one: Redes 3 días leads with its social networks and has internet second.
  const holds = Object.entries(item.holds) as [Included, string][];
  const resources = holds.map(([kind, amount], order) => ({
    name: included[kind].name,
    description: amount,
    icon: { show: true, url: included[kind].icon },
    status: true,
    order: order + 1,
  }));
  // The extra keys are spread last, so they add to the three above and would replace one of the
  // same name.
  const attribute = (name: string, description: Json, more: Json) => ({
    name: wrapped(name),
    status: wrapped(true),
    description,
    ...more,
  });
  // Without an icon, show is false and there is no url, as for the main amount and the price.
  const onCard = (order: number, icon?: string) => ({
    order: wrapped(order),
    attribute_suggested: wrapped(true),
    icon: { show: !!icon, formattedValue: { url: icon } },
  });
  // The main entry is read without a check below, so a package has to hold at least one thing;
  // with an empty holds, main[1] would throw.
  const [main, ...others] = holds;
  const id = 4101 + index;
  return {
    id: wrapped(String(id)),
    name: wrapped(item.name),
    description_product: wrapped(Object.values(item.holds).join(' · ')),
    category_product: wrapped(item.category, categories.find(({ name }) => name === item.category)?.title),
    price: money(item.price),
    type: wrapped('package'),
    status_product: wrapped('active'),
    order: wrapped(index + 1),
    currency: wrapped('NIO', 'C$'),
    offer_type: wrapped('catalog', 'Catálogo'),
    promotion_trace_id: wrapped(''),
    resources: { show: true, value: resources, formattedValue: resources },
    promotions: {
      attributes: item.promotion
        ? [{ name: wrapped(item.promotion), status: wrapped(true), description: wrapped(item.promotion) }]
        : [],
    },
    characteristics: {
      attributes: [
        attribute('main', wrapped(main[1]), onCard(1)),
        attribute('price', wrapped(`C$${formatMoney(item.price)}`), onCard(2)),
        attribute('validity', wrapped(item.validity), onCard(3, 'assets/icons/clock.svg')),
        ...others.slice(0, 1).map(([kind, amount]) => attribute(kind, wrapped(amount), onCard(4, included[kind].icon))),
        ...(item.suggested
          ? [attribute('suggested', wrapped(''), {}), attribute('order', wrapped(String(item.suggested)), {})]
          : []),
      ],
    },
  };
}

function rechargeRecord(price: number, index: number): Json {
  // The place in this list is the rank among the suggestions, which is not the order in the
  // catalog: 30 is the second top-up but has rank 4. A price that is not listed gives -1 + 1 = 0,
  // which counts as false and leaves the characteristics empty, as for 80.
  const suggested = [20, 50, 100, 30, 200].indexOf(price) + 1;
  return {
    id: wrapped(String(2101 + index)),
    name: wrapped(`Recarga C$${price}`),
    description_product: wrapped('Saldo para llamadas, mensajes e internet'),
    category_product: wrapped('Recargas'),
    price: money(price),
    type: wrapped('recharge'),
    status_product: wrapped('active'),
    order: wrapped(index + 1),
    currency: wrapped('NIO', 'C$'),
    offer_type: wrapped('catalog', 'Catálogo'),
    promotion_trace_id: wrapped(''),
    resources: { show: false, value: [], formattedValue: [] },
    promotions: {
      attributes:
        price >= 100
          ? [
              {
                name: wrapped('Triple saldo'),
                status: wrapped(true),
                description: wrapped('Recibe el triple de saldo'),
              },
            ]
          : [],
    },
    characteristics: {
      attributes: suggested
        ? [
            { name: wrapped('suggested'), status: wrapped(true), description: wrapped('') },
            { name: wrapped('order'), status: wrapped(true), description: wrapped(String(suggested)) },
          ]
        : [],
    },
  };
}

/** What the operator sells in this world; a test may change the records. */
export function createCatalog(): { packages: Json[]; recharges: Json[] } {
  // The records are built anew on each call, so a change to the catalog of one world does not
  // reach that of another. The ids of the top-ups follow their place: 20 is 2101, 50 is 2103 and
  // 500 is 2109.
  return {
    packages: packages.map(packageRecord),
    recharges: [20, 30, 50, 80, 100, 150, 200, 300, 500].map(rechargeRecord),
  };
}

/** As many packages as asked for, spread over every category but television. */
export function manyPackages(count: number): Json[] {
  // Fifteen packages remain as models once television is left out.
  const models = packages.filter(({ category }) => category !== 'tv-satelital');
  return Array.from({ length: count }, (_, index) => {
    const model = models[index % models.length];
    // The models repeat when the count exceeds them, and the number in the name keeps the copies
    // apart: index 15 is again Internet 1 GB, now named Internet 1 GB 16. Only the first round
    // keeps its suggested places, so no rank appears twice.
    return packageRecord(
      { ...model, name: `${model.name} ${index + 1}`, suggested: index < models.length ? model.suggested : undefined },
      index,
    );
  });
}

const televisionCode = /^\d{6,12}$/;
const phoneNumber = /^[578]\d{7}$/;

export default {
  'GET /products-catalog': ({ world, query }) => {
    const catalog = world.keep(createCatalog);
    // Any type other than package gets the top-ups, and so does a request without one.
    return data(query.get('type') === 'package' ? catalog.packages : catalog.recharges);
  },

  'GET /products-category': () =>
    data(
      categories.map(({ name, title, icon, open }, index) => ({
        name: wrapped(name, title),
        status: wrapped(true),
        order: wrapped(index + 1),
        collapse_init: wrapped(open ?? false),
        resources: { show: false, formattedValue: [] },
        characteristics: { value: { title_icon: { url: `assets/icons/${icon}.svg` } } },
      })),
    ),

  'POST /sales/product': ({ world, user, body, headers }) => {
    const { packages, recharges } = world.keep(createCatalog);
    // A missing price or one that is no number becomes NaN. NaN equals nothing, not even itself,
    // so both ways to accept the product fail below.
    const price = Number(body.price);
    // Ids are compared as text, so the number 4101 and the string 4101 find the same package.
    const known = (body.type === 'package' ? packages : recharges).find(
      ({ id }) => id.value === String(body.product_id),
    );
    // Any amount can be sold as a top-up: its id is then the amount itself.
    const isAmount = body.type === 'recharge' && Number(body.product_id) === price && price > 0;
    // The header and the body must name the same type, and the quantity must be the number 1, not
    // the text. A record that was found must be sold at its own price; only an id that is not in
    // the catalog can count as an amount. Id 75 with price 75 passes, while id 2103 with price 60
    // is refused because that top-up costs 50.
    if (
      headers['x-function'] !== body.type ||
      body.quantity !== 1 ||
      !(known ? known.price.value === price : isAmount)
    ) {
      return refuse(400, { code: 'INVALID_PRODUCT', message: 'Este producto ya no está disponible.' });
    }
    // Satellite television is sold to a code of 6 to 12 digits, everything else to a phone number
    // of 8 digits that starts with 5, 7 or 8.
    const receiver = body.category === 'tv-satelital' ? televisionCode : phoneNumber;
    if (!receiver.test(body.customer_receiver)) {
      return refuse(400, { code: 'INVALID_RECEIVER', message: 'El número no pertenece a un cliente activo.' });
    }
    // A price equal to the balance still passes.
    if (price > world.state.balance) {
      return refuse(409, { code: 'INSUFFICIENT_BALANCE', message: 'No tienes saldo suficiente para esta venta.' });
    }
    // moved is the price with its sign turned, so a sale of C$60 is recorded with -60. The name
    // comes from the request and not from the catalog, which is why its outer spaces are cut and
    // inner runs of spaces become one.
    const sale = recordSale(world, user, {
      type: body.type,
      phone: body.customer_receiver,
      name: String(body.name).trim().replace(/\s+/g, ' '),
      price,
      moved: -price,
      product_id: String(body.product_id),
      category: body.category,
      validity: body.validity,
    });
    return data(receiptOf(sale));
  },
} satisfies Area;
