import { WrappedValue } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { formatMoney, readAmount } from '@core/format/money';

/** An amount behind its currency, as the backend writes both; nothing without an amount. */
export const priceText = (currency: string | undefined, amount: string | undefined): string =>
  amount ? (currency ?? '') + amount : '';

/** For reports: the currency stands directly before the amount, as it came. */
export const inCurrency =
  (currency = '') =>
  (amount: unknown): string =>
    currency + String(amount ?? '');

/** The same for display. The backend writes some amounts plainly, and money has two decimals everywhere. */
export const priceIn =
  ({ display_currency, decimals_separator, thousand_separator }: MappedModule['formatting']) =>
  (amount: unknown): string => {
    // In a number the point is the decimal point, however many digits follow.
    const text = typeof amount === 'number' ? amount.toFixed(2) : String(amount ?? '');
    const plain = readAmount(text);
    const figure =
      plain &&
      formatMoney(plain, {
        decimals: 2,
        decimalSeparator: decimals_separator?.value,
        thousandSeparator: thousand_separator?.value,
      });
    return (display_currency?.value ?? '') + (figure || text);
  };

export const amountOf = (value: WrappedValue<unknown> | undefined): number => Number(value?.value);
