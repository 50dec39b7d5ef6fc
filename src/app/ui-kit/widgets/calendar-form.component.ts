import {
  Component,
  ElementRef,
  EventEmitter,
  Input,
  OnChanges,
  Output,
  SimpleChanges,
  ViewChild,
  forwardRef,
} from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';

import { ISO_DATE, formatDate, movedToday, readDate } from '@core/format/dates';
import { IconComponent } from '@kit/icon/icon.component';

import { BackdropComponent } from './backdrop.component';
import { FormWidget, isEmpty, provideFormWidget } from './form-widget';
import { PickedEvent, pickedDay } from './picked-day';

/** A field that opens a calendar. The calendar speaks ISO dates, the form the backend's pattern. */
@Component({
  selector: 'kv-calendar-form',
  imports: [BackdropComponent, IconComponent, IonDatetime],
  templateUrl: './calendar-form.component.html',
  styleUrls: ['./field.scss', './calendar-form.component.scss'],
  host: { '[attr.id]': 'id || null', '[class.open]': 'showCalendar' },
  providers: provideFormWidget(forwardRef(() => CalendarFormComponent)),
})
export class CalendarFormComponent extends FormWidget implements OnChanges {
  @Input() id?: string;
  @Input() status = 'untouched';
  @Input() disabled?: boolean | null = false;
  @Input() required?: boolean | null = false;
  @Input() placeholder?: string = '';
  @Input() value?: string | null = '';
  @Input() erros?: boolean | null = false;
  /** Such as "18 years": how far back the calendar goes. */
  @Input() minDate?: string;
  /** How far ahead; "-18 years" ends it 18 years ago. */
  @Input() maxDate?: string;
  @Input() noHoliday: unknown = false;
  @Input() formatBackend?: string = 'yyyy-mm-dd';
  @Input() inputFormat?: string = '';
  @Input() holidayList?: { value?: unknown }[] | null = [];
  @Input() label?: string = '';
  @Input() showLable?: boolean | null = false;

  @Output() readonly kvChange = new EventEmitter<string>();

  showCalendar = false;
  dateText = '';

  /** Brings the calendar wholly on screen when it opens. */
  @ViewChild('calendar') protected set calendar(calendar: ElementRef<HTMLElement> | undefined) {
    calendar?.nativeElement.scrollIntoView?.({ block: 'nearest' });
  }

  /** Asked once for every day on view, so it keeps the reference. */
  readonly isWeekday = (isoDate: string): boolean => {
    const weekday = new Date(isoDate).getUTCDay();
    if (weekday === 0 || weekday === 6) return false;
    const text = this.toBackend(isoDate);
    return !this.holidayList?.some(({ value }) => value === text);
  };

  get isDisabled(): boolean {
    return !!this.disabled || this.controlDisabled;
  }

  get minDateSelect(): string | undefined {
    return this.minDate ? movedToday(this.minDate, 'past').format(ISO_DATE) : undefined;
  }

  get maxDateSelect(): string | undefined {
    return this.maxDate ? movedToday(this.maxDate, 'future').format(ISO_DATE) : undefined;
  }

  protected get pickerValue(): string | undefined {
    const date = this.value ? readDate(this.value, this.formatBackend) : undefined;
    return date?.isValid() ? date.format(ISO_DATE) : undefined;
  }

  ngOnChanges(changes: SimpleChanges): void {
    if (changes['value'] || changes['inputFormat']) this.dateText = this.toDisplay(this.value);
  }

  override writeValue(value: unknown): void {
    if (!isEmpty(value)) {
      this.status = 'touched';
      this.value = String(value);
      this.dateText = this.toDisplay(this.value);
    } else if (this.value) {
      void this.keepValue();
    }
  }

  clear(): void {
    this.value = '';
    this.dateText = '';
  }

  openCalender(): void {
    if (this.isDisabled && !this.showCalendar) return;
    this.showCalendar = !this.showCalendar;
    if (!this.showCalendar && !this.value) {
      this.erros = true;
      this.kvChange.emit('');
    }
  }

  changeDate(event: PickedEvent): void {
    const isoDate = pickedDay(event);
    if (!isoDate) return;
    this.value = this.toBackend(isoDate);
    this.dateText = this.toDisplay(this.value);
    this.showCalendar = false;
    this.kvChange.emit(this.value);
  }

  color(): 'disabled' | 'error' | 'touched' | 'untouched' {
    if (this.isDisabled) return 'disabled';
    const touched = this.status === 'touched';
    if (this.required && !this.value && (touched || this.erros)) return 'error';
    return touched && this.value !== undefined && this.value !== null ? 'touched' : 'untouched';
  }

  protected closeByKey(event: Event): void {
    if (!this.showCalendar) return;
    // Only the calendar closes, not the modal around it.
    event.stopPropagation();
    this.openCalender();
  }

  private toBackend(isoDate: string): string {
    return formatDate(isoDate, this.formatBackend);
  }

  private toDisplay(value: string | null | undefined): string {
    if (!value) return '';
    const date = readDate(value, this.formatBackend);
    return date.isValid() ? formatDate(date, this.inputFormat) : value;
  }

  /** An empty write never clears a picked date: the form gets it back, once the view is drawn. */
  private async keepValue(): Promise<void> {
    const { value } = this;
    await Promise.resolve();
    if (!value || value !== this.value) return;
    this.status = 'touched';
    this.kvChange.emit(value);
  }
}
