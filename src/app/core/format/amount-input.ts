import { MoneyFormat, groupThousands, readAmount, separatorsOf } from './money';

export interface AmountMask extends MoneyFormat {
  /** The currency, shown before the amount. */
  prefix?: string;
  /** Off: a whole amount keeps the decimals that were typed. */
  decimalsOptional?: boolean;
}

/** The whole part, then the sign before the decimals. A "," before three digits or more separates thousands. */
const parts = /^(\d*(?:,\d{3,})*)([.,]?)(\d*)/;

/** A phone number with its prefix, or a date, is none: a part of it would pass for an amount. */
const holdsOneNumber = (text: string) => /^\D*\d[\d.,'’]*(?:\s\d{3}(?!\d))*\D*$/.test(text);

const isDigit = (sign: string | undefined) => /^\d$/.test(sign ?? '');
const digitsIn = (text: string) => text.replace(/\D/g, '').length;

/**
 * An input for money. Its `value` is a plain number text with "." for the decimals, whatever is shown.
 *
 * It follows what has become of its text rather than keys, of which phone keyboards tell nothing. What is typed is kept
 * with "." before the decimals, or with "," where the other sign was typed: "1,50" is one and a half, as on keyboards
 * that have no point, until a third digit makes it thousands.
 */
export function maskAmount(input: HTMLInputElement, amount: AmountMask): void {
  const { point, group } = separatorsOf(amount);
  const decimals = Math.max(0, Math.trunc(Number(amount.decimals) || 0));
  const { prefix = '', decimalsOptional = true } = amount;
  const text = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value') as Required<
    TypedPropertyDescriptor<string>
  >;
  let typed = '';
  let shown = '';
  /** For each sign shown what it stands for in `typed`: nothing for the currency and between thousands. */
  let meanings: string[] = [];
  let isComposing = false;
  /** The kind of deletion that is under way. */
  let deletes = '';

  const settle = (signs: string): string => {
    const [, whole, sign, fraction] = parts.exec(signs) ?? [];
    return whole.replace(/,/g, '') + sign + fraction.slice(0, sign === ',' ? 2 : decimals);
  };

  const valueOf = (signs: string): string => {
    if (!digitsIn(signs)) return '';
    const [whole, typedFraction = ''] = signs.split(/[.,]/);
    const fraction = typedFraction.slice(0, decimals);
    const plain = whole.replace(/^0+(?=\d)/, '') || '0';
    return Number(fraction) || (fraction && !decimalsOptional) ? `${plain}.${fraction}` : plain;
  };

  const show = (signs: string): void => {
    typed = signs;
    const [whole, fraction = ''] = signs.split(/[.,]/);
    const grouped = groupThousands(whole, group);
    const sign = signs.charAt(whole.length);
    const shownSign = sign === ',' ? (point === ',' ? '.' : ',') : sign && point;
    shown = signs && prefix + grouped + shownSign + fraction;
    meanings = signs
      ? [...Array<string>(prefix.length).fill(''), ...[...grouped].map((one) => (isDigit(one) ? one : ''))]
      : [];
    meanings.push(...sign, ...fraction);
    if (text.get.call(input) !== shown) text.set.call(input, shown);
  };

  /** A text that came at once may have a currency, other words and separators of its own. */
  const understand = (inserted: string, isWhole: boolean): string => {
    if (inserted.length > 1 && !holdsOneNumber(inserted)) return '';
    const bare = inserted
      .replace(prefix.trim(), '')
      .replace(/[^\d\s.,]+[.,]/g, ' ')
      .replace(/(\d)[\s'’](?=\d{3}(?!\d))/g, '$1');
    const [number = ''] = /[.,]*\d[\d.,]*|[.,]/.exec(inserted.length > 1 ? bare : inserted) ?? [];
    const foreign = isWhole && inserted.length > 1 && readAmount(number);
    return foreign || number.replace(/[.,]/g, (sign) => (sign === point ? '.' : ','));
  };

  /** What the input's text now means, and how much of it stands behind the cursor. */
  const read = (): { signs: string; behind: number } => {
    const now = text.get.call(input);
    if (now === shown) return { signs: typed, behind: 0 };
    const cursor = input.selectionStart ?? now.length;
    const rest = shown.endsWith(now.slice(cursor)) ? now.length - cursor : 0;
    let same = 0;
    while (same < Math.min(now.length, shown.length) - rest && now[same] === shown[same]) same++;
    let before = meanings.slice(0, same).join('');
    const removed = meanings.slice(same, shown.length - rest).join('');
    let after = meanings.slice(shown.length - rest).join('');
    let added = understand(now.slice(same, now.length - rest), !before && !after && !isComposing);
    // Decimals that stand there already stay decimals, and nothing is cut by a sign that slipped in.
    if (/[.,]/.test(after) || after.length > decimals) added = added.replace(/[.,]/g, '');
    // A separator comes back by itself: the key was meant for the digit beside it.
    if (deletes && after && !digitsIn(removed)) {
      if (deletes === 'deleteContentForward') after = after.replace(/\d/, '');
      else before = before.slice(0, -1);
    }
    const [kept = ''] = (after && !/[.,]/.test(added) && /[.,]/.exec(removed)) || [];
    const all = before + added + kept + after;
    const signs = digitsIn(all) || added ? settle(all) : '';
    return { signs, behind: Math.max(0, after.length - digitsIn(all) + digitsIn(signs)) };
  };

  const update = (): void => {
    if (text.get.call(input) === shown) return;
    const { signs, behind } = read();
    show(signs);
    let cursor = shown.length;
    for (let left = behind; left > 0 && cursor > 0; cursor--) if (meanings[cursor - 1]) left--;
    input.setSelectionRange(cursor, cursor);
  };

  // Test drivers write amounts as a retailer would, the app plain numbers.
  const write = (plain: string): void =>
    show(settle(Number.isNaN(Number(plain)) ? understand(plain, true) : plain.replace(/[^\d.]/g, '')));

  // A form may have filled the input in before the mask comes.
  write(input.value);

  Object.defineProperty(input, 'value', {
    configurable: true,
    get: () => valueOf(read().signs),
    set: (value: unknown) => {
      const plain = String(value ?? '');
      if (plain !== input.value) write(plain);
    },
  });

  input.addEventListener(
    'paste',
    (event) => {
      if (!holdsOneNumber(event.clipboardData?.getData('text/plain') ?? '')) return event.preventDefault();
      // Wherever the cursor stands: nobody adds a whole amount to another.
      input.select();
      shown = '';
      meanings = [];
    },
    { capture: true },
  );
  input.addEventListener('beforeinput', ({ inputType }) => {
    deletes = /^deleteContent(Back|For)ward$/.exec(inputType)?.[0] ?? '';
  });
  input.addEventListener(
    'input',
    (event) => {
      // A keyboard that is still at its word would write it again behind a text that changed meanwhile.
      isComposing = (event as InputEvent).isComposing;
      if (!isComposing) update();
      deletes = '';
    },
    { capture: true },
  );
  input.addEventListener(
    'compositionend',
    () => {
      update();
      isComposing = false;
    },
    { capture: true },
  );
  input.addEventListener('blur', () => show(settle(valueOf(read().signs))), { capture: true });
}
