import { randomUUID } from 'node:crypto';
import { data, refuse, type Area } from '../answers';
import { connections } from '../state';

/** The content of the owner's invitation QR that this shop accepts. */
const invitation = 'a1f4c2d8-kalvora';

/** What the shop's owner knows about herself. */
const owner = { identification_number: '0012509850008K', birth_date: '1985-09-25' };

export default {
  'PUT /pin-change': ({ world, body }) => {
    if (body.pin !== world.state.pin)
      return refuse(400, { code: 'INVALID_PIN', message: 'El PIN actual no es correcto.' });
    world.state.pin = body.newPin;
    delete world.state.pendingPins[body.connection];
    return data({});
  },

  'DELETE /unlink-account': ({ user, query }) => {
    const { profile } = user;
    const connection = query.get('connection');
    const others = <T extends { connection: string }>(list: T[]) => list.filter((one) => one.connection !== connection);
    const stores = others(profile.user_metadata.backend_info);
    if (stores.length === profile.user_metadata.backend_info.length) {
      return refuse(404, { code: 'NOT_LINKED', message: 'Esta cuenta ya no está asociada a tu usuario.' });
    }
    profile.identities = others(profile.identities);
    profile.user_metadata.backend_info = stores;
    if (!stores.length) user.roles = [];
    return data(profile);
  },

  'GET /qr/validate': ({ world, user, query }) => {
    if (query.get('invitation_id') !== invitation) {
      return refuse(404, {
        code: 'INVITATION_EXPIRED',
        message: 'Esta invitación ya no es válida. Pide una nueva al propietario.',
      });
    }
    const assistant = world.state.users.find(({ account }) => account === 'Asistente')!;
    user.profile.user_metadata.user_type = 'assistant';
    user.profile.identities.push({ connection: connections.assistant, user_id: user.profile.user_id });
    user.profile.user_metadata.backend_info.push(...structuredClone(assistant.profile.user_metadata.backend_info));
    user.roles.push(...structuredClone(assistant.roles));
    return data({});
  },

  'GET /owner/validate': ({ query }) => {
    if (Object.entries(owner).some(([name, value]) => query.get(name) !== value)) {
      return refuse(400, { code: 'OWNER_MISMATCH', message: 'Los datos no son los del propietario.' });
    }
    const id = randomUUID();
    return data({ request_id: { value: id, formattedValue: id } });
  },
} satisfies Area;
