import type Inputmask from 'inputmask';

export type MaskOptions = Inputmask.Options;

/**
 * The input-mask library, in whose notation the configuration documents write their masks. It loads with the first
 * screen that needs it. `format(text, { mask })` formats a text, `(options).mask(element)` dresses an input.
 */
export async function loadMasks(): Promise<Inputmask.Static> {
  return (await import('inputmask')).default;
}

/** A text in a configured mask, without filler for missing characters; as it is when no mask is configured. */
export async function formatWithMask(text: string, mask: string | undefined): Promise<string> {
  if (!mask) return text;
  return (await loadMasks()).format(text, { mask, placeholder: '', jitMasking: true });
}
