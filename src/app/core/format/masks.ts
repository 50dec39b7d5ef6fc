import Inputmask from 'inputmask';

import { environment } from '../environment/environment';
import { maskAmount } from './amount-input';
import { formatMoney, groupThousands, readAmount } from './money';
import { nationalNumber } from './phone';

export interface MaskOptions {
  /** A pattern such as "9999-9999", or the name of an alias such as "datetime" or "numeric". */
  mask: string;
  placeholder?: string;
  /** For "datetime": what is typed and shown, and what the field's value is. Such as "dd/mm/yyyy". */
  inputFormat?: string;
  outputFormat?: string;
  /** For the numeric aliases, which are figures: digits in groups of three. */
  groupSeparator?: string;
  /** Off: the field's value keeps the mask's own characters. */
  autoUnmask?: boolean;
  /** On: the mask's own characters come only as typing reaches them. */
  jitMasking?: boolean;
  /** Makes a pasted text fit; an empty result leaves the field as it is. */
  onBeforePaste?: (text: string) => string;
}

/**
 * A text laid into a mask. Places without a character stay out, unless a placeholder is given. A text that would lose
 * a character, such as a passport's number in the pattern of identity cards, stays as it is.
 */
export function formatMask(
  text: string | number | null | undefined,
  options: string | MaskOptions | undefined,
): string {
  const value = String(text ?? '');
  const mask = typeof options === 'string' ? { mask: options } : options;
  if (!value || !mask?.mask) return value;
  if (mask.groupSeparator) return formatFigure(value, mask.groupSeparator);
  const shown = layInto(mask, value);
  return mask.mask === 'datetime' || signsOf(shown).includes(signsOf(value)) ? shown : value;
}

/** Without decimals digit by digit: it may be a document's number, with zeros in front. */
function formatFigure(text: string, thousandSeparator: string): string {
  const [whole, fraction] = readAmount(text)?.split('.') ?? [];
  if (!whole) return text;
  if (!Number(fraction ?? 0)) return groupThousands(whole, thousandSeparator);
  return formatMoney(`${whole}.${fraction}`, { decimals: 2, thousandSeparator });
}

const layInto = (mask: MaskOptions, value: string): string => Inputmask.format(value, libraryOptions(mask));

/** As `formatMask`, for numbers that not everybody may read: in place of a digit under a "*" stands the "*" itself. */
export function formatHiding(text: string | number | null | undefined, mask: string | undefined): string {
  const value = String(text ?? '');
  if (!value || !mask) return value;
  const hide = (sign: string) => /[\p{L}\p{N}*]/u.test(sign) && { c: /\d/.test(sign) ? '*' : sign };
  const options = { ...libraryOptions({ mask }), definitions: { '*': { validator: hide } } };
  return Inputmask.format(value, options as unknown as Inputmask.Options);
}

export function unmask(text: string, options: MaskOptions): string {
  return Inputmask.unmask(text, libraryOptions(options));
}

/**
 * A value from outside as the masked field would give it. Undefined when the mask would cut or change it. A date is
 * read as it's typed first, or first as the field gives it when it has come from there.
 */
export function fitMask(value: unknown, options: MaskOptions, isOwn = false): string | undefined {
  const { mask, groupSeparator, inputFormat, outputFormat } = options;
  let text = String(value);
  if (mask === 'datetime' && inputFormat) {
    const target = outputFormat || inputFormat;
    const formats = isOwn ? [target, inputFormat] : [inputFormat, target];
    return [...formats, 'yyyy-mm-dd'].map((from) => reorderDate(text, from, target)).find((date) => !!date);
  }
  if (groupSeparator) {
    const [whole, fraction] = readAmount(text)?.split('.') ?? [];
    return Number(fraction ?? 0) ? undefined : whole;
  }
  // The comma of "9{1,8}" counts places.
  if (!/[.,]/.test(mask.replace(/\{[^}]*\}/g, ''))) {
    // Without its point an amount would be a hundred times as much.
    const [, whole, decimals] = /^(\d[\d.,]*)[.,](\d{1,2})$/.exec(text) ?? [];
    if (Number(decimals)) return undefined;
    text = whole ?? text;
  }
  const bare = unmask(text, options);
  const shown = layInto(options, text);
  const isWhole = [bare, shown].some((one) => signsOf(one) === signsOf(text));
  if (!isWhole) return undefined;
  return options.autoUnmask === false ? shown : bare;
}

const signsOf = (text: string): string => text.replace(/[^\p{L}\p{N}]/gu, '').toLowerCase();

/** Shapes what is typed into an input; its `value` then reads without the mask's characters. */
export function maskInput(input: HTMLInputElement, options: MaskOptions): void {
  if (options.groupSeparator) return maskAmount(input, { thousandSeparator: options.groupSeparator });
  input.addEventListener(
    'paste',
    ({ clipboardData }) => {
      const text = clipboardData?.getData('text/plain').trim() ?? '';
      // Wherever the cursor stands: nobody adds a whole number or date to another.
      if (isWhole(text, options)) input.select();
    },
    { capture: true },
  );
  apply(libraryOptions(options), input);
  if (isPhone(options.mask)) input.addEventListener('input', () => shortenFilled(input), { capture: true });
}

