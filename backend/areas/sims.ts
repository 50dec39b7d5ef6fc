/*
 * Tells whether a SIM card can be activated, reading the icc of the one resource sent.
 */
import { data, refuse, type Area } from '../answers';

/** Cards of this shop's box: 89505 and 14 digits. Those that end in 0000 were reported as stolen. */
const ofTheShop = /^89505\d{14}$/;

export default {
  'POST /activation/resources/validate': ({ body }) => {
    const [resource, ...others] = Array.isArray(body) ? body : [];
    const icc = resource?.parameters?.find(({ name }: { name: string }) => name === 'icc')?.value;
    // Exactly one resource is accepted; a body that is no list counts as empty and ends here too.
    if (!resource?.id || others.length || !icc) return refuse(400, { message: 'Falta el número de la SIM' });
    // A rejected card is still a normal data answer, with reject as the name of its status. Only
    // an incomplete request is refused.
    const answer = (name: string, description = '') =>
      data([{ status: { id: '0', type: 'validation', name, description } }]);
    if (!ofTheShop.test(icc)) return answer('reject', 'Este número no es de una SIM de tu tienda.');
    if (icc.endsWith('0000')) return answer('reject', 'Esta SIM está bloqueada. Usa otra.');
    return answer('success');
  },
} satisfies Area;
