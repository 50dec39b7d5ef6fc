let underWay = 0;

/**
 * Runs a retry: meanwhile nothing is read from what is kept of earlier answers, of which one may be the very reason
 * for the failure.
 */
export async function askingAnew<T>(work: () => Promise<T>): Promise<T> {
  underWay++;
  try {
    return await work();
  } finally {
    underWay--;
  }
}

export const isAskingAnew = (): boolean => underWay > 0;
