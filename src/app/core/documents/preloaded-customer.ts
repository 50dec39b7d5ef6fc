export interface ReadValue {
  /** A field's name or the backend's property name. */
  key: string;
  value: unknown;
}

/** What was read from the customer's identity document. */
export interface PreloadedCustomer {
  data: ReadValue[];
  /** Whether forms may be filled with it. */
  validate: boolean;
}

/**
 * What the back of the document adds to its front: the front wins for all that it filled. Only the identification
 * may be taken from the back, where the configuration says so.
 */
export function mergeBackSide(
  front: readonly ReadValue[],
  back: readonly ReadValue[],
  replaceIdentification = false,
): ReadValue[] {
  const merged = front.map((entry) => ({ ...entry }));
  for (const { key, value } of back) {
    const known = value === '' ? [] : merged.filter((entry) => entry.key === key);
    for (const entry of known) {
      if (!entry.value || (replaceIdentification && key === 'identification')) entry.value = value;
    }
    if (!known.length) merged.push({ key, value });
  }
  return merged;
}

const comparable = (number: unknown): string =>
  String(number ?? '')
    .replace(/[^\p{L}\p{N}]/gu, '')
    .toLowerCase();

/** What was read, unless the document turns out to be another person's than the customer's of that number. */
export function readOf(read: readonly ReadValue[], number: string | undefined): readonly ReadValue[] {
  const isOther = ({ key, value }: ReadValue) =>
    key === 'identification' && !!comparable(value) && comparable(value) !== comparable(number);
  return number && read.some(isOther) ? [] : read;
}
