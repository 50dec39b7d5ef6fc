import { escapeHtml, page, type OutsidePages } from '../answers';

/** The wallet's own sign-in. It sends the retailer back with a code that the API exchanges. */
export default {
  'GET /mfs/login': ({ query }) => {
    const target = new URL(query.get('redirect_uri') ?? 'about:blank');
    if (!['http:', 'com.orvaneni.kalvora:'].includes(target.protocol)) return { status: 400, body: 'redirect_uri' };
    const back = `${target.href}?code=${query.get('code')}`;
    return page(
      'Kuvo Money',
      `<h1>Kuvo Money</h1><p>Confirma que quieres vender con el saldo de tu billetera.</p>
<a class="button main" href="${escapeHtml(back)}">Ingresar</a><a class="button quiet" href="${escapeHtml(target.href)}">Cancelar</a>`,
    );
  },
} satisfies OutsidePages;
