import { script } from '../scripts';

/** Rejects where the browser keeps its clipboard to itself. */
export async function copyText(text: string): Promise<void> {
  const { Clipboard } = await script(import('@capacitor/clipboard'));
  await Clipboard.write({ string: text });
}