function isWhole(text: string, { mask, inputFormat }: MaskOptions): boolean {
  if (isPhone(mask)) return nationalNumber(text).length === phoneLength();
  const places = inputFormat?.replace(/\W/g, '').length;
  return mask === 'datetime' && /^[\d\W]+$/.test(text) && text.replace(/\W/g, '').length === places;
}

interface Masked {
  inputmask?: {
    _valueGet(plain: boolean): string;
    _valueSet(value: string, plain: boolean): void;
    setValue(value: string): void;
  };
}

function apply(options: Inputmask.Options, input: HTMLInputElement): void {
  input.addEventListener('input', (event) => takeWhole(input, event as InputEvent), { capture: true });
  Inputmask(options).mask(input);
}

/**
 * A keyboard's suggestion or the phone's own filling in replaces the whole text at once. The library would compare it
 * with the former one sign by sign, and mix the two: it has to find its field empty.
 */
function takeWhole(input: HTMLInputElement, { data, inputType, isComposing, isTrusted }: InputEvent): void {
  const { inputmask } = input as Masked;
  const text = shownText(input);
  // The library tells of each key by an event of its own, which replaces nothing.
  const isReplaced = inputType ? data === text && text.length > 1 : isTrusted && !!text;
  if (!inputmask || !isReplaced || isComposing) return;
  inputmask.setValue('');
  inputmask._valueSet(text, true);
}

/** The phone's own filling in writes the number with its prefix, and is no paste. */
function shortenFilled(input: HTMLInputElement): void {
  const text = shownText(input);
  const number = nationalNumber(text);
  const { inputmask } = input as Masked;
  if (number && number.length < text.replace(/\D/g, '').length) inputmask?._valueSet(number, true);
}

/** What the input shows, with the mask's characters. */
export function shownText(input: HTMLInputElement): string {
  return (input as Masked).inputmask?._valueGet(true) ?? input.value;
}

const quiet = {
  placeholder: '',
  autoUnmask: true,
  showMaskOnFocus: false,
  showMaskOnHover: false,
  // The key would bring back the former text on the screen alone: the app would go on with the typed one.
  undoOnEscape: false,
};

function libraryOptions({ mask, placeholder = '', ...options }: MaskOptions): Inputmask.Options {
  const library: Inputmask.Options = { ...quiet, placeholder };
  // The library takes a pattern here too, when no alias has that name.
  library.alias = mask;
  if (isPhone(mask)) library.onBeforePaste = (text: string) => nationalNumber(text);
  for (const [name, value] of Object.entries(options)) if (value) Object.assign(library, { [name]: value });
  if (options.autoUnmask === false) library.autoUnmask = false;
  if (mask === 'datetime') Object.assign(library, dateOptions(options));
  return library;
}

/** As many digits as a phone number has, and nothing else to type. */
function isPhone(mask: string): boolean {
  return /^[\d\s()-]+$/.test(mask) && mask.replace(/[^9]/g, '').length === phoneLength();
}

const phoneLength = () => Number(environment.phoneNumberLength);

/**
 * A date is a value only when it is complete: the library would fill the rest with zeros. And a value written
 * in the output format is one that the field gave before: it's turned round before it is shown.
 */
function dateOptions({ inputFormat, outputFormat }: Pick<MaskOptions, 'inputFormat' | 'outputFormat'>): object {
  if (!inputFormat) return {};
  const target = outputFormat || inputFormat;
  return {
    clearIncomplete: true,
    onUnMask: (shown: string) => reorderDate(shown, inputFormat, target) ?? '',
    onBeforeMask: (value: string) => reorderDate(value, target, inputFormat) ?? value,
    onBeforePaste: (text: string) =>
      reorderDate(text, inputFormat, inputFormat) ?? reorderDate(text, target, inputFormat) ?? text,
  };
}

const token = /d+|m+|y+|H+|M+|s+/g;

/** Without a time of day "MM" are months too. */
const withMonths = (format: string): string => (/h/i.test(format) ? format : format.replace(/M/g, 'm'));

/** Undefined when the text isn't wholly in the first format. */
function reorderDate(text: string, first: string, second: string): string | undefined {
  const [from, to] = [first, second].map(withMonths);
  const names: string[] = from.match(token) ?? [];
  const escaped = from.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
  const parts = new RegExp(`^${escaped.replace(token, (name) => `(\\d{${name.length}})`)}$`).exec(String(text));
  if (!parts) return undefined;
  return to.replace(token, (name) => {
    const place = names.findIndex(([letter]) => letter === name[0]);
    // A month begins with its first day.
    if (place < 0) return name.startsWith('d') ? '01' : '00';
    const digits = parts[place + 1];
    // Cards and documents name their year by two digits.
    if (name.length === 4 && digits.length === 2) return (Number(digits) > 68 ? '19' : '20') + digits;
    return digits.slice(-name.length);
  });
}
