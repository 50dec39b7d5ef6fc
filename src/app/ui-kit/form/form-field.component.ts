import { NgTemplateOutlet } from '@angular/common';
import { AfterViewInit, Component, ElementRef, EventEmitter, Input, Output, ViewChild, inject } from '@angular/core';
import { ControlValueAccessor, FormControl, FormControlDirective, ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';

import { AutomationInputComponent } from '@kit/automation-input/automation-input.component';
import { ImputFileComponent } from '@kit/documents/imput-file.component';
import { UploadFormComponent } from '@kit/documents/upload-form.component';
import { UploadListFormComponent } from '@kit/documents/upload-list-form.component';
import { IconComponent } from '@kit/icon/icon.component';
import { CalendarFormComponent } from '@kit/widgets/calendar-form.component';
import { CheckboxFormComponent } from '@kit/widgets/checkbox-form.component';
import { ExpeditionDateComponent } from '@kit/widgets/expedition-date.component';
import { FormWidget } from '@kit/widgets/form-widget';
import { ListCheckboxFormComponent } from '@kit/widgets/list-checkbox-form.component';
import { ChildOptions } from '@kit/widgets/options-widget';
import { RadiosFormComponent } from '@kit/widgets/radios-form.component';
import { SelectFormComponent } from '@kit/widgets/select-form.component';
import { SelectInputFormComponent } from '@kit/widgets/select-input-form.component';

import { FieldErrorsComponent } from './field-errors.component';
import { FormField } from './form-field';
import { MaskDirective } from './mask.directive';
import { keyboardOf } from './typing';

let instances = 0;

/** Picks the widget of a field and shows its errors and its help. */
@Component({
  selector: 'kv-form-field',
  imports: [
    AutomationInputComponent,
    CalendarFormComponent,
    CheckboxFormComponent,
    ExpeditionDateComponent,
    FieldErrorsComponent,
    IconComponent,
    ImputFileComponent,
    IonInput,
    IonTextarea,
    ListCheckboxFormComponent,
    MaskDirective,
    NgTemplateOutlet,
    RadiosFormComponent,
    ReactiveFormsModule,
    SelectFormComponent,
    SelectInputFormComponent,
    UploadFormComponent,
    UploadListFormComponent,
  ],
  templateUrl: './form-field.component.html',
  styleUrl: './form-field.component.scss',
  host: { '[class.in-error]': 'control.invalid && (control.touched || control.dirty)' },
})
export class FormFieldComponent implements AfterViewInit {
  @Input({ required: true }) field!: FormField;
  /** The one that the form holds under the field's name. */
  @Input({ required: true }) control!: FormControl<unknown>;
  /** A submission was refused. */
  @Input() invalid = false;

  /** A value from a list or from the month and year: other fields may follow it. */
  @Output() readonly chosen = new EventEmitter<unknown>();
  @Output() readonly childrenChanged = new EventEmitter<ChildOptions>();
  @Output() readonly closed = new EventEmitter<void>();

  protected readonly hintId = `kv-field-${++instances}`;

  @ViewChild(FormControlDirective) private readonly binding?: FormControlDirective;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Errors and help are read aloud with the widgets too; the plain inputs name them in the template. */
  ngAfterViewInit(): void {
    const widget = this.host.querySelector('button.field, input.text, fieldset, [role=group]');
    widget?.setAttribute('aria-describedby', this.hintId);
  }

  /** Empties the widget, which an empty write alone doesn't. */
  clear(): void {
    const accessor: ControlValueAccessor | null | undefined = this.binding?.valueAccessor;
    if (accessor instanceof FormWidget) accessor.clear();
  }

  protected get required(): boolean {
    return this.control.hasError('required');
  }

  protected get keyboard(): ReturnType<typeof keyboardOf> {
    const { type, inputmode, mask } = this.field;
    return keyboardOf(type, inputmode, mask);
  }

  protected get showsHelp(): boolean {
    return !!this.field.helper?.value && (this.control.untouched || this.control.valid);
  }

  protected write(value: unknown): void {
    this.control.setValue(value, { emitModelToViewChange: false });
  }

  protected writeTouched(value: unknown): void {
    this.write(value);
    this.control.markAsTouched();
  }

  /** Closed without a date, the calendar reports the empty text: it only makes the error show. */
  protected pickDate(value: string): void {
    if (value) this.write(value);
    this.control.markAsTouched();
  }

  /**
   * The form takes values when a field is left. A complete one is taken at once, so that the retailer sees the
   * button come alive with the last digit.
   */
  protected ionChangeInputs(typed: unknown): void {
    const value = String(typed ?? '');
    const { errorConfiguration, mask, input_format } = this.field;
    const length =
      mask === 'datetime'
        ? countOf(input_format, /[a-z\d]/gi)
        : Number(errorConfiguration.find(({ key }) => key === 'minlength')?.value);
    if (length && length === (mask === 'datetime' ? countOf(value, /\d/g) : value.length)) this.writeTouched(value);
    this.updateIcons();
  }

  protected keepDigits(box: IonInput): void {
    if (this.field.type !== 'number') return;
    const value = String(box.value ?? '');
    const digits = value.replace(/[^\d.,-]/g, '');
    if (digits === value) return;
    box.value = digits;
    // The form has the text as it was typed or pasted.
    this.write(digits);
  }

  protected focus(): void {
    const { helper, helperShow } = this.field;
    if (helper && helperShow) helperShow.current = { ...helper.active };
    this.updateIcons();
  }

  updateIcons(): void {
    const { iconStart, iconStartShow, iconEnd, iconEndShow } = this.field;
    const state = this.control.touched && this.control.errors ? 'error' : 'active';
    if (iconStart && iconStartShow) iconStartShow.current = { ...iconStart[state] };
    if (iconEnd && iconEndShow) iconEndShow.current = { ...iconEnd[state] };
  }
}

const countOf = (text: string, characters: RegExp): number => text.match(characters)?.length ?? 0;
