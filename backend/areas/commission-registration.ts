/*
 * Registers the sale of a device, a coupon or both, and answers with the receipt's id and date
 * plus a verdict for each thing sent. Input is checked first, so a refused request neither uses up
 * a device's reward nor records a sale.
 */
import { data, refuse, wrapped, type Area } from '../answers';
import { receiptOf, recordSale } from '../sales';

/** Devices whose reward has been given. */
const createRewarded = (): Set<string> => new Set();

const verdict = (isGranted: boolean) => ({ attributes: { status: wrapped(isGranted ? 'Success' : 'Failed') } });

export default {
  // Each device is rewarded once. Those that end in 1 were never sold by the operator.
  'POST /activations/manual-registration': ({ world, user, body }) => {
    const rewarded = world.keep(createRewarded);
    const { rqv_resources: device, coupon_resources: coupon } = body ?? {};
    if (!device && !coupon) return refuse(400, { message: 'No hay nada que registrar' });
    if (device && !/^\d{15}$/.test(device.id)) return refuse(400, { message: 'El IMEI tiene 15 números' });
    if (coupon && !(coupon.id && typeof coupon.amount === 'string')) {
      return refuse(400, { message: 'El cupón llegó incompleto' });
    }

    // The checks above leave ids of 15 digits here. 356938087654322 is approved the first time and
    // rejected the second; 356938087654321 is rejected both times for its last digit.
    const isRewarded = !!device && !rewarded.has(device.id) && !device.id.endsWith('1');
    if (isRewarded) rewarded.add(device.id);
    // A rejected reward is still recorded as a sale, at price 0, with the result in its details.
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
    return data({
      transaction_id: receipt.id_transaction,
      transaction_date: receipt.date,
      ...(device && { kuvo_reward: verdict(isRewarded) }),
      ...(coupon && { coupon: verdict(true) }),
    });
  },
} satisfies Area;
