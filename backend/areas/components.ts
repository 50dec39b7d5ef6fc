/*
 * Serves the components' configuration, with the API's address filled in, and the shop guide's
 * script, read from disk on each request.
 */
import { readFileSync } from 'node:fs';
import { config, type Area } from '../answers';

const script = new URL('../components/shop-guide.js', import.meta.url);

export default {
  'GET /components/configuration': ({ world }) => {
    // Going through JSON text reaches nested placeholders and leaves the stored document
    // unchanged.
    const document = JSON.stringify(world.document('/components/configuration'));
    return config(JSON.parse(document.replaceAll('{{api}}', world.api)));
  },

  'GET /components/shop-guide.js': () => ({
    headers: { 'content-type': 'text/javascript; charset=utf-8' },
    body: readFileSync(script, 'utf8'),
  }),
} satisfies Area;
