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
