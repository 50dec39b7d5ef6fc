import type { Json } from './answers';

/** Photos and files name their journey, invitations the owner's identity check: many calls belong to each. */
const ofJourney = new Set([
  'POST /activations/ocr/validations/document',
  'POST /files',
  'POST /owner/assistant/invitation',
]);

/** What an order is known by when it comes again: its own field, or a parameter among those of its line. */
export function requestIdOf(call: string, body: Json): string | undefined {
  return call.startsWith('GET ') || ofJourney.has(call) ? undefined : find(body);
}

function find(record: Json): string | undefined {
  if (typeof record !== 'object' || record === null) return undefined;
  const id = record.name === 'request_id' ? record.value : record.request_id;
  if (id && typeof id === 'string') return id;
  for (const member of Object.values(record)) {
    const inner = find(member);
    if (inner) return inner;
  }
  return undefined;
}
