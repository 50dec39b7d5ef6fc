export type ChartKind = 'bars' | 'line';

export interface ChartPoint {
  label: string;
  value: number;
  /** The value as the retailer reads it. */
  text: string;
  /** Of a bar that stands out. */
  colour?: string;
}

/** The place of the greatest value, the first of equal ones; -1 without any, or when one is no number. */
export function placeOfGreatest(values: readonly number[]): number {
  return values.indexOf(Math.max(...values));
}
