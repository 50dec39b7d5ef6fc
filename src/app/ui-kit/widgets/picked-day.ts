import { ISO_DATE } from '@core/format/dates';

export interface PickedEvent {
  detail: { value?: string | string[] | null };
  target?: EventTarget | null;
}

/** The day that was tapped in a calendar, "YYYY-MM-DD". */
export function pickedDay({ detail, target }: PickedEvent): string | undefined {
  // Choosing a month or a year moves the calendar's date too, to a day that nobody tapped.
  if ((target as Element | null | undefined)?.classList.contains('show-month-and-year')) return undefined;
  // The time and zone behind the date could move it to another day.
  return [detail.value].flat()[0]?.slice(0, ISO_DATE.length);
}
