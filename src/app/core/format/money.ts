export interface MoneyFormat {
  /** As configured: a number or its text. */
  decimals?: string | number;
  decimalSeparator?: string;
  thousandSeparator?: string;
}

/** Whatever is missing, the two signs differ: where only one is configured, the other is the one that it leaves. */
export function separatorsOf({ decimalSeparator, thousandSeparator }: MoneyFormat): { point: string; group: string } {
  const point = decimalSeparator || (thousandSeparator === '.' ? ',' : '.');
  const isFree = thousandSeparator && thousandSeparator !== point;
  return { point, group: isFree ? thousandSeparator : point === ',' ? '.' : ',' };
}

// A function, so that a "$" in the separator stays a "$".
export const groupThousands = (digits: string, group: string): string =>
  digits.replace(/\B(?=(\d{3})+$)/g, () => group);

/** An amount as text, without its currency; written plainly when the number of decimals isn't configured. */
export function formatMoney(amount: number | string, format: MoneyFormat): string {
  const value = Number(amount);
  const decimals = Number(format.decimals);
  if (Number.isNaN(value) || Number.isNaN(decimals)) return String(amount);
  const [whole, fraction] = value.toFixed(Math.max(0, Math.trunc(decimals))).split('.');
  const { point, group } = separatorsOf(format);
  return groupThousands(whole, group) + (fraction ? point + fraction : '');
}

/**
 * An amount that others wrote, whatever their separators, as a plain number text: one or two last digits are the
 * decimals, as money has no more. Undefined when it is no amount.
 */
export function readAmount(text: string): string | undefined {
  const [, whole, fraction] = /^(\d+|[1-9]\d{0,2}(?:[.,]\d{3})+)(?:[.,](\d{1,2}))?$/.exec(text) ?? [];
  return whole && whole.replace(/\D/g, '') + (fraction ? `.${fraction}` : '');
}

/** Whole amounts have no decimals, others two. */
export const formatShort = (amount: number | string, format: MoneyFormat): string =>
  formatMoney(amount, { ...format, decimals: Number.isInteger(Number(amount)) ? 0 : 2 });

export const decimalsOf = (amount: number): number => String(amount).split('.')[1]?.length ?? 0;

/** Summed in whole units of the smallest decimal: 0.1 and 0.2 make 0.3. */
export function sumAmounts(amounts: readonly (number | string | undefined)[]): number {
  const values = amounts.map((amount) => Number(amount ?? 0));
  const unit = 10 ** Math.max(0, ...values.map(decimalsOf));
  return values.reduce((sum, value) => sum + Math.round(value * unit), 0) / unit;
}
