import { page, type OutsidePages } from '../answers';

/** Where the banners of the carousel lead. */
export default {
  'GET /pre-sales': () => page('Preventa', '<h1>Preventa</h1><p>Aparta los teléfonos que venderás el próximo mes.</p>'),
  'GET /working-capital': () =>
    page('Capital de trabajo', '<h1>Capital de trabajo</h1><p>Hasta C$40,000 para surtir tu negocio.</p>'),
} satisfies OutsidePages;
