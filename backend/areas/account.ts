/*
 * Changes the shop's PIN and unlinks an account from the caller's user, both directly on the
 * objects that the world holds.
 */
import { data, refuse, type Area } from '../answers';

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
    // An unchanged length means that no store had this connection, which also covers a missing
    // query parameter.
    if (stores.length === profile.user_metadata.backend_info.length) {
      return refuse(404, { code: 'NOT_LINKED', message: 'Esta cuenta ya no está asociada a tu usuario.' });
    }
    profile.identities = others(profile.identities);
    profile.user_metadata.backend_info = stores;
    // The roles go only with the last linked store.
    if (!stores.length) user.roles = [];
    return data(profile);
  },
} satisfies Area;
