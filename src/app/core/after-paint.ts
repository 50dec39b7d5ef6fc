/** Resolves when the screen has shown what the last tap or key did, before the heavy work that follows it. */
export function afterPaint(): Promise<void> {
  return new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
}
