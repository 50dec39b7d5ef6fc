import { data, refuse, wrapped, type Answer, type Area } from '../answers';
import { receiptOf, recordSale } from '../sales';

interface Registrations {
  /** By the request's id: a browser may send a registration twice by itself. */
  answers: Map<string, Answer>;
  /** Devices whose reward has been given. */
  rewarded: Set<string>;
}

const createRegistrations = (): Registrations => ({ answers: new Map(), rewarded: new Set() });

const verdict = (isGranted: boolean) => ({ attributes: { status: wrapped(isGranted ? 'Success' : 'Failed') } });

export default {
  // Each device is rewarded once. Those that end in 1 were never sold by the operator.
  'POST /activations/manual-registration': ({ world, user, body }) => {
    const { answers, rewarded } = world.keep(createRegistrations);
    const { request_id: id, rqv_resources: device, coupon_resources: coupon } = body ?? {};
    const known = answers.get(id);
    if (known) return known;
    if (!device && !coupon) return refuse(400, { message: 'No hay nada que registrar' });
    if (device && !/^\d{15}$/.test(device.id)) return refuse(400, { message: 'El IMEI tiene 15 números' });
    if (coupon && !(coupon.id && typeof coupon.amount === 'string')) {
      return refuse(400, { message: 'El cupón llegó incompleto' });
    }

    const isRewarded = !!device && !rewarded.has(device.id) && !device.id.endsWith('1');
    if (isRewarded) rewarded.add(device.id);
    const sale = recordSale(world, user, {
      type: 'registration',
      phone: user.profile.phone_number.slice(-8),
      name: 'Registro de venta',
      price: 0,
      moved: 0,
      details: {
        ...(device && { imei: { label: 'IMEI', value: device.id } }),
        reward: isRewarded
          ? { label: 'Premio', value: 'Aprobado', color: 'success' }
          : { label: 'Premio', value: 'Rechazado', color: 'danger' },
      },
    });
    const receipt = receiptOf(sale);
    const answer = data({
      transaction_id: receipt.id_transaction,
      transaction_date: receipt.date,
      ...(device && { kuvo_reward: verdict(isRewarded) }),
      ...(coupon && { coupon: verdict(true) }),
    });
    if (id) answers.set(id, answer);
    return answer;
  },
} satisfies Area;
