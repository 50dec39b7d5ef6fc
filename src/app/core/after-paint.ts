/** Resolves when the screen has shown what the last tap or key did, before the heavy work that follows it. */
export function afterPaint(): Promise<void> {
  return new Promise((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve));
    // An app in the background draws nothing, and what was asked for must not wait until it returns.
    setTimeout(resolve, 100);
  });
}

/** Resolves when the browser has nothing else to do, or has had no such moment for five seconds. */
export function whenIdle(): Promise<void> {
  return new Promise((resolve) => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => resolve(), { timeout: 5000 });
    else setTimeout(resolve, 1000);
  });
}
