import type { Json } from './answers';

/** Photos and files name their journey: many calls belong to each. */
const ofJourney = new Set(['POST /activations/ocr/validations/document', 'POST /files']);

/** What an order is known by when it comes again: its own field, or a parameter among those of its line. */
export function requestIdOf(call: string, body: Json): string | undefined {
  // An invitation's request_id names the owner's identity check, to which many may refer.
  if (call === 'POST /owner/assistant/invitation') return body?.client_request_id;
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
