/*
 * Pins down how configured formats turn raw amounts, dates, ids and phone numbers into shown text,
 * and how a masked input gives them back. Some tests call the plain functions; the others put
 * maskInput on a real input element and then fill it, paste into it or press keys. There `value`
 * reads as the app gets it, while shownText gives what stands on the screen.
 */
import { datePattern, formatDate } from './dates';
import { formatHiding, formatMask, maskInput, shownText, unmask } from './masks';
import { formatMoney } from './money';
import { fillBold } from './template';

describe('formats of the configuration', () => {
  // A missing separator follows from the other one: with only "." for thousands, the decimals get
  // ",". Without configured decimals Number(undefined) is NaN, so 1500 comes back ungrouped.
  it.each([
    [1500, { decimals: 2, thousandSeparator: ',', decimalSeparator: '.' }, '1,500.00'],
    [1500, { decimals: '0', thousandSeparator: ',' }, '1,500'],
    [1234567.5, { decimals: '2', thousandSeparator: '.', decimalSeparator: ',' }, '1.234.567,50'],
    [1500, { decimals: 2 }, '1,500.00'],
    [1500.5, { decimals: 2, thousandSeparator: '.' }, '1.500,50'],
    [1500.5, { decimals: 2, decimalSeparator: ',' }, '1.500,50'],
    [1500, {}, '1500'],
    ['abc', { decimals: 2 }, 'abc'],
  ])('writes the amount %s', (amount, format, text) => expect(formatMoney(amount, format)).toBe(text));

  it('reads a lower-case date pattern as one of dates', () => {
    expect(datePattern('yyyy-mm-dd')).toBe('YYYY-MM-DD');
    // The capitals tell that this pattern is already in the library's tokens: upper-casing it as
    // well would make months of the minutes.
    expect(datePattern('DD/MM/YYYY hh:mm')).toBe('DD/MM/YYYY hh:mm');
    expect(formatDate('2024-05-03', 'DD MMMM')).toBe('03 mayo');
  });

  // Figures without decimals are grouped digit by digit, so "0011503" keeps the zeros that a
  // number would lose. "C01234567" doesn't fit the pattern of ids without losing signs, and so
  // comes back untouched.
  it.each([
    ['88881234', '9999-9999', '8888-1234'],
    [88881234, '9999-9999', '8888-1234'],
    [undefined, '9999-9999', ''],
    ['1234567', { mask: 'numeric', groupSeparator: '.' }, '1.234.567'],
    ['1500.50', { mask: 'numeric', groupSeparator: '.' }, '1.500,50'],
    ['1500.00', { mask: 'numeric', groupSeparator: '.' }, '1.500'],
    ['0011503', { mask: 'numeric', groupSeparator: '.' }, '0.011.503'],
    ['0011503900012k', '999-999999-9999A', '001-150390-0012K'],
    ['C01234567', '999-999999-9999A', 'C01234567'],
    ['sin cambio', undefined, 'sin cambio'],
  ])('lays %s into %o', (text, mask, shown) => expect(formatMask(text, mask)).toBe(shown));

  const date = { mask: 'datetime', inputFormat: 'dd/mm/yyyy', outputFormat: 'yyyy-mm-dd' };

  it('gives a date in the backend format, and nothing for half a date', () => {
    expect(unmask('15/03/1990', date)).toBe('1990-03-15');
    // An unfinished date doesn't match the whole input format, which gives an empty value and not
    // a date filled up with zeros.
    expect(unmask('15/03', date)).toBe('');
  });

  it('shows a date that is written in either format', () => {
    const input = document.createElement('input');
    maskInput(input, date);
    // Only a text wholly in the output format is turned round before it is shown; the one written
    // day first passes as it is.
    for (const written of ['15/03/1990', '1990-03-15']) {
      input.value = written;
      expect([shownText(input), input.value]).toEqual(['15/03/1990', '1990-03-15']);
    }
  });

  it.each([
    ['88881234', '****-9999', '****-1234'],
    ['88881234', '9999-****', '8888-****'],
    ['C1234567', '********', 'C*******'],
    [undefined, '****-9999', ''],
    ['88881234', undefined, '88881234'],
  ])('hides the digits of %s under %s', (text, mask, shown) => expect(formatHiding(text, mask)).toBe(shown));

  // The nine digits of the last row are one too many, and what stands before the last eight isn't
  // the dialling prefix. Cutting them down would give somebody else's number, so nothing is taken.
  it.each([
    ['+505 8845-1209', '88451209'],
    ['8845 1209', '88451209'],
    ['1 8845 1209', ''],
  ])('takes the pasted phone number %s as %s', (text, taken) => {
    const input = document.createElement('input');
    document.body.append(input);
    maskInput(input, { mask: '9999-9999' });
    input.focus();
    const paste = Object.assign(new Event('paste', { bubbles: true, cancelable: true }), {
      clipboardData: { getData: () => text },
    });
    input.dispatchEvent(paste);
    expect(input.value).toBe(taken);
    input.remove();
  });

  it('takes a phone number that the phone itself has filled in', () => {
    const input = document.createElement('input');
    maskInput(input, { mask: '9999-9999' });
    // The prototype's own setter writes the text past the accessor that the library puts on this
    // input, as a browser's filling in does. Assigning `input.value` would lay it into the mask
    // first.
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(input, '+505 8845-1209');
    input.dispatchEvent(new InputEvent('input', { bubbles: true }));
    expect(input.value).toBe('88451209');
  });

  // The fourth column is needed only where the value differs from the typed text, as with dates.
  // Compared sign by sign, the former and the new text could end up mixed.
  it.each([
    ['999-999999-9999A', '0012208950007T', '0012208950007T'],
    ['999-999999-9999A', '0011503900012K', '0012208950007T'],
    ['9999-9999', '88451209', '89451209'],
    [date, '25/09/1985', '26/09/1985', '1985-09-26'],
  ])('takes a text that replaces the whole one as it is: %s, %s by %s', (mask, former, text, value = text) => {
    const input = document.createElement('input');
    document.body.append(input);
    maskInput(input, typeof mask === 'string' ? { mask } : mask);
    input.value = former;
    input.focus();
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(input, text);
    input.setSelectionRange(text.length, text.length);
    // Data equal to the whole shown text, and longer than one sign, is what marks a replacement; a
    // single key would carry one sign.
    input.dispatchEvent(new InputEvent('input', { bubbles: true, inputType: 'insertText', data: text }));
    expect(input.value).toBe(value);
    input.remove();
  });

  it.each([
    [{ mask: '9999-9999' }, '88451209', '89451209', '89451209'],
    [date, '25/09/1985', '26/09/1985', '1985-09-26'],
  ])('puts a pasted number or date in place of the former one: %o', (mask, former, text, value) => {
    const input = document.createElement('input');
    document.body.append(input);
    maskInput(input, mask);
    input.value = former;
    input.focus();
    // The cursor stands behind the former text, where a full mask has no place left: the paste has
    // to select everything first.
    input.setSelectionRange(10, 10);
    const clipboardData = { getData: () => text };
    input.dispatchEvent(Object.assign(new Event('paste', { bubbles: true, cancelable: true }), { clipboardData }));
    expect(input.value).toBe(value);
    input.remove();
  });

  it('keeps on Escape what the app already goes by', () => {
    const input = document.createElement('input');
    document.body.append(input);
    maskInput(input, { mask: '9999-9999' });
    const press = (key: string) => input.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
    input.value = '1111';
    input.focus();
    input.setSelectionRange(4, 4);
    press('2');
    const typed = input.value;
    // Makes sure that the key was taken at all; otherwise the check after Escape would hold
    // without proving anything.
    expect(typed).not.toBe('1111');
    press('Escape');
    expect(input.value).toBe(typed);
    input.remove();
  });
});

// The "$&" must stay as typed, though a replacement string would read it as the matched text.
// Markup of the template stays, only the first place is filled, and a missing name leaves no empty
// strong element.
it.each([
  ['Elige el acceso de {{name}}.', 'Ana $& <i>', 'Elige el acceso de <strong>Ana $&amp; &lt;i&gt;</strong>.'],
  ['{{name}} <em>y</em> {{name}}', 'Ana', '<strong>Ana</strong> <em>y</em> {{name}}'],
  ['Al {{name}}', undefined, 'Al '],
])('fills a place of a rich text: %s with %s', (text, name, expected) => {
  expect(fillBold(text, '{{name}}', name)).toBe(expected);
});
