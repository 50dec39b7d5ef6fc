import { AfterViewInit, Component, EventEmitter, Input, OnDestroy, Output } from '@angular/core';
import { FormControl, FormRecord, ReactiveFormsModule, ValidatorFn } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { Subscription } from 'rxjs';

import { FormObject } from '@core/config/configuration-document';
import { MaskOptions } from '@core/format/masks';
import { AutomationInputComponent } from '@kit/automation-input/automation-input.component';

import { Characteristic, dateFormatsOf, findCharacteristic } from './dynamic-form-config';
import { FieldErrorsComponent } from './field-errors.component';
import { ValidatorKey, createValidators } from './field-validators';
import { MaskDirective } from './mask.directive';
import { keyboardOf } from './typing';

export interface FormState {
  invalid: boolean;
  valid: boolean;
  value: Record<string, unknown>;
}

/** What one plain text field is and does. Screens that lay out such fields themselves use it too. */
export interface TextField {
  id: string;
  name: string;
  label?: string;
  showLabel?: boolean;
  placeholder: string;
  type: 'text';
  inputmode?: 'text';
  /** The length from which on every edit is taken at once. */
  minlength: number;
  isDate: boolean;
  maskOptions?: MaskOptions;
  control: FormControl<unknown>;
  errorConfiguration: Characteristic[];
  lastLength: number;
}

const validatorKeys: ValidatorKey[] = ['required', 'minlength', 'maxlength', 'pattern', 'email'];

let instances = 0;

/** Text fields only, without a button: the screen around them gets every value. */
@Component({
  selector: 'kv-form-only',
  imports: [AutomationInputComponent, FieldErrorsComponent, IonInput, MaskDirective, ReactiveFormsModule],
  template: `
    @if (form) {
      @for (field of fields; track field) {
        <div>
          <kv-automation-input [idAuto]="field.id">
            <ion-input
              #box
              fill="outline"
              [labelPlacement]="floating ? 'floating' : 'stacked'"
              autocomplete="off"
              [class.refused]="refusals[field.name]"
              [id]="field.id"
              [formControl]="field.control"
              [kvMask]="field.maskOptions"
              [label]="field.showLabel ? field.label : undefined"
              [attr.aria-label]="field.label || field.placeholder"
              [attr.aria-describedby]="prefix + $index"
              [placeholder]="field.placeholder"
              [type]="field.type"
              [inputmode]="field.inputmode"
              [clearOnEdit]="false"
              (ionInput)="takeTyped(field, box.value)"
            />
          </kv-automation-input>
          <kv-field-errors
            [id]="prefix + $index"
            [control]="field.control"
            [configuration]="field.errorConfiguration"
          />
          @if (refusals[field.name]; as refusal) {
            <span class="kv-field-error" role="alert">{{ refusal }}</span>
          }
        </div>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--kv-space-5);
    }
    ion-input.refused.md {
      --border-color: var(--ion-color-danger);
    }
  `,
})
export class FormOnlyComponent implements AfterViewInit, OnDestroy {
  @Input() inputs?: FormObject[];
  /** Labels wait inside the frames, and go up onto them when something is typed. */
  @Input() floating?: boolean;
  /** When values reach the form; on every change when left out. */
  @Input() updateOn?: 'change' | 'blur' | 'submit';

  /** Fields that have to repeat another one, by their names: `{ confirm_new_pin: 'new_pin' }`. */
  @Input() repeats: Record<string, string> = {};

  /** What the backend has said against a field's value, by the field's name. */
  @Input() refusals: Record<string, string> = {};

  @Output() readonly kvFormChanges = new EventEmitter<FormState>();

  protected form?: FormRecord<FormControl<unknown>>;
  protected fields: TextField[] = [];
  protected readonly takeTyped = takeTyped;
  protected readonly prefix = `kv-form-only-${++instances}-`;

  private building?: ReturnType<typeof setTimeout>;
  private readonly changes = new Subscription();

