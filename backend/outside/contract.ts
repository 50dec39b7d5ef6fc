import { escapeHtml, page, type OutsidePages } from '../answers';

/** Where the customer signs the contract of a line. It sends the browser back without a word about the outcome. */
export default {
  'GET /contract/sign': ({ world, query }) =>
    page(
      'Firma de contrato',
      `<h1>Firma tu contrato</h1><p>Contrato ${escapeHtml(query.get('reference') ?? '')}. Firma para terminar la activación de tu línea.</p>
<a class="button main" href="${escapeHtml(world.app)}/activations/callback-viafirma">Firmar</a>`,
    ),
} satisfies OutsidePages;
