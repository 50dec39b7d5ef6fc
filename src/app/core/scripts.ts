import { Subject } from 'rxjs';

/** An app that has been open since before the last release needs a script that is no longer there. */
export const scriptGone$ = new Subject<void>();

class ScriptGone extends Error {}

/** By the words of the three browser engines. Without a connection it looks the same as after a release. */
export const isMissingScript = (error: unknown): boolean =>
  /dynamically imported module|module script failed/i.test(String((error as Error | undefined)?.message));

/** The retailer is told of the new version by then, and of nothing else. */
export const isScriptGone = (error: unknown): boolean => error instanceof ScriptGone;

/** Only the server knows, so it is asked, past the worker and what that keeps. */
async function isGone({ message }: Error): Promise<boolean> {
  // Not every browser names the script. The first one has another name in each release too.
  const address = message.match(/https?:\S+\.js/)?.[0] ?? document.querySelector<HTMLScriptElement>('[src^=main]')!.src;
  try {
    const { status, headers } = await fetch(address, {
      method: 'HEAD',
      cache: 'no-store',
      headers: { 'ngsw-bypass': 'true' },
    });
    return status < 500 && !headers.get('content-type')?.includes('javascript');
  } catch {
    return false;
  }
}

/**
 * For each `import()` that a browser may first need long after its start: every release renames the scripts that it
 * changes. The router hands on to it what its routes can't load.
 *
 *     const { drawQrCode } = await script(import('@core/images/qr-code'));
 */
export async function script<T>(arrival: Promise<T>): Promise<T> {
  try {
    return await arrival;
  } catch (error) {
    if (!isMissingScript(error) || !(await isGone(error as Error))) throw error;
    scriptGone$.next();
    throw new ScriptGone();
  }
}