  ngAfterViewInit(): void {
    this.building = setTimeout(() => this.build());
  }

  ngOnDestroy(): void {
    clearTimeout(this.building);
    this.changes.unsubscribe();
  }

  private build(): void {
    const form = new FormRecord<FormControl<unknown>>({}, { updateOn: this.updateOn });
    this.fields = (this.inputs ?? []).map(createTextField);
    for (const { name, control } of this.fields) form.addControl(name, control, { emitEvent: false });
    for (const [name, repeated] of Object.entries(this.repeats)) this.compare(form, name, repeated);
    this.form = form;
    // The status is told after every change of a value, also when it stays the same.
    this.changes.add(form.statusChanges.subscribe(() => this.report(form)));
    this.report(form);
  }

  private compare({ controls }: FormRecord, name: string, repeated: string): void {
    const control = controls[name];
    const other = controls[repeated];
    if (!control || !other) return;
    control.setValidators(whenRight(control.validator, () => other.value === control.value));
    control.updateValueAndValidity({ emitEvent: false });
    // Whichever of the two changed last.
    this.changes.add(other.valueChanges.subscribe(() => control.updateValueAndValidity()));
  }

  private report({ invalid, valid, value }: FormRecord): void {
    this.kvFormChanges.emit({ invalid, valid, value });
  }
}

/** Whether two fields agree is asked only of a text that is right by itself: one thing is wrong at a time. */
const whenRight =
  (own: ValidatorFn | null, agrees: () => boolean): ValidatorFn =>
  (control) =>
    own?.(control) ?? (agrees() ? null : { error_compare: true });

/** Dots in an empty password field would look like a password. */
const isOnlyDots = (text: string): boolean => !/[\p{L}\p{N}]/u.test(text);

/** Takes a value while it is typed, once it is long enough, and every deletion after that. */
export function takeTyped(field: TextField, typed: unknown): void {
  const value = String(typed ?? '');
  const length = field.isDate ? value.replace(/\D/g, '').length : value.length;
  if (!(length >= field.minlength || length <= field.lastLength)) return;
  field.lastLength = value.length;
  field.control.setValue(value, { emitModelToViewChange: false });
  field.control.markAsTouched();
}

export function createTextField(formObject: FormObject): TextField {
  const given = (key: string) => findCharacteristic(formObject, key)?.value;
  const text = (key: string) => String(given(key) ?? '');
  const [validators, errorConfiguration] = createValidators(formObject, undefined, validatorKeys);
  const comparison = findCharacteristic(formObject, 'error_compare');
  if (comparison?.value) errorConfiguration.push(comparison);
  const isDate = text('mask') === 'datetime';
  const minimum = isDate
    ? dateFormatsOf(formObject).input_format.replace(/[^a-z\d]/gi, '').length
    : Number(given('minlength'));
  return {
    id: text('id') || text('name'),
    name: text('name'),
    label: formObject.label,
    showLabel: formObject.show_label,
    placeholder: text('type') === 'password' && isOnlyDots(text('placeholder')) ? '' : text('placeholder'),
    ...keyboardOf(text('type'), text('inputmode'), text('mask')),
    // Without a length there is nothing to wait for: the value comes when the form takes it.
    minlength: minimum || NaN,
    isDate,
    maskOptions:
      formObject.name === text('id') && text('mask') ? maskOf(formObject, text, given('autoUnmask')) : undefined,
    control: new FormControl<unknown>('', validators),
    errorConfiguration,
    lastLength: -1,
  };
}

function maskOf(formObject: FormObject, text: (key: string) => string, autoUnmask: unknown): MaskOptions {
  const { input_format, format_backend } = dateFormatsOf(formObject);
  return {
    mask: text('mask'),
    placeholder: text('placeholder_mask'),
    inputFormat: input_format,
    outputFormat: format_backend,
    autoUnmask: autoUnmask !== false && autoUnmask !== 'false',
    jitMasking: true,
  };
}
