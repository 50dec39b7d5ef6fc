import { ISO_DATE, dayjs } from '@core/format/dates';
import { ReportFilterSettings } from './filtered-transactions.service';

/** Where the backend sets no limit. */
const DAYS = 30;

/** A range of local days, "YYYY-MM-DD", within the backend's limits. */
export class DateRange {
  startDate: string;
  /** Chosen anew after each new start. */
  endDate?: string;
  readonly minDate: string;
  private readonly longest: number;

  constructor(
    { max_range_allowed_days, max_date_allowed_days }: Partial<ReportFilterSettings>,
    readonly maxDate: string,
  ) {
    this.longest = Number(max_range_allowed_days) || DAYS;
    this.minDate = moved(maxDate, 1 - (Number(max_date_allowed_days) || DAYS));
    this.startDate = moved(maxDate, 1 - this.longest);
    this.endDate = maxDate;
  }

  get maxDateEnd(): string {
    const last = moved(this.startDate, this.longest - 1);
    return last < this.maxDate ? last : this.maxDate;
  }

  changeStartDate(day: string): void {
    this.startDate = day;
    this.endDate = undefined;
  }
}

const moved = (day: string, days: number) => dayjs(day).add(days, 'day').format(ISO_DATE);
