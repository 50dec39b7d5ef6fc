import { CustomerRecord } from '@journey/activation-order';

/** The fields of a name and its second name, and how the reading of a document calls the first. */
export const namePairs = [
  { name: 'first_name', second: 'second_name', other: 'name' },
  { name: 'surname', second: 'second_surname', other: 'lastname' },
] as const;

/** A name of several words has the second name from its first space on, unless that one was given by itself. */
export function findSecondNames(
  customer: CustomerRecord,
  isGiven: (second: string) => boolean = (second) => !!customer[second],
): CustomerRecord {
  const result = { ...customer };
  for (const { name, second } of namePairs) {
    if (isGiven(second)) continue;
    const text = String(result[name] ?? '').trim();
    const space = text.indexOf(' ');
    if (space < 0) continue;
    result[name] = text.slice(0, space);
    result[second] = text.slice(space).trim();
  }
  return result;
}
