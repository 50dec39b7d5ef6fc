import { FormObject } from '@core/config/configuration-document';

/** What the operator knows of the customer as a payer, one line of the card. */
export interface ScoringRow {
  label: string;
  value?: unknown;
  formattedValue: string;
  order?: string | number;
  textClass: 'body-1' | 'body-1-bold';
  /** A colour of the theme's. */
  textColor: string;
}

interface ScoringItem {
  show?: unknown;
  attributes?: object;
  label?: string;
  value?: unknown;
  formattedValue?: string;
  bold?: unknown;
  textColor?: string;
  order?: string | number;
}

interface ScoringAttribute {
  name?: string;
  show?: boolean;
  label?: string;
  attributes?: ScoringAttribute[];
}

export interface OfferScoringCard {
  showButton: boolean;
  showMoreText: string;
  showLessText: string;
  /** Rows shown before more are asked for. */
  quantityInitialScoring: number;
}

type Compare = (left: string | number, right: string | number, operator: string) => boolean | undefined;

const attributesOf = (card: FormObject | undefined) => (card?.attributes ?? []) as unknown as ScoringAttribute[];
const named = (attributes: ScoringAttribute[] | undefined, name: string) =>
  attributes?.find((attribute) => attribute.name === name);

export function scoringCard(card: FormObject | undefined): OfferScoringCard {
  const more = named(attributesOf(card), 'show_more_button');
  return {
    showButton: !!more?.show,
    showMoreText: more?.label ?? '',
    showLessText: named(attributesOf(card), 'show_less_button')?.label ?? '',
    quantityInitialScoring: Number(named(attributesOf(card), 'quantity_initial_scoring')?.label || 5),
  };
}

/**
 * Any object of the answer, however deep, can be a line. Its own lines come before those of its members; the first of
 * a label wins. A list is read only as the `attributes` of a shown object.
 */
export function scoringRows(data: unknown): ScoringRow[] {
  const rows = new Map<string, ScoringRow>();
  const take = (item: ScoringItem) => {
    const { label, value, formattedValue, order } = item;
    if (item.show !== true || !label || formattedValue === undefined || rows.has(label)) return;
    const textClass = item.bold ? 'body-1-bold' : 'body-1';
    rows.set(label, { label, value, formattedValue, order, textClass, textColor: item.textColor || 'grey-70' });
  };
  const visit = (node: unknown) => {
    if (!node || typeof node !== 'object' || Array.isArray(node)) return;
    const item = node as ScoringItem;
    if (item.show === true && item.attributes) Object.values(item.attributes).forEach((entry) => entry && take(entry));
    else take(item);
    Object.values(item).forEach(visit);
  };
  Object.values(data ?? {}).forEach(visit);
  return [...rows.values()].sort((one, other) => Number(one.order) - Number(other.order) || 0);
}

/** Whether a configured rule finds a line that the retailer should look at. */
export function hasScoringAlert(card: FormObject | undefined, rows: ScoringRow[], compare: Compare): boolean {
  const rules = named(attributesOf(card), 'validate_error_border_card');
  if (!rules?.show) return false;
  return (rules.attributes ?? []).some((rule) => {
    const row = rows.find(({ label }) => label === rule.label);
    if (!rule.show || !row) return false;
    const setting = (name: string) => named(rule.attributes, name)?.label ?? '';
    const [type, operation, limit] = [setting('type'), setting('operation'), setting('value')];
    if (type === 'numeric') return !!compare(Number(row.value), Number(limit), operation);
    return type === 'not_numeric' && !!compare(row.value as string, limit, operation);
  });
}
