/*
 * Lets an owner list, invite and remove assistants, lets an invited user accept, and checks the
 * owner's identity data and photos. Invitations live in one list per world, where an entry passes
 * from open to accepted or lapses by time alone. Accepting writes the connection into the user's
 * identities, linked stores and roles; deleting takes it out of those three again, so the two
 * handlers must change together. The routes wrapped in byOwner refuse other callers before their
 * handler runs.
 */
import { randomUUID } from 'node:crypto';
import { data, refuse, wrapped, type Area, type Call, type Json } from '../answers';
import { connections } from '../state';
import { photographed } from './documents';

interface Assistant {
  /** Of the invitation. */
  id: string;
  name: string;
  surname: string;
  phone: string;
  role: (typeof roles)[number];
  /**
   * Milliseconds since the epoch; it stops mattering for validity once user is set.
   */
  expires: number;
  /** Who has accepted it. */
  user?: string;
}

/** What the shop's owner knows about herself. */
const owner = { identification_number: '0012509850008K', birth_date: '1985-09-25' };

const roles = [
  { id: 'seller', name: 'Vendedor', description: 'Vende recargas y paquetes.', permissions: ['sell'] },
  {
    id: 'activator',
    name: 'Vendedor y activador',
    description: 'Vende recargas y paquetes.\nActiva líneas nuevas.',
    permissions: ['sell', 'activate'],
  },
];

const day = 86_400_000;

/**
 * Seeds one accepted, one open and one lapsed invitation. The times are relative to the moment of
 * the call, so they start in these states whenever the program runs.
 */
const createAssistants = (): Assistant[] => [
  {
    id: '7d1b0c52-kalvora',
    name: 'Kevin',
    surname: 'Mairena',
    phone: '86320945',
    role: roles[1],
    expires: Date.now(),
    user: 'kalvora|kevin.mairena',
  },
  {
    id: 'a1f4c2d8-kalvora',
    name: 'Rosa',
    surname: 'Obando',
    phone: '77126630',
    role: roles[1],
    expires: Date.now() + 2 * day,
  },
  {
    id: 'c93e5f17-kalvora',
    name: 'Luis',
    surname: 'Téllez',
    phone: '85517034',
    role: roles[0],
    expires: Date.now() - 3 * day,
  },
];

/**
 * An accepted invitation never lapses: the first seeded entry expires at once, yet stays valid
 * through its user.
 */
const hasLapsed = ({ user, expires }: Assistant) => !user && expires < Date.now();
const dates = new Intl.DateTimeFormat('es-NI', { day: '2-digit', month: '2-digit', year: 'numeric' });

/**
 * The phone is shown split after four digits, 12345678 as 1234-5678, while its value stays plain.
 */
function recordOf(assistant: Assistant): Json {
  const { id, name, surname, phone, role, expires, user } = assistant;
  const lapsed = hasLapsed(assistant);
  const invitation = {
    status: wrapped(user ? 'Activada' : lapsed ? 'Expirada' : 'Creada'),
    expiration_date: wrapped(new Date(expires).toISOString(), dates.format(expires), {
      label: lapsed ? 'Venció el' : 'Invitación hasta el',
    }),
    request_id: wrapped(id),
  };
  return {
    assistants: {
      attributes: {
        first_name: wrapped(name),
        surname: wrapped(surname),
        phone_number: wrapped(phone, phone.replace(/^(\d{4})/, '$1-')),
        roles: { attributes: { name: wrapped(role.name) } },
        invitation: { attributes: invitation },
      },
    },
  };
}

/** Only an owner manages who sells. */
const byOwner =
  (answer: (call: Call) => Json) =>
  (call: Call): Json =>
    call.user.profile.user_metadata.user_type === 'owner'
      ? answer(call)
      : refuse(403, { code: 'NOT_OWNER', message: 'Solo el propietario puede administrar asistentes.' });

