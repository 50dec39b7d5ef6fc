import { ReportTransaction, ReportedOrder } from '../report-transaction';

type Members = Record<string, unknown>;

const isFilled = (order: unknown): order is ReportedOrder => !!order && Object.keys(order).length > 0;

/** The journey with its steps by name; of two with the same name the first counts. */
function withNamedSteps(order: ReportedOrder): Members {
  const steps = order.flowTrack?.steps;
  if (!Array.isArray(steps)) return order;
  const byName = Object.fromEntries(steps.map((step) => [step.stepName, step]).reverse());
  return { ...order, flowTrack: { ...order.flowTrack, steps: byName } };
}

/** The transaction as the path sees it: a copy where steps are asked for by name, which the record lists. */
export function getMapperValue(item: ReportTransaction, path: string): object {
  const { value, formattedValue } = item.additional_data ?? {};
  if (!path.includes('.order_data') || !isFilled(value?.order_data) || !isFilled(formattedValue?.order_data)) {
    return item;
  }
  return {
    ...item,
    additional_data: {
      ...item.additional_data,
      value: { ...value, order_data: withNamedSteps(value.order_data) },
      formattedValue: { ...formattedValue, order_data: withNamedSteps(formattedValue.order_data) },
    },
  };
}

/** What lies at a path such as "additional_data.value.amount.value"; nothing where a member is missing or empty. */
export function getValue(item: ReportTransaction, path: string): unknown {
  let found: unknown = getMapperValue(item, path);
  for (const name of path.split('.')) {
    found = (found as Members)[name];
    if (!found) return undefined;
  }
  return found;
}
