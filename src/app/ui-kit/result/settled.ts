const SETTLE_MS = 400;

/** The second half of a double tap must not pay what has just come into sight, nor close its receipt. */
export async function settled<T>(content: Promise<T>): Promise<T> {
  const [loaded] = await Promise.all([content, new Promise((resolve) => setTimeout(resolve, SETTLE_MS))]);
  return loaded;
}
