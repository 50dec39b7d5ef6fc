/*
 * Plays a browser's part against inputs masked for money, by changing their text and sending the
 * events that go with it. `type` turns a string of keys into single edits and `paste` sends its
 * own event first; both end in `edit`, which makes the change. The tests then compare two things:
 * the plain number that `value` gives, and the text that is shown. The mask keeps state between
 * events, so the order of events and the place of the cursor matter throughout.
 */
import { AmountMask, maskAmount } from './amount-input';
import { maskInput } from './masks';

/**
 * The mask puts a `value` of its own on the input, so the displayed text can be reached only
 * through the prototype's property.
 */
const text = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!;
const shownIn = (input: HTMLInputElement) => text.get!.call(input) as string;

/** What a browser does with the text before it tells of it. */
function edit(input: HTMLInputElement, inputType: string, data: string, from: number, to: number): void {
  // The mask learns here which kind of deletion is coming, and needs that when only a separator or
  // a part of the currency was removed.
  input.dispatchEvent(new InputEvent('beforeinput', { inputType, data }));
  const shown = shownIn(input);
  text.set!.call(input, shown.slice(0, from) + data + shown.slice(to));
  // Comes before the `input` event, because the mask takes what stands behind the cursor for the
  // unchanged rest of the text.
  input.setSelectionRange(from + data.length, from + data.length);
  const isComposing = inputType === 'insertCompositionText';
  input.dispatchEvent(new InputEvent('input', { bubbles: true, inputType, data, isComposing }));
}

/** "<" and ">" delete before and behind the cursor, "^" is the Home key, "$" the End key, "#" selects all. */
function type(input: HTMLInputElement, keys: string): void {
  for (const key of keys) {
    // Read anew for each key, since the mask may regroup the text and move the cursor after every
    // edit.
    const [from, to] = [input.selectionStart ?? 0, input.selectionEnd ?? 0];
    const { length } = shownIn(input);
    if (key === '^') input.setSelectionRange(0, 0);
    else if (key === '$') input.setSelectionRange(length, length);
    else if (key === '#') input.setSelectionRange(0, length);
    else if (key === '<') edit(input, 'deleteContentBackward', '', from === to ? Math.max(0, from - 1) : from, to);
    else if (key === '>') edit(input, 'deleteContentForward', '', from, from === to ? Math.min(length, to + 1) : to);
    else edit(input, 'insertText', key, from, to);
  }
}

function paste(input: HTMLInputElement, data: string): void {
  const clipboardData = { getData: () => data };
  const event = Object.assign(new Event('paste', { bubbles: true, cancelable: true }), { clipboardData });
  // False when the mask has refused the paste; then no text goes in, as in a browser.
  if (input.dispatchEvent(event)) {
    // Read after the event: the mask selects the whole text while handling it, so the paste
    // replaces the former amount.
    edit(input, 'insertFromPaste', data, input.selectionStart ?? 0, input.selectionEnd ?? 0);
  }
}

function masked(mask: AmountMask): HTMLInputElement {
  const input = document.createElement('input');
  maskAmount(input, mask);
  return input;
}

const cents: AmountMask = { prefix: 'C$', decimals: '2', decimalSeparator: '.', thousandSeparator: ',' };
/**
 * Up to two digits behind a "," count as decimals and are cut here, so 15,50 gives 15. A third
 * digit makes them thousands, so 1,500 gives 1500.
 */
const whole: AmountMask = { ...cents, decimals: 0 };
const comma: AmountMask = { ...cents, decimalSeparator: ',', thousandSeparator: '.' };

