/** A configured text with its "{{name}}" places filled in. An absent value leaves its places empty. */
export function fillTemplate(text: string | undefined, values: Record<string, string | undefined>): string {
  return (text ?? '').replace(/\{\{(\w+)\}\}/g, (place, name) => (name in values ? (values[name] ?? '') : place));
}

/** A configured text in which each place is filled where it first stands, in the order given. */
export function fillFirst(text: string | undefined, values: Record<string, string | number | undefined>): string {
  return Object.entries(values).reduce(
    (filled, [place, value]) => filled.replace(place, () => String(value ?? '')),
    text ?? '',
  );
}

/** As `fillFirst`, but nothing where a value is missing: "Te pagamos del al" tells nobody anything. */
export function fillWhole(text = '', values: Record<string, string | number | undefined>): string {
  const isKnown = Object.entries(values).every(([place, value]) => (value ?? '') !== '' || !text.includes(place));
  return isKnown ? fillFirst(text, values) : '';
}

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };

/**
 * As `fillFirst` for one place of a text that may hold markup, for `[innerHTML]`: the value stands out, and what it
 * holds of markup is shown as it was typed.
 */
export function fillBold(text: string | undefined, place: string, value: string | undefined): string {
  const plain = (value ?? '').replace(/[&<>"']/g, (sign) => entities[sign]);
  return fillFirst(text, { [place]: plain && `<strong>${plain}</strong>` });
}
