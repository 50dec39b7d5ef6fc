/**
 * Values reach a form when their field is left. This hands over the one being typed while the field keeps the focus:
 * without it the screen's keyboard would close, and the page would move away under the finger.
 */
export function takeTypedText(host: HTMLElement): void {
  const field = host.querySelector('input:focus, textarea:focus')?.closest('ion-input, ion-textarea');
  field?.dispatchEvent(new CustomEvent('ionBlur'));
}

/** The type and keyboard of a text field: as configured, else what its type or its mask asks for. */
export function keyboardOf(type: string, inputmode: string, mask = ''): { type: 'text'; inputmode?: 'text' } {
  const onlyDigits = mask.includes('9') && !/[a-z*]/i.test(mask);
  const fitting = type === 'number' || onlyDigits ? 'numeric' : ['tel', 'email'].find((one) => one === type);
  return {
    // As a number field the browser would drop leading zeros.
    type: (type === 'number' ? 'text' : type || 'text') as 'text',
    inputmode: (inputmode || fitting) as 'text' | undefined,
  };
}