export default {
  'GET /assistant/list': byOwner(({ world }) => data(world.keep(createAssistants).map(recordOf))),

  'GET /assistant/roles': byOwner(() =>
    data(
      roles.map(({ id, name, description }) => ({
        id: wrapped(id),
        name: wrapped(name),
        description: wrapped(description),
      })),
    ),
  ),

  'POST /owner/assistant/invitation': byOwner(({ world, body }) => {
    // The defaults turn absent fields into empty ones, so an incomplete body ends in the 400 below
    // instead of a thrown error.
    const { name, contact = [], roles: [chosen] = [] } = body.assistant ?? {};
    const phone = String(contact[0]?.value ?? '');
    const role = roles.find(({ id }) => id === chosen?.id);
    if (!name || !/^\d{8}$/.test(phone) || !role || !body.device_id) {
      return refuse(400, { message: 'Faltan datos del asistente.' });
    }
    const assistants = world.keep(createAssistants);
    // A lapsed invitation doesn't stand in the way of a new one and stays in the list; an open or
    // accepted one does block the number.
    if (assistants.some((one) => one.phone === phone && !hasLapsed(one))) {
      return refuse(409, { code: 'INVITED', message: 'Ya invitaste a este número.' });
    }
    const id = randomUUID();
    assistants.push({ id, name, surname: '', phone, role, expires: Date.now() + 2 * day });
    return data({ invitation_id: wrapped(id) });
  }),

  'DELETE /assistant/delete': byOwner(({ world, query }) => {
    const assistants = world.keep(createAssistants);
    const place = assistants.findIndex(({ id }) => id === query.get('invitation_id'));
    if (place < 0) return refuse(404, { message: 'Esta persona ya no es tu asistente.' });
    // Only an accepted invitation has a user; for an open one the removal from the list is all
    // there is to do.
    const [{ user: id }] = assistants.splice(place, 1);
    const user = id && world.findUser(id);
    if (user) {
      const { profile } = user;
      const isOther = ({ connection }: { connection: string }) => connection !== connections.assistant;
      profile.identities = profile.identities.filter(isOther);
      profile.user_metadata.backend_info = profile.user_metadata.backend_info.filter(isOther);
      user.roles = user.roles.filter((role) => role.id !== 'assistant');
    }
    return data({});
  }),

  'GET /qr/validate': ({ world, user, query }) => {
    // Not limited to owners, since the one who calls it is the invited user.
    const invitation = world.keep(createAssistants).find(({ id }) => id === query.get('invitation_id'));
    if (!invitation || invitation.user || hasLapsed(invitation)) {
      return refuse(404, {
        code: 'INVITATION_EXPIRED',
        message: 'Esta invitación ya no es válida. Pide una nueva al propietario.',
      });
    }
    const { user_id, identities, user_metadata } = user.profile;
    const [{ kal_vora }] = world.state.users[0].profile.user_metadata.backend_info;
    // From here on the invitation can't be accepted by a second user.
    invitation.user = user_id;
    user_metadata.user_type = 'assistant';
    identities.push({ connection: connections.assistant, user_id });
    // The new link takes over the store data of the first user's first link. The spread makes a
    // copy, so the type changes here and not in the original.
    user_metadata.backend_info.push({ connection: connections.assistant, kal_vora: { ...kal_vora, type: 'POA' } });
    user.roles.push({
      id: 'assistant',
      permissions: invitation.role.permissions.map((id) => ({ id, connections: [] })),
    });
    return data({});
  },

  'GET /owner/validate': ({ query }) => {
    // Values are compared as text and must match exactly; an absent parameter comes as null and
    // fails.
    if (Object.entries(owner).some(([name, value]) => query.get(name) !== value)) {
      return refuse(400, { code: 'OWNER_MISMATCH', message: 'Los datos no son los del propietario.' });
    }
    return data({ request_id: wrapped(randomUUID()) });
  },

  'POST /validation/users': byOwner(({ world, user, body }) => {
    // The requestId must be known to the documents area, whose photographed collection is kept in
    // the same world.
    if (!world.keep(photographed).has(body.requestId) || !body.ownerDevice) {
      return refuse(400, { code: 'NO_PHOTOS', message: 'No pudimos comprobar tu identidad con las fotos.' });
    }
    user.profile.user_metadata.owner_device.push({ device_id: body.ownerDevice });
    return data({});
  }),
} satisfies Area;
