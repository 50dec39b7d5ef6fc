import { createPast } from './past';
import type { Sale } from './sales';

export interface RoleEntry {
  id: string;
  permissions: { id: string; connections: { name: string }[] }[];
}

export interface PointOfSaleAccount {
  connection: string;
  kal_vora: {
    phone_number: string;
    phone_number_segment: string;
    id_seller: string;
    type: string;
    channel: string;
    store: { name: string };
    owner: { name: string; last_name: string };
  };
}

export interface UserProfile {
  user_id: string;
  name: string;
  nickname: string;
  email: string;
  phone_number: string;
  identities: { connection: string; user_id: string }[];
  user_metadata: {
    user_type: string;
    backend_info: PointOfSaleAccount[];
    devices_biometrics: { device_id: string; biometrics: boolean }[];
    owner_device: { device_id: string }[];
  };
}

export interface ShopUser {
  /** The name on the sign-in page's button. */
  account: string;
  profile: UserProfile;
  roles: RoleEntry[];
}

/** What the whole shop shares. An area's own data live with the area, see `World.keep`. */
export interface State {
  /** Córdobas that the store can still sell. */
  balance: number;
  /** All that moved money or activated a line since this shop opened, newest last. `recordSale` adds to it. */
  sales: Sale[];
  /** The same of the 30 days before, which the reports show too. Empty it for a shop without a past. */
  past: Sale[];
  users: ShopUser[];
  /** Accounts of other connections that a user can link, by connection name. */
  linkable: ShopUser[];
  pin: string;
  /** PIN changes that are due: the connection's name and the action to send with the new PIN. */
  pendingPins: Record<string, { action: string | null }>;
  /** Set when the store's PIN was changed elsewhere: the message for the retailer. */
  pinReset?: string;
  maintenance: boolean;
}

export const connections = { owner: 'NI-POS-Conn', assistant: 'NI-POA-Conn', wallet: 'NI-MFS-Conn' };

const ownerRole: RoleEntry = {
  id: 'owner',
  permissions: ['sell', 'activate', 'reports', 'cash-in', 'users'].map((id) => ({ id, connections: [] })),
};
const assistantRole: RoleEntry = {
  id: 'assistant',
  permissions: ['sell', 'activate'].map((id) => ({ id, connections: [] })),
};

function store(connection: string, name: string, phone: string, seller: string, type: string): PointOfSaleAccount {
  return {
    connection,
    kal_vora: {
      phone_number: phone,
      phone_number_segment: `+505${phone}`,
      id_seller: seller,
      type,
      channel: 'tradicional',
      store: { name },
      owner: { name: 'María Elena', last_name: 'Gutiérrez' },
    },
  };
}

interface Sample {
  account: string;
  id: string;
  name: string;
  phone: string;
  type: string;
  connection?: string;
  stores?: PointOfSaleAccount[];
  roles?: RoleEntry[];
}

function user({ account, id, name, phone, type, connection, stores = [], roles = [] }: Sample): ShopUser {
  return {
    account,
    roles,
    profile: {
      user_id: `kalvora|${id}`,
      name,
      nickname: `+505${phone}`,
      email: `${id}@pulperia-la-bendicion.example`,
      phone_number: `+505${phone}`,
      identities: [{ connection: connection ?? 'Username-Password-Authentication', user_id: id }],
      user_metadata: { user_type: type, backend_info: stores, devices_biometrics: [], owner_device: [] },
    },
  };
}

export function createState(): State {
  const shop = 'Pulpería La Bendición';
  return {
    balance: 4850.5,
    sales: [],
    past: createPast(),
    pin: '1234',
    pendingPins: {},
    maintenance: false,
    users: [
      user({
        account: 'Propietario',
        id: 'maria.gutierrez',
        name: 'María Elena Gutiérrez',
        phone: '88451207',
        type: 'owner',
        connection: connections.owner,
        stores: [store(connections.owner, shop, '88451207', '4501882', 'POS')],
        roles: [ownerRole],
      }),
      user({
        account: 'Asistente',
        id: 'kevin.mairena',
        name: 'Kevin Mairena',
        phone: '86320945',
        type: 'assistant',
        connection: connections.assistant,
        stores: [store(connections.assistant, shop, '88451207', '4501882', 'POA')],
        roles: [assistantRole],
      }),
      user({ account: 'Sin tienda', id: 'rosa.obando', name: 'Rosa Obando', phone: '77126630', type: 'owner' }),
    ],
    linkable: [
      user({
        account: 'Pulpería El Buen Precio',
        id: 'buen.precio',
        name: 'Rosa Obando',
        phone: '77126630',
        type: 'owner',
        connection: connections.owner,
        stores: [store(connections.owner, 'Pulpería El Buen Precio', '77126630', '4502314', 'POS')],
        roles: [ownerRole],
      }),
    ],
  };
}
