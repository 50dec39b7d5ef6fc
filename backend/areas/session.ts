/*
 * Serves what the app asks for around a session: profile, roles, maintenance and PIN status, and
 * the linking of further accounts. The reading routes pass on what the user or the world's state
 * holds. Biometrics, linkAccount and the wallet's sign-in change the user's profile in place, so
 * later reads of it show the result. The wallet's sign-in takes two calls to the same route,
 * joined by a code that the world keeps in between.
 */
import { randomUUID } from 'node:crypto';
import { data, refuse, type Area } from '../answers';
import { connections } from '../state';

const createWalletCodes = () => new Set<string>();

export default {
  'OPTIONS /ping': () => ({ status: 204 }),

  'GET /user-profile': ({ user }) => data(user.profile),
  'GET /roles/permissions': ({ user }) => data(user.roles),

  'GET /maintenance-mode/status': ({ world }) => data({ maintenanceStatus: world.state.maintenance }),

  'GET /validate-pin-status': ({ world }) => data(world.state.pendingPins),

  'GET /validate-status': ({ world }) =>
    world.state.pinReset === undefined
      ? data({})
      : refuse(409, { status: 'PIN_RESET', code: 'PIN_RESET', message: world.state.pinReset }),

  'POST /activate-biometrics': ({ user, body }) => {
    const metadata = user.profile.user_metadata;
    // The device's earlier entry is dropped and a new one added at the end, so there is one per
    // device id. Anything but a real true is stored as false.
    const others = metadata.devices_biometrics.filter((device) => device.device_id !== body.device_id);
    metadata.devices_biometrics = [...others, { device_id: body.device_id, biometrics: body.biometrics === true }];
    return data(user.profile);
  },

  'POST /linkAccount': ({ world, user, body }) => {
    const linked = world.findUser(body.userPdv);
    // The caller must name their own user id, and the other account must exist and be a different
    // one.
    if (body.mainUser !== user.profile.user_id || !linked || linked === user) {
      return refuse(400, { message: 'No pudimos asociar esta cuenta' });
    }
    const { profile } = user;
    const stores = profile.user_metadata.backend_info;
    const added = linked.profile.user_metadata.backend_info;
    // One shared kind of connection is enough to refuse. This runs before the first push, so a
    // refused link leaves the profile as it was.
    if (added.some(({ connection }) => stores.some((store) => store.connection === connection))) {
      return refuse(409, { message: 'Ya tienes una cuenta de este tipo asociada' });
    }
    profile.identities.push(...linked.profile.identities);
    // The stores are cloned so that later changes to them do not reach the linked account. Roles
    // are added below only if their id is not there yet.
    stores.push(...structuredClone(added));
    user.roles.push(...linked.roles.filter((role) => !user.roles.some((own) => own.id === role.id)));
    return data(profile);
  },

  // Without a code this starts the wallet's sign-in, with one it ends it.
  'GET /mfs/process-login': ({ world, user, query }) => {
    const codes = world.keep(createWalletCodes);
    const code = query.get('code');
    if (code === null) {
      const started = randomUUID();
      codes.add(started);
      const parameters = new URLSearchParams({ redirect_uri: query.get('redirect_uri') ?? '', code: started });
      return data({ url: `${world.outside}/mfs/login?${parameters}` });
    }
    // delete both checks and uses up the code: it returns false for an unknown code and for one
    // sent a second time.
    if (!codes.delete(code)) return refuse(400, { message: 'No pudimos validar tu ingreso a Kuvo Money' });
    const stores = user.profile.user_metadata.backend_info;
    // A user who already has the wallet gets the same answer with nothing added.
    if (!stores.some((store) => store.connection === connections.wallet)) {
      // The first linkable account serves as the model, so the list must not be empty here. Its
      // roles are taken only by a user who has none, and its store details only by a user without
      // stores; in both cases the type becomes MFS.
      const [{ profile, roles }] = world.state.linkable;
      const { kal_vora } = profile.user_metadata.backend_info[0];
      if (!user.roles.length) user.roles.push(...roles);
      stores.push({ connection: connections.wallet, kal_vora: { ...(stores[0]?.kal_vora ?? kal_vora), type: 'MFS' } });
    }
    return data({});
  },
} satisfies Area;
