export interface MoneyFormat {
  /** As configured: a number or its text. */
  decimals?: string | number;
  decimalSeparator?: string;
  thousandSeparator?: string;
}

/** An amount as text, without its currency; written plainly when the number of decimals isn't configured. */
export function formatMoney(amount: number | string, format: MoneyFormat): string {
  const value = Number(amount);
  const decimals = Number(format.decimals);
  if (Number.isNaN(value) || Number.isNaN(decimals)) return String(amount);
  const [whole, fraction] = value.toFixed(Math.max(0, Math.trunc(decimals))).split('.');
  // A function, so that a "$" in the separator stays a "$".
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, () => format.thousandSeparator || ',');
  return fraction ? grouped + (format.decimalSeparator || '.') + fraction : grouped;
}

export const decimalsOf = (amount: number): number => String(amount).split('.')[1]?.length ?? 0;

/** Summed in whole units of the smallest decimal: 0.1 and 0.2 make 0.3. */
export function sumAmounts(amounts: readonly (number | string | undefined)[]): number {
  const values = amounts.map((amount) => Number(amount ?? 0));
  const unit = 10 ** Math.max(0, ...values.map(decimalsOf));
  return values.reduce((sum, value) => sum + Math.round(value * unit), 0) / unit;
}
