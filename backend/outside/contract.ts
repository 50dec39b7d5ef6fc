import { escapeHtml, page, redirect, type OutsidePages } from '../answers';

/** Where the customer signs the contract of a line. It sends the browser back without a word about the outcome. */
export default {
  'GET /contract/sign': ({ query }) => {
    const reference = query.get('reference') ?? '';
    return page(
      'Firma de contrato',
      `<h1>Firma tu contrato</h1><p>Contrato ${escapeHtml(reference)}. Firma para terminar la activación de tu línea.</p>
<a class="button main" href="/contract/signed?reference=${encodeURIComponent(reference)}">Firmar</a>`,
    );
  },

  'GET /contract/signed': ({ world, query }) => {
    const address = `${world.outside}/contract/sign?reference=${query.get('reference')}`;
    const sale = world.state.sales.find(({ details }) => details?.['contract_url']?.value === address);
    delete sale?.details?.['contract_url'];
    return redirect(`${world.app}/activations/callback-viafirma`);
  },
} satisfies OutsidePages;
