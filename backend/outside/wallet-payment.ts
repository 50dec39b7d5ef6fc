import { escapeHtml, page, type OutsidePages } from '../answers';

/** The wallet's own sign-in for a payment. It sends the retailer back with the account that pays. */
export default {
  'GET /wallet/payment': ({ world, query }) => {
    const order = query.get('order') ?? '';
    const app = query.get('from') === 'device' ? 'com.orvaneni.kalvora:/' : world.app;
    const account = new URLSearchParams({
      requestId: `KM-${order}`,
      username: '88451207',
      wallet_id: '505884512070001',
    });
    const back = `${app}/cash-in/callback-mfs?${account}`;
    return page(
      'Kuvo Money',
      `<h1>Kuvo Money</h1><p>Vas a pagar la orden ${escapeHtml(order)} con tu billetera 8845-1207.</p>
<a class="button main" href="${escapeHtml(back)}">Ingresar</a><a class="button quiet" href="${escapeHtml(world.app)}">Cancelar</a>`,
    );
  },
} satisfies OutsidePages;
