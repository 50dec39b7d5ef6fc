import type { OutsidePages } from '../answers';

/** The payment provider's script that recognises the device which pays by card. */
export default {
  'GET /fingerprint.js': () => ({
    status: 200,
    headers: { 'content-type': 'text/javascript' },
    body: 'window.paymentFingerprint = true;',
  }),
} satisfies OutsidePages;
