import { environment } from '../environment/environment';
import { KeyValue } from './configuration-document';

/** Runs of digits count by their value: 2.9.0 comes before 2.23.1. */
const versionOrder = new Intl.Collator('en', { numeric: true, sensitivity: 'base' });

export const reachesVersion = (min?: string | null) => !min || versionOrder.compare(min, environment.version) <= 0;
export const withinVersion = (max?: string | null) => !max || versionOrder.compare(max, environment.version) >= 0;

const versionBound = /^\s*v?(\d+)(?:\.(\d+))?(?:\.(\d+))?\s*$/;

/**
 * Whether this app's version lies within both bounds. An upper "2.3" still admits 2.3.9; a bound that is no version
 * admits nothing.
 */
export function liesBetween(min: string, max: string, version = environment.version): boolean {
  const own = version.split('.').map(Number);
  /** Below 0 when this version comes before the bound; parts that the bound leaves out don't count. */
  const compare = (bound: string) => {
    const parts = versionBound.exec(bound)?.slice(1) ?? [];
    const differences = parts.map((part, index) => (part === undefined ? 0 : own[index] - Number(part)));
    return parts.length ? (differences.find((difference) => difference !== 0) ?? 0) : NaN;
  };
  return compare(min) >= 0 && compare(max) <= 0;
}

/**
 * Whether this app's version lies within an item's "min_version" and "max_version", both inclusive; nothing when the
 * item has no bounds. Such bounds outweigh the item's own switch.
 */
export function admitsVersion(entries: KeyValue[] | undefined): boolean | undefined {
  const bound = (key: string) => entries?.find((entry) => entry.key === key);
  const [min, max] = [bound('min_version'), bound('max_version')];
  return min || max ? reachesVersion(min?.value) && withinVersion(max?.value) : undefined;
}
