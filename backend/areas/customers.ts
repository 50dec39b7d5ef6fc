/*
 * Answers what a journey needs to know about a customer: whether the document number is known or
 * reported, whether an e-mail address is accepted, and which professions and places can be chosen.
 * Validation reads the customer store that is shared through world.keep, so customers added there
 * by other code are found here. Places are chosen step by step, each answer depending on the
 * department and municipality already named in the query.
 */
import { data, refuse, wrapped, type Area, type Json } from '../answers';

type Customer = Record<string, string | Record<string, string>>;

/** Whom the operator knows, by document number; a test may add others. Journeys register new ones. */
export function createCustomers(): Record<string, Customer> {
  return {
    '0011503900012K': {
      first_name: 'María José',
      surname: 'Téllez Obando',
      dob: '1990-03-15',
      profession: 'Comerciante',
      email: 'mariajose.tellez@correo.example',
      address: {
        state: 'Managua',
        city: 'Managua',
        neighborhood: 'Monseñor Lezcano',
        street: 'De la estatua 2 c. al lago',
      },
    },
  };
}

/** Documents that nobody may use any more. */
const reported = new Set(['0010512850003M', 'C00998877']);
/**
 * Matches the listed domains and their subdomains, whatever the case: yopmail.com and
 * mx.yopmail.com are caught, notyopmail.com is not, since the name must follow the @ or a dot.
 */
const noMailbox = /@(.*\.)?(invalid|mailinator\.com|yopmail\.com)$/i;

/**
 * The position sets the id, so inserting or sorting entries changes the codes: Comerciante is 04.
 */
const professions = [
  'Agricultor',
  'Albañil',
  'Ama de casa',
  'Comerciante',
  'Conductor',
  'Contador',
  'Docente',
  'Enfermero',
  'Estudiante',
  'Ingeniero',
  'Jubilado',
  'Médico',
  'Mecánico',
  'Pescador',
  'Otro',
];

/** Department, municipality, neighbourhoods. */
const places: Record<string, Record<string, string[]>> = {
  Boaco: { Boaco: ['Centro', 'Tierra Blanca'], Camoapa: ['Centro', 'San Martín'] },
  Carazo: { Jinotepe: ['Centro', 'San José', 'San Antonio'], Diriamba: ['Centro', 'La Libertad'] },
  Chinandega: { Chinandega: ['El Calvario', 'Guadalupe', 'Santa Ana'], Corinto: ['Centro', 'Los Pescadores'] },
  Chontales: { Juigalpa: ['Centro', 'Palo Solo', 'Punta Caliente'], Acoyapa: ['Centro'] },
  'Costa Caribe Norte': { Bilwi: ['El Muelle', 'Loma Verde'], Siuna: ['Centro', 'Sol de Libertad'] },
  'Costa Caribe Sur': { Bluefields: ['Beholden', 'Cotton Tree', 'Santa Rosa'], 'El Rama': ['Centro'] },
  Estelí: { Estelí: ['El Rosario', 'Juana Elena Mendoza', 'Omar Torrijos'], Condega: ['Centro'] },
  Granada: { Granada: ['Cuiscoma', 'La Islita', 'Xalteva'], Nandaime: ['Centro', 'La Granadilla'] },
  Jinotega: { Jinotega: ['Central', 'Germán Pomares'], 'San Rafael del Norte': ['Centro'] },
  León: { León: ['Guadalupe', 'Laborío', 'Subtiava', 'Zaragoza'], Nagarote: ['Centro', 'Jerónimo'] },
  Madriz: { Somoto: ['Centro', 'Sandino'], Palacagüina: ['Centro'] },
  Managua: {
    Managua: [
      'Altamira',
      'Bello Horizonte',
      'Bolonia',
      'Los Robles',
      'Monseñor Lezcano',
      'Reparto Schick',
      'San Judas',
      'Villa Fontana',
    ],
    'Ciudad Sandino': ['Bella Cruz', 'Zona 3', 'Zona 8'],
    Tipitapa: ['Juan Castro', 'Oronte Centeno'],
    Ticuantepe: ['Centro', 'La Borgoña'],
  },
  Masaya: { Masaya: ['Monimbó', 'San Jerónimo', 'Santa Teresa'], Nindirí: ['Centro', 'Cofradía'] },
  Matagalpa: { Matagalpa: ['Guanuca', 'Palo Alto', 'Sandino'], Sébaco: ['Centro', 'Chagüitillo'] },
  'Nueva Segovia': { Ocotal: ['Centro', 'Sandino'], Jalapa: ['Centro'] },
  'Río San Juan': { 'San Carlos': ['Centro', 'La Azucena'], 'El Castillo': ['Centro'] },
  Rivas: { Rivas: ['Centro', 'El Rosario'], 'San Juan del Sur': ['Centro', 'El Dorado'] },
};

