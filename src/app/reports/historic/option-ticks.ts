import { FilterOption } from './filtered-transactions.service';

const ALL = 'all';

/** Options to tick. "all" and the single ones exclude each other. */
export class OptionTicks {
  readonly options: FilterOption[];
  /** The retailer has left nothing ticked. What the backend left without a tick is its own choice. */
  isEmptied = false;

  constructor(options: readonly FilterOption[]) {
    this.options = options.map((option) => ({ ...option, checked: !!option.default }));
  }

  get checked(): FilterOption[] {
    return this.options.filter(({ checked }) => checked);
  }

  toggle(option: FilterOption): void {
    const checked = !option.checked;
    if (checked) {
      for (const other of this.options) if (option.value === ALL || other.value === ALL) other.checked = false;
    }
    option.checked = checked;
    this.isEmptied = !this.checked.length;
  }
}
