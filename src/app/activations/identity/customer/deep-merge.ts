type Plain = Record<string, unknown>;

/** They would change what all objects share. */
const forbidden = new Set(['__proto__', 'prototype', 'constructor']);

export const isObject = (value: unknown): value is Plain =>
  !!value && typeof value === 'object' && !Array.isArray(value);

/**
 * Writes the source into the target: records member by member, everything else, lists and empty values included, in
 * the place of what was there. A target that holds a text or a list takes no record.
 */
export function deepMerge<T>(target: T, source: unknown): T {
  if (!isObject(target) || !isObject(source)) return target;
  const record: Plain = target;
  for (const [key, value] of Object.entries(source)) {
    if (forbidden.has(key)) continue;
    if (isObject(value)) {
      record[key] ||= {};
      deepMerge(record[key], value);
    } else {
      record[key] = value;
    }
  }
  return target;
}
