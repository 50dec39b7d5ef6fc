/** A configured text with its "{{name}}" places filled in. An absent value leaves its places empty. */
export function fillTemplate(text: string | undefined, values: Record<string, string | undefined>): string {
  return (text ?? '').replace(/\{\{(\w+)\}\}/g, (place, name) => (name in values ? (values[name] ?? '') : place));
}
