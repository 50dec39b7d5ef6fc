import type { OutsideCall, OutsidePages } from '../answers';
import type { World } from '../world';

export interface AnalyticsEvent {
  event: string;
  properties: Record<string, unknown>;
}

const createEvents = (): AnalyticsEvent[] => [];

/** Every event that product analytics got, in order; its address and a key must stand in the settings. */
export const analyticsEvents = (world: World) => world.keep(createEvents);

export const analyticsSettings = (world: World) => ({ key: 'local', server: `${world.outside}/analytics` });

/** Plain JSON, or the same in base64, as an address's query or as a body. */
function read(data: string): AnalyticsEvent | AnalyticsEvent[] {
  return JSON.parse(/^[[{]/.test(data) ? data : Buffer.from(data, 'base64').toString('utf8'));
}

/** The library sends credentials, for which a browser wants its page's own origin named. */
const accepted = ({ headers }: OutsideCall) => ({
  status: 200,
  headers: {
    'access-control-allow-origin': String(headers['origin']),
    'access-control-allow-credentials': 'true',
  },
  body: { status: 1 },
});

export default {
  'POST /analytics/track/': (call) => {
    const { world, query, body } = call;
    const form = typeof body === 'string' ? new URLSearchParams(body).get('data') : body?.data;
    analyticsEvents(world).push(...[read(form ?? query.get('data') ?? '[]')].flat());
    return accepted(call);
  },
  'POST /analytics/engage/': accepted,
} satisfies OutsidePages;