/** Each with what is shown once the field is left. */
it.each<[string, AmountMask, string, string, string]>([
  ['whole amounts only', whole, '20.00', '20', 'C$20'],
  ['whole amounts only', whole, '15.50', '15', 'C$15'],
  ['whole amounts only', whole, '15,50', '15', 'C$15'],
  ['whole amounts only', whole, '1,500', '1500', 'C$1,500'],
  ['a point that slips into a whole amount', whole, '1500^>1.', '1500', 'C$1,500'],
  ['cents', cents, '1500.505', '1500.50', 'C$1,500.50'],
  ['cents', cents, '.5', '0.5', 'C$0.5'],
  ['no cents', cents, '200.00', '200', 'C$200'],
  ['a keyboard without a point', cents, '15,50', '15.50', 'C$15.50'],
  ['both signs', cents, '1,500,000.75', '1500000.75', 'C$1,500,000.75'],
  ['the other way round', comma, '1.500,75', '1500.75', 'C$1.500,75'],
  ['the other way round', comma, '15.5', '15.5', 'C$15,5'],
  ['a second point', cents, '15.5.0', '15.50', 'C$15.50'],
  ['thousands alone configured', { decimals: 2, thousandSeparator: '.' }, '1500,5', '1500.5', '1.500,5'],
  ['decimals alone configured', { decimals: 2, decimalSeparator: ',' }, '1500,5', '1500.5', '1.500,5'],
  ['one sign for both', { decimals: 2, decimalSeparator: '.', thousandSeparator: '.' }, '1500.5', '1500.5', '1,500.5'],
  ['a point in the currency', { ...cents, prefix: 'Bs.' }, '333.33', '333.33', 'Bs.333.33'],
  ['a currency that is deleted', { ...cents, prefix: 'Bs.' }, '15<<<<7', '7', 'Bs.7'],
  ['a "$"', { ...cents, prefix: '$' }, '1500.7', '1500.7', '$1,500.7'],
  ['all deleted', cents, '200.50#<300', '300', 'C$300'],
  ['all deleted', cents, '200.50#<', '', ''],
  ['all replaced', cents, '200.50#7', '7', 'C$7'],
  ['the End key', cents, '250^$0', '2500', 'C$2,500'],
  ['the first digit', cents, '1005^>2', '2005', 'C$2,005'],
  ['deleting over a separator', cents, '1500^>>', '0', 'C$0'],
  ['deleting at the end', cents, '200.50<<<<5', '205', 'C$205'],
  ['letters', cents, '1e5x', '15', 'C$15'],
])('takes what is typed: %s, %o, %s', (_, mask, keys, value, left) => {
  const input = masked(mask);
  // For "1005^>2" the forward deletion at the start hits the "C" of C$1,005. The mask puts the
  // currency back and takes the 1 instead, which leaves 005 with the cursor before it, so the 2
  // makes 2005.
  type(input, keys);
  expect(input.value).toBe(value);
  // Leaving the field writes the text anew from the plain value: with `cents`, a typed 15,50 is
  // shown as C$15,50 until then and as C$15.50 afterwards.
  input.dispatchEvent(new Event('blur'));
  expect([input.value, shownIn(input)]).toEqual([value, left]);
});

it.each<[AmountMask, string, string]>([
  [cents, 'C$ 1,500.00', '1500'],
  [cents, '1.500,50', '1500.50'],
  [cents, '1.500', '1500'],
  [cents, '1 500', '1500'],
  [cents, 'Bs.15', '15'],
  [{ ...cents, prefix: 'Bs.' }, 'Bs. 15.50', '15.50'],
  [cents, 'Recarga de 50', '50'],
  [cents, '+505 8845-1209', '7'],
  [cents, 'hola', '7'],
  [whole, '20.00', '20'],
  [{ decimals: 2 }, '7,00', '7'],
])('puts a pasted amount in place of the former one: %o, %s', (mask, pasted, value) => {
  const input = masked(mask);
  // Tells a refused paste from an accepted one: text without a number, or with a phone number and
  // its prefix, leaves the 7.
  type(input, '7');
  paste(input, pasted);
  expect(input.value).toBe(value);
});

it('leaves the text to a keyboard that is still composing it, and knows the amount', () => {
  const input = masked(cents);
  type(input, '120');
  // Such keyboards write the whole word anew with each key, without the currency.
  for (const word of ['1200', '1200.', '1200.5']) {
    // Replaces everything behind the two signs of "C$", as the whole word is written again each
    // time.
    edit(input, 'insertCompositionText', word, 2, shownIn(input).length);
    // The text stays ungrouped during composition, yet `value` is already right. Both sides are
    // compared as numbers because "1200." has the value "1200".
    expect([shownIn(input), Number(input.value)]).toEqual([`C$${word}`, Number(word)]);
  }
  // Only now is the text regrouped, from C$1200.5 to C$1,200.5.
  input.dispatchEvent(new CompositionEvent('compositionend'));
  expect([shownIn(input), input.value]).toEqual(['C$1,200.5', '1200.5']);
});

it('takes a suggestion that replaces the whole text', () => {
  const input = masked(cents);
  type(input, '120');
  // 0 to 5 spans all of "C$120", so the currency is overwritten too and the mask has to put it
  // back.
  edit(input, 'insertText', '130', 0, 5);
  expect([shownIn(input), input.value]).toEqual(['C$130', '130']);
});

it.each([
  ['1234.5', 'C$ 1.234,5', '1234.5'],
  ['15,50', 'C$ 15,50', '15.50'],
  ['Bs.15.50', 'C$ 15,50', '15.50'],
  ['', '', ''],
])('shows an amount that is written into it: %s', (written, shown, value) => {
  const input = masked({ ...comma, prefix: 'C$ ' });
  type(input, '7');
  // Goes through the mask's setter. 1234.5 is a valid number, so its point marks decimals although
  // this mask shows a ","; 15,50 is not, so it is read like pasted text.
  input.value = written;
  expect([shownIn(input), input.value]).toEqual([shown, value]);
});

it('groups a figure of a form that was filled in before, and counts no decimals in it', () => {
  const input = document.createElement('input');
  // Set before the mask exists, so the mask has to pick up and group what it finds.
  input.value = '1234567';
  maskInput(input, { mask: 'numeric', groupSeparator: '.' });
  expect([shownIn(input), input.value]).toEqual(['1.234.567', '1234567']);
  // "#" selects all, so the first digit replaces the old figure. What follows the separator is
  // dropped, not joined on: 1500, not 150050.
  type(input, '#1500,50');
  expect(input.value).toBe('1500');
  type(input, '#20.00');
  expect(input.value).toBe('20');
});
