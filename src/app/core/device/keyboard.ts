import { environment } from '../environment/environment';

/** Gives the screen back to what lies under the soft keyboard. A browser's keyboard is the browser's. */
export async function hideKeyboard(): Promise<void> {
  if (!environment.native) return;
  const { Keyboard } = await import('@capacitor/keyboard');
  // Nothing to hide is no failure.
  await Keyboard.hide().catch(() => undefined);
}
