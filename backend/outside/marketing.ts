import { readFileSync } from 'node:fs';
import { page, type Json, type OutsidePages } from '../answers';
import type { World } from '../world';

const picture = new URL('./sales-contest.svg', import.meta.url);

/** A card of the marketing service in its own short names: a picture alone, that leads to a page. */
export function card(world: World, id: string, extras: Record<string, string>): Json {
  return {
    id,
    tp: 'banner_image',
    i: `${world.outside}/marketing/sales-contest.svg`,
    ar: 716 / 252,
    u: `${world.outside}/marketing/contest`,
    ca: 1751900000,
    ea: -1,
    e: extras,
  };
}

/** The cards of this world, for a test to fill. */
export const createCards = (): Json[] => [];

/** What the marketing service's own client asks. An app calls it when `world.settings` name it, see `marketing`. */
export default {
  'POST /api/v3/data/': () => ({ status: 201, body: { config: { time: 1, content_cards: { enabled: true } } } }),

  'POST /api/v3/content_cards/sync': ({ world }) => {
    const now = Math.floor(Date.now() / 1000);
    const cards = world.keep(createCards);
    return { status: 201, body: { cards, full_sync: true, last_full_sync_at: now, last_card_updated_at: now } };
  },

  'GET /marketing/contest': () => page('Concurso', '<h1>Vende y gana</h1><p>Cada paquete suma puntos esta semana.</p>'),

  'GET /marketing/sales-contest.svg': () => ({
    headers: { 'content-type': 'image/svg+xml' },
    body: readFileSync(picture, 'utf8'),
  }),
} satisfies OutsidePages;

/** The settings by which an app finds the marketing service here. */
export const marketing = (world: World) => ({ apiKeyWeb: 'local-marketing', apiEndpointWeb: world.outside });
