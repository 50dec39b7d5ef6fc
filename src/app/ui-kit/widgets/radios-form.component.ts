/*
 * Shows radio options, some of which may take free text, and emits the chosen value through
 * kvChange. The value tells which option is chosen, unless it is empty; then the last tapped
 * option counts. Input changes and form writes meet in showValue, which puts an unknown text into
 * a free option, while taps and typing set the value directly.
 */
import { Component, EventEmitter, Input, OnChanges, Output, SimpleChanges, forwardRef } from '@angular/core';

import { ChoiceOption } from './choice-option';
import { FormWidget, isEmpty, provideFormWidget } from './form-widget';

/** `show` marks an option whose free text was used. */
type RadioOption = ChoiceOption & { show?: boolean };

let instances = 0;

@Component({
  selector: 'kv-radios-form',
  templateUrl: './radios-form.component.html',
  styleUrls: ['./choices.scss', './radios-form.component.scss'],
  host: { '[attr.id]': 'id || null' },
  providers: provideFormWidget(forwardRef(() => RadiosFormComponent)),
})
export class RadiosFormComponent extends FormWidget implements OnChanges {
  @Input() id?: string;
  @Input() label?: string = '';
  @Input() value: unknown = '';
  /** "vertical" stacks the options. */
  @Input() customStyle?: string = '';
  @Input() placeholder?: string = '';
  @Input() erros?: boolean | null = false;
  @Input() hiddenLettersShow?: string | number = '';
  @Input() hiddenCharset?: string = '';
  @Input() inputShow: unknown = true;
  @Input() options?: RadioOption[] | null;
  @Input() disabled?: boolean | null;

  @Output() readonly kvChange = new EventEmitter<unknown>();

  /** An option without a value is known only by the tap on it. */
  private tapped?: RadioOption;

  protected readonly group = `kv-radios-${++instances}`;

  get isDisabled(): boolean {
    return !!this.disabled || this.controlDisabled;
  }

  ngOnChanges(changes: SimpleChanges): void {
    // Typed text is kept in the options, which belong to a shared document.
    if (changes['options']) this.options = this.options?.map((option) => ({ ...option }));
    // This must follow the copying, since showValue writes into the options. Running on either
    // change lets a value that came before its options find its place later.
    if (changes['options'] || changes['value']) this.showValue();
  }

  override writeValue(value: unknown): void {
    this.value = value ?? '';
    this.showValue();
  }

  clear(): void {
    this.value = '';
    this.tapped = undefined;
  }

  changeSelect(option: RadioOption): void {
    this.tapped = option;
    // Only null and undefined become ''; false and 0 stay real answers.
    this.value = option.value ?? '';
    this.kvChange.emit(this.value);
  }

  ionChangeInputs(event: { detail: { value?: string | null } }, index: number): void {
    const text = event.detail.value ?? '';
    const option = this.options?.[index];
    // Typing "abc" makes it the option's own value, so isChosen matches it; show keeps the box
    // there although that value is no longer empty.
    if (option) Object.assign(option, { value: text, show: true });
    this.value = text;
    this.kvChange.emit(text);
  }

  textToShow(name = ''): string {
    const { hiddenLettersShow, hiddenCharset } = this;
    // With 3 and "***", "Pamplona" becomes "Pam***": the charset is added once, whatever the
    // length. A numeric 0 counts as unset and gives the full name.
    return hiddenLettersShow && hiddenCharset ? name.slice(0, Number(hiddenLettersShow)) + hiddenCharset : name;
  }

  showInput(option: RadioOption, _index?: number): boolean {
    return !!this.inputShow && (isEmpty(option.value) || !!option.show);
  }

  protected isChosen(option: RadioOption): boolean {
    return isEmpty(this.value) ? option === this.tapped : option.value === this.value;
  }

  protected get hasTextError(): boolean {
    return !!this.erros && !isEmpty(this.value);
  }

  protected tap(option: RadioOption, radio: HTMLInputElement): void {
    this.changeSelect(option);
    // A kvChange listener may have changed the value during the emit, so the radio follows the
    // value and not the tap.
    radio.checked = this.isChosen(option);
    radio.parentElement?.querySelector<HTMLInputElement>('[type=text]')?.focus();
  }

  /** A text that is none of the options stands in the box of the one that takes texts. */
  private showValue(): void {
    const { options, value } = this;
    if (isEmpty(value) || !this.inputShow || options?.some((option) => option.value === value)) return;
    // With option values 'a' and '', the text 'xyz' goes to the second; a later 'pqr' finds that
    // option again by its show mark.
    const free = options?.find((option) => isEmpty(option.value) || option.show);
    if (free) Object.assign(free, { value, show: true });
  }
}
