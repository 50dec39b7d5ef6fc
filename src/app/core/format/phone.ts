import { environment } from '../environment/environment';

/**
 * The digits of a pasted phone number as it is typed here. Chats and address books write it with the dialling prefix:
 * cut off where the field ends, it would be another customer's. Empty when it is longer for another reason.
 */
export function nationalNumber(text: string, length = Number(environment.phoneNumberLength)): string {
  const digits = text.replace(/\D/g, '');
  if (digits.length <= length) return digits;
  const number = digits.slice(-length);
  return digits.endsWith(environment.indicative.replace('+', '') + number) ? number : '';
}

/** A number or an id as it is compared with others: however it is spaced, and with or without the dialling prefix. */
export function searchable(text: unknown): string {
  const plain = String(text ?? '')
    .toLowerCase()
    .replace(/[\s\p{Dash}]/gu, '');
  const { indicative } = environment;
  if (plain.startsWith(indicative)) return plain.slice(indicative.length);
  return /^\d+$/.test(plain) ? nationalNumber(plain) || plain : plain;
}
