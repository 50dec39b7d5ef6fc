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

const isSameNumber = (one: unknown, other: unknown): boolean => comparable(one) === comparable(other);

/** How many characters have to be typed anew, left out or put in to make one text the other. */
function differences(one: string, other: string): number {
  let row = [...other, ''].map((_, place) => place);
  for (const [line, sign] of [...one].entries()) {
    const above = row;
    row = [line + 1];
    for (const [place, wanted] of [...other].entries()) {
      row.push(Math.min(above[place] + (sign === wanted ? 0 : 1), above[place + 1] + 1, row[place] + 1));
    }
  }
  return row[other.length];
}

/** One or two wrong characters are misread or mistyped: the numbers of two people differ in more. */
export const isSamePerson = (one: unknown, other: unknown): boolean =>
  differences(comparable(one), comparable(other)) <= 2;

/** What was read of the document, unless it turns out to be another person's than the customer's of that number. */
export const readOf = (read: readonly ReadValue[], number: string | undefined): readonly ReadValue[] =>
  speaksOf(read, number, isSamePerson);

/** What the backend answered to a document's number, unless it speaks of another one. */
export const answeredOf = (answered: readonly ReadValue[], number: string | undefined): readonly ReadValue[] =>
  speaksOf(answered, number, isSameNumber);

function speaksOf(values: readonly ReadValue[], number: string | undefined, isSame: typeof isSamePerson) {
  const isOther = ({ key, value }: ReadValue) =>
    key === 'identification' && !!comparable(value) && !isSame(value, number);
  return number && values.some(isOther) ? [] : values;
}