/** Options with the codes that an order sends, such as "12-01-03". */
const options = (names: string[], above: string[] = []) =>
  names.map((name, index) => ({
    name,
    value: name,
    id: [...above, String(index + 1).padStart(2, '0')].join('-'),
  }));

/**
 * Case is ignored. A null name matches nothing, so the result is undefined, and the caller decides
 * whether that means a full list or an empty one.
 */
const named = <T extends { name: string }>(list: T[], name: string | null) =>
  list.find((one) => one.name.toLowerCase() === name?.toLowerCase());

/**
 * Each value is wrapped as a whole, so the address stays one nested object under a single wrapper.
 */
const wrappedAll = (customer: Json) => ({
  attributes: Object.fromEntries(Object.entries(customer).map(([name, value]) => [name, wrapped(value)])),
});

const status = (name: string, description = '') => ({
  attributes: { name: wrapped(name), description: wrapped(description) },
});

export default {
  'POST /activation/customer/validate': ({ world, body }) => {
    const given = body?.customer ?? {};
    // Stored and reported numbers are in capitals, so one typed with a small final letter has to
    // be raised before either lookup.
    const number = String(given.identification ?? '').toUpperCase();
    if (!number) return refuse(400, { message: 'Falta el número del documento' });
    // This comes before the customer lookup, so a reported document is rejected even if its owner
    // is known. The verdict travels as a status in a normal answer, not as a refusal.
    if (reported.has(number)) {
      return data({
        status: status('reject', 'Este documento está reportado como perdido. Pide al cliente otro vigente.'),
      });
    }
    const customers = world.keep(createCustomers);
    // Object.hasOwn looks at the record's own keys, so a name inherited from Object.prototype
    // doesn't count as a customer.
    const known = Object.hasOwn(customers, number) ? customers[number] : undefined;
    // Later spreads win: empty defaults, then what was sent, then what is stored. A known number
    // sent with the first_name Ana comes back with María José, an unknown one with Ana. The number
    // is set last, so its form in capitals is the one returned.
    return data({
      status: known
        ? status('success')
        : status('notfound', 'No encontramos al cliente. Revisa el número del documento.'),
      customer: wrappedAll({ profession: '', email: '', ...given, ...known, identification: number }),
    });
  },

  'POST /activation/customer/valid-email': ({ body }) =>
    body?.email
      ? data(wrapped(noMailbox.test(body.email) ? 'rejected' : 'accepted'))
      : refuse(400, { message: 'Falta el correo' }),

  'GET /activation/customer/professions': () => data(wrapped(options(professions))),

  'GET /activation/customer/location-category': ({ query }) => {
    const departments = options(Object.keys(places));
    const department = named(departments, query.get('department'));
    if (!query.get('department')) return data(wrapped(departments));
    // This has to come before places[department.name], which would throw for an unknown
    // department. Such a name gets an empty list, whereas a missing one got all departments above.
    if (!department) return data(wrapped([]));
    // The department's id is passed down as a prefix: Managua is 12, its Ciudad Sandino 12-02, and
    // Zona 3 there 12-02-02. The order of the keys in places therefore fixes the codes.
    const municipalities = options(Object.keys(places[department.name]), [department.id]);
    const municipality = named(municipalities, query.get('municipality'));
    if (!query.get('municipality')) return data(wrapped(municipalities));
    return data(wrapped(municipality ? options(places[department.name][municipality.name], [municipality.id]) : []));
  },
} satisfies Area;
