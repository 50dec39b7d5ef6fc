import { Directive, EventEmitter, Input, OnChanges, OnInit, Output, SimpleChanges } from '@angular/core';

import { ChoiceOption, findOption, withoutAccents } from './choice-option';
import { FormWidget, isEmpty } from './form-widget';

export type WidgetStatus = 'untouched' | 'touched';

export interface ChildOptions {
  /** The id of the field that these options feed. */
  children: string;
  childrens: ChoiceOption[] | undefined;
}

let instances = 0;

/** What the two fields with a list under them share: the choice, its children, and the open list. */
@Directive()
export abstract class OptionsWidget extends FormWidget implements OnChanges, OnInit {
  @Input() id?: string;
  @Input() options?: ChoiceOption[] | null;
  @Input() status: WidgetStatus | string = 'untouched';
  @Input() disabled?: boolean | null;
  @Input() required?: boolean | null = false;
  @Input() placeholder?: string = '';
  @Input() value: unknown = '';
  @Input() erros?: boolean | null = false;
  /** The key of the child list in each option, and the id of the field that it feeds. */
  @Input() children?: string;
  @Input() label?: string = '';
  @Input() showLabel?: boolean | null = false;

  @Output() readonly kvChange = new EventEmitter<unknown>();
  @Output() readonly kvChangeChildren = new EventEmitter<ChildOptions>();
  @Output() readonly kvCloseOptions = new EventEmitter<void>();

  select?: ChoiceOption;
  isOpenOptions = false;

  protected activeIndex = -1;
  protected readonly listId = `kv-options-${++instances}`;

  /** The option whose children the dependent field has. */
  private announced?: ChoiceOption;
  private bound = false;
  private choices = 0;

  /** The options that the open list shows. */
  protected abstract get shownOptions(): readonly ChoiceOption[];

  get isDisabled(): boolean {
    return !!this.disabled || this.controlDisabled;
  }

  ngOnChanges(changes: SimpleChanges): void {
    if (!changes['value'] && !changes['options']) return;
    this.select = this.find(this.value);
    // A value may be written before the options that hold it arrive.
    if (!changes['options']?.firstChange) this.announceLater();
  }

  ngOnInit(): void {
    this.announceLater();
  }

  override registerOnChange(tellChange: (value: unknown) => void): void {
    super.registerOnChange(tellChange);
    this.bound = true;
  }

  override writeValue(value: unknown): void {
    if (!isEmpty(value)) {
      this.value = value;
      this.select = this.find(value);
      // The first write comes while the view is being drawn.
      if (this.bound) this.announceChildren();
      else this.announceLater();
    } else if (isEmpty(this.value)) {
      this.select = this.find('');
    } else {
      void this.keepValue();
    }
  }

  clear(): void {
    this.choices++;
    this.value = '';
    this.select = this.find('');
    this.announced = undefined;
  }

  find(value: unknown): ChoiceOption | undefined {
    return findOption(this.options, value);
  }

  async onSelect(option: ChoiceOption): Promise<void> {
    this.isOpenOptions = false;
    if (option !== this.select) await this.choose(option);
    this.kvCloseOptions.emit();
  }

  toogleOptions(): void {
    if (this.isOpenOptions) {
      this.isOpenOptions = false;
      this.kvCloseOptions.emit();
    } else if (!this.isDisabled) {
      this.isOpenOptions = true;
      this.activeIndex = this.select ? this.shownOptions.indexOf(this.select) : -1;
    }
  }

  color(): 'disabled' | 'error' | 'touched' | 'untouched' {
    if (this.isDisabled) return 'disabled';
    const touched = this.status === 'touched';
    if (this.required && isEmpty(this.select?.value) && (touched || this.erros)) return 'error';
    return touched && this.select?.name ? 'touched' : 'untouched';
  }

  /** Called after a choice, before it is reported. */
  protected chosen(_option: ChoiceOption): void | Promise<void> {
    return undefined;
  }

  /** Called when the kept value went back to the form. */
  protected kept(): void {
    return undefined;
  }

  protected onKeydown(event: KeyboardEvent): void {
    const last = this.shownOptions.length - 1;
    const moves: Record<string, number> = {
      ArrowDown: Math.min(this.activeIndex + 1, last),
      ArrowUp: Math.max(this.activeIndex - 1, 0),
      PageDown: Math.min(this.activeIndex + 5, last),
      PageUp: Math.max(this.activeIndex - 5, 0),
    };
    if (event.key in moves) {
      event.preventDefault();
      if (this.isOpenOptions) this.activeIndex = moves[event.key];
      else this.toogleOptions();
    } else if (event.key === 'Enter') {
      // Enter would also submit the form around the field.
      event.preventDefault();
      const option = this.isOpenOptions ? this.shownOptions[this.activeIndex] : undefined;
      if (option) void this.onSelect(option);
      else this.toogleOptions();
    } else if (this.isOpenOptions && event.key === 'Escape') {
      // Only the list closes, not the modal around it.
      event.stopPropagation();
      this.toogleOptions();
    } else if (this.isOpenOptions && event.key === 'Tab') {
      this.toogleOptions();
    }
  }

  /** Moves to the next option that begins with the letter. */
  protected jumpTo(letter: string): void {
    const sought = withoutAccents(letter).toLowerCase();
    const count = this.shownOptions.length;
    for (let step = 1; step <= count; step++) {
      const index = (this.activeIndex + step + count) % count;
      if (
        withoutAccents(this.shownOptions[index].name ?? '')
          .toLowerCase()
          .startsWith(sought)
      ) {
        this.activeIndex = index;
        return;
      }
    }
  }

  protected get activeId(): string | null {
    return this.isOpenOptions && this.activeIndex >= 0 ? `${this.listId}-${this.activeIndex}` : null;
  }

  private async choose(option: ChoiceOption): Promise<void> {
    const choice = ++this.choices;
    this.tellTouched();
    // Not by its value: it may have none.
    this.select = option;
    this.value = option.value;
    const waiting = this.chosen(option);
    if (waiting) await waiting;
    // Another choice, or a clear, came while this one waited.
    if (choice !== this.choices) return;
    this.announced = this.select;
    this.tellChange(option.value);
    this.kvChange.emit(option.value);
    this.emitChildren(option);
  }

  /** Default options reach their control this way: the form's first write is empty. */
  private async keepValue(): Promise<void> {
    const { value, choices } = this;
    await Promise.resolve();
    if (isEmpty(this.value) || value !== this.value || choices !== this.choices) return;
    this.status = 'touched';
    this.tellChange(value);
    this.kvChange.emit(value);
    this.kept();
  }

  private announceLater(): void {
    void Promise.resolve().then(() => this.announceChildren());
  }

  /** Once for each chosen option: the form empties the dependent field on every announcement. */
  private announceChildren(): void {
    if (isEmpty(this.value) || !this.select || this.select === this.announced) return;
    this.announced = this.select;
    this.emitChildren(this.select);
  }

  private emitChildren(option: ChoiceOption): void {
    const { children } = this;
    if (!children) return;
    this.kvChangeChildren.emit({ children, childrens: option[children] as ChoiceOption[] | undefined });
  }
}
