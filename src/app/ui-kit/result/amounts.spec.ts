/*
 * Pins down how numbers, plain text and already grouped text become a figure with two decimals
 * behind the currency.
 */
import { priceIn } from './amounts';

const setting = (value: string) => ({ key: '', value });

describe('an amount on the ticket', () => {
  it.each([
    [1000, 'C$1,000.00'],
    ['1000', 'C$1,000.00'],
    [1030.5, 'C$1,030.50'],
    [128.125, 'C$128.13'],
    ['3,500', 'C$3,500.00'],
    ['1,000.3', 'C$1,000.30'],
    ['1,000.00', 'C$1,000.00'],
    ['0.50', 'C$0.50'],
    [undefined, 'C$'],
    ['gratis', 'C$gratis'],
  ])('%s is shown as %s', (amount, shown) => {
    // An undefined amount turns into empty text, so the currency stands alone; unreadable text
    // follows it unchanged.
    expect(priceIn({ display_currency: setting('C$') })(amount)).toBe(shown);
  });

  it('follows the configured separators', () => {
    const formatting = { decimals_separator: setting(','), thousand_separator: setting('.') };
    expect(priceIn(formatting)('1.030,5')).toBe('1.030,50');
  });
});
