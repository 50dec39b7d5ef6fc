export interface ChoiceOption {
  name?: string;
  value?: unknown;
  /** Child options stand under a key that the document chooses. */
  [member: string]: unknown;
}

/** What the selects of a form offer, by the name under which its document has each list. */
export type FormOptions = Record<string, ChoiceOption[] | undefined>;

export const withoutAccents = (text: string): string => text.normalize('NFD').replace(/[\u0300-\u036f]/g, '');

const comparable = (value: unknown): string | undefined => {
  const text: string | undefined = JSON.stringify(value);
  return text && withoutAccents(text).toLowerCase();
};

const isPlain = (value: unknown): boolean => ['string', 'number', 'boolean'].includes(typeof value);

/** Compares without accents and capitals. Only when nothing else fits, the number 5 is also the text "5". */
export function findOption<T extends ChoiceOption>(
  options: readonly T[] | null | undefined,
  sought: unknown,
): T | undefined {
  if (sought === undefined || sought === null) return undefined;
  const text = comparable(sought);
  return (
    options?.find(({ value }) => comparable(value) === text) ??
    options?.find(({ value }) => isPlain(value) && isPlain(sought) && String(value) === String(sought))
  );
}
