/** How long a retailer waits for money to move before being told to look into the reports. */
export const ANSWER_LIMIT_MS = 60_000;

class TooLate extends Error {}

/** The answer, unless it takes too long. */
export function inTime<T>(answer: Promise<T>, limit = ANSWER_LIMIT_MS): Promise<T> {
  let timer: ReturnType<typeof setTimeout>;
  const tooLate = new Promise<never>((_, reject) => (timer = setTimeout(() => reject(new TooLate()), limit)));
  return Promise.race([answer, tooLate]).finally(() => clearTimeout(timer));
}

export const isTooLate = (failure: unknown): boolean => failure instanceof TooLate;
