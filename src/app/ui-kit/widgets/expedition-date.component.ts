import { Component, EventEmitter, Input, Output, forwardRef } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';

import { AutomationInputComponent } from '@kit/automation-input/automation-input.component';

import { ChoiceOption } from './choice-option';
import { FormWidget, isEmpty, provideFormWidget } from './form-widget';
import { SelectFormComponent } from './select-form.component';

interface DateParts {
  day: string;
  month: string;
  year: string;
}

/** Months may have names in the output; those are taken as they are. */
const isDay = (day: string, month: string, year: string): boolean =>
  isNaN(Number(month)) ||
  new Date(Date.UTC(Number(year), Number(month) - 1, Number(day))).getUTCMonth() === Number(month) - 1;

/** A month from a list and a typed year, reported as one date. */
@Component({
  selector: 'kv-expedition-date',
  imports: [AutomationInputComponent, IonInput, SelectFormComponent],
  templateUrl: './expedition-date.component.html',
  styleUrl: './expedition-date.component.scss',
  host: { '[attr.id]': 'id || null' },
  providers: provideFormWidget(forwardRef(() => ExpeditionDateComponent)),
})
export class ExpeditionDateComponent extends FormWidget {
  @Input() id?: string;
  @Input() required?: boolean | null = false;
  @Input() placeholder?: string = '';
  @Input() placeholderMonth?: string = '';
  @Input() disabled?: boolean | null = false;
  @Input() erros?: boolean | null = false;
  @Input() options?: ChoiceOption[];
  @Input() label?: string = '';
  @Input() labelInput?: string = '';
  @Input() showlabelInput?: boolean | null = true;
  /** Accepted and not read: the date comes by the form's writes. */
  @Input() value: unknown = '';
  /** Holds "yyyy", "mm" and "dd", in small letters. */
  @Input() formatOut?: string = '';
  /** The years allowed lie between the two, without them. */
  @Input() minYear?: number | string | null = 1800;
  @Input() maxYear?: number | string | null = 3000;

  @Output() readonly kvChange = new EventEmitter<string>();

  month = '';
  year = '';
  status = 'untouched';

  private day = '01';
  private reported = '';
  private bound = false;

  get isDisabled(): boolean {
    return !!this.disabled || this.controlDisabled;
  }

  override registerOnChange(tellChange: (value: unknown) => void): void {
    super.registerOnChange(tellChange);
    this.bound = true;
  }

  override writeValue(value: unknown): void {
    const text = isEmpty(value) ? '' : String(value);
    const isNew = !!text && text !== this.reported;
    this.reported = text;
    if (!isNew) return;
    const { day, month, year } = this.readParts(text);
    const exists = isDay(day, month, year);
    this.day = exists ? day : '01';
    this.month = exists ? this.validateMouth(month) : '';
    this.year = exists ? year : '';
    this.status = 'touched';
    // The first write comes while the view is being drawn.
    if (this.bound) this.evaluate(this.year);
    else void Promise.resolve().then(() => this.evaluate(this.year));
  }

  clear(): void {
    this.month = '';
    this.year = '';
    this.day = '01';
    this.reported = '';
  }

  onChange2(event: { detail: { value?: string | null } }): void {
    this.evaluate(event.detail.value ?? '');
  }

  changeSelectOpction(): void {
    this.status = 'touched';
    this.evaluate(this.year);
  }

  prueba(): void {
    this.erros = true;
  }

  validateMouth(month: string): string {
    return Number(month) < 10 ? `0${Number(month)}` : month;
  }

  colorInput(): 'error' | 'touched' | 'no-touched' {
    if (this.erros && this.year.length !== 4 && this.required) return 'error';
    return this.year ? 'touched' : 'no-touched';
  }

  protected pickMonth(month: unknown): void {
    this.month = isEmpty(month) ? '' : String(month);
    this.changeSelectOpction();
  }

  protected typeYear(box: { value?: string | number | null }): void {
    this.onChange2({ detail: { value: String(box.value ?? '').replace(/\D/g, '') } });
    // A year out of bounds disappears from the box too.
    box.value = this.year;
  }

  private evaluate(year: string): void {
    this.year = year.length === 4 && this.isOutOfBounds(Number(year)) ? '' : year;
    this.tellTouched();
    if (this.month && this.year.length === 4) {
      // The document's day isn't on the screen: it doesn't outlive a correction to a shorter month.
      if (!isDay(this.day, this.month, this.year)) this.day = '01';
      this.report((this.formatOut ?? '').replace('yyyy', this.year).replace('mm', this.month).replace('dd', this.day));
    } else {
      this.erros = true;
      this.status = 'touched';
      this.report('');
    }
  }

  private report(date: string): void {
    this.reported = date;
    this.tellChange(date);
    this.kvChange.emit(date);
  }

  private isOutOfBounds(year: number): boolean {
    const { minYear, maxYear } = this;
    return (!isEmpty(maxYear) && year >= Number(maxYear)) || (!isEmpty(minYear) && year <= Number(minYear));
  }

  /** In the order of the output pattern when the text fits it; else day, month, year. */
  private readParts(text: string): DateParts {
    const pattern = (this.formatOut ?? '')
      .replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
      .replace('yyyy', '(?<year>\\d{4})')
      .replace('mm', '(?<month>\\d{1,2})')
      .replace('dd', '(?<day>\\d{1,2})');
    const found = new RegExp(`^${pattern}$`).exec(text)?.groups;
    if (found?.['year'] && found['month']) {
      return { day: found['day'] ?? '01', month: found['month'], year: found['year'] };
    }
    const byDash = text.split('-');
    const [day, month = '', year = ''] = byDash.length < 2 ? text.split('/') : byDash;
    return { day, month, year };
  }
}
