import { NgTemplateOutlet } from '@angular/common';
import {
  AfterViewInit,
  ChangeDetectorRef,
  Component,
  ElementRef,
  EventEmitter,
  Injector,
  Input,
  OnChanges,
  OnDestroy,
  OnInit,
  Output,
  QueryList,
  SimpleChanges,
  TemplateRef,
  ViewChild,
  ViewChildren,
  afterNextRender,
  inject,
} from '@angular/core';
import { FormControl, FormRecord, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';

import { FormObject } from '@core/config/configuration-document';
import { BrowserService } from '@core/device/browser.service';
import { PreloadedCustomer } from '@core/documents/preloaded-customer';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { formatMask } from '@core/format/masks';
import { findOption } from '@kit/widgets/choice-option';
import { isEmpty } from '@kit/widgets/form-widget';
import { ChildOptions } from '@kit/widgets/options-widget';

import { ActionBar } from './action-bar';
import { DynamicFormConfig, findCharacteristic } from './dynamic-form-config';
import { PendingError } from './field-validators';
import { FormField, childrenKey, createField, isChoice, toFieldValue, withEmptyOption } from './form-field';
import { FormFieldComponent } from './form-field.component';
import { FormSubmitEvent, buildBody, wasTypedByHand } from './form-submission';
import { takeTypedText } from './typing';

export interface ChangeSelectEvent {
  /** The id of the field whose options the value decides. */
  arraychanged: string;
  name: string;
  value: unknown;
  level?: number | string;
}

const FIELDS_AT_ONCE = 10;
const DOUBLE_TAP_MS = 1000;

/** A form whose fields come from a configuration document. */
@Component({
  selector: 'kv-form',
  imports: [FormFieldComponent, IonButton, NgTemplateOutlet, ReactiveFormsModule],
  templateUrl: './form.component.html',
  styleUrl: './form.component.scss',
  host: { '[class.with-bar]': '!!bar' },
})
export class FormComponent implements AfterViewInit, OnChanges, OnDestroy, OnInit {
  /** Read once, when the form is built. */
  @Input() config?: DynamicFormConfig;
  @Input() isLoading?: boolean;
  @Input() dataPreloadedCustomer?: PreloadedCustomer;
  /** Accepted and not read. */
  @Input() fieldsFormUpdate: FormField[] = [];
  /** The telephone line that the card names. */
  @Input() line?: string;
  @Input() infoFound = true;
  @Input() showBorder = true;
  /** A new record puts its value into the field of that name. */
  @Input() updateValuesInForm?: { key: string; value: unknown };
  /** A new record raises the field's "error_validation" once. */
  @Input() clearEmailError: PendingError = { name: '', value: false };

  @Output() readonly submitFormEvent = new EventEmitter<FormSubmitEvent>();
  @Output() readonly fieldsFormReadyEvent = new EventEmitter<FormField[]>();
  @Output() readonly clickOpenRequestPinEvent = new EventEmitter<true>();
  @Output() readonly changeSelectEvent = new EventEmitter<ChangeSelectEvent>();

  fieldsForm: FormField[] = [];
  form?: FormRecord<FormControl<unknown>>;
  /** A submission was refused. */
  invalid = false;
  chkConfirmSimcardChange = false;
  confirmFormWithCheckbox = false;
  readonly objectStructure: Record<string, unknown> = {};

  @ViewChildren(FormFieldComponent) private readonly rendered!: QueryList<FormFieldComponent>;
  @ViewChild('submit', { static: true }) private readonly submit!: TemplateRef<unknown>;
  protected readonly bar = inject(ActionBar, { optional: true });
  protected readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly takeTypedText = takeTypedText;
  private readonly changes = inject(ChangeDetectorRef);
  private readonly injector = inject(Injector);
  private readonly browserService = inject(BrowserService);
  private readonly sharedService = inject(SharedService);
  private building?: ReturnType<typeof setTimeout>;
  private sent?: { text: string; at: number };
  private receiving = false;

  protected drawn = 0;

  /** Default options come from the fields' widgets: before, the form isn't whole. */
  private get isDrawn(): boolean {
    return this.drawn >= this.fieldsForm.length;
  }

  ngOnInit(): void {
    this.bar?.add(this.submit);
  }

  ngAfterViewInit(): void {
    this.building = setTimeout(() => this.initializeForm());
  }

  ngOnChanges({ updateValuesInForm, clearEmailError }: SimpleChanges): void {
    if (updateValuesInForm && this.updateValuesInForm) {
      const { key, value } = this.updateValuesInForm;
      const control = this.form?.controls[key];
      control?.setValue(value);
      control?.markAsTouched();
    }
    if (clearEmailError && this.clearEmailError?.value) {
      this.form?.controls[this.clearEmailError.name]?.updateValueAndValidity();
    }
  }

  ngOnDestroy(): void {
    clearTimeout(this.building);
    this.bar?.remove(this.submit);
  }

  initializeForm(): void {
    const { formObjects, dataObjects, forms } = this.config ?? {};
    if (!formObjects?.length) return;
    this.confirmFormWithCheckbox = !forms?.['chkConfirmSimcardChange']?.show;
    this.fieldsForm = formObjects.map((object) => createField(object, dataObjects, () => this.clearEmailError));
    const form = new FormRecord<FormControl<unknown>>({}, { updateOn: 'blur' });
    // Fields of one name share a control. It follows the rules of the one that is shown.
    const shownFirst = [...this.fieldsForm].sort((left, right) => Number(right.visible) - Number(left.visible));
    for (const field of shownFirst) {
      if (field.showDependsOn) continue;
      form.addControl(field.name, field.control, { emitEvent: false });
      field.control = form.controls[field.name];
    }
    for (const control of new Set(this.fieldsForm.map((field) => field.control))) {
      control.registerOnChange(() => this.receive(control));
    }
    this.form = form;
    this.fieldsFormReadyEvent.emit(this.fieldsForm);
    this.draw();
  }

  submitForm(): void {
    const { form } = this;
    if (!form || !this.isDrawn || this.isLoading) return;
    // "Go" on the keyboard submits from within a field.
    this.host.querySelector<HTMLElement>('input:focus, textarea:focus')?.blur();
    form.markAllAsTouched();
    for (const field of this.rendered) field.updateIcons();
    if (form.invalid || !this.confirmFormWithCheckbox) {
      this.invalid = true;
      this.showFirstError();
      return;
    }
    const fields = this.fieldsForm.filter((field) => !this.isReplaced(field));
    const valueOf = (field: FormField) => form.controls[field.name]?.value;
    const body = buildBody(fields, valueOf, this.objectStructure);
    // The second tap of a double one. Who wants to send the same again looks at the answer first.
    const sent = JSON.stringify(body.dataForm);
    if (sent === this.sent?.text && Date.now() - this.sent.at < DOUBLE_TAP_MS) return;
    this.sharedService.clearErrors();
    this.submitFormEvent.emit({
      ...body,
      fields: this.fieldsForm,
      manualInputOCR: wasTypedByHand(fields, this.dataPreloadedCustomer, valueOf),
      object: this.objectStructure,
    });
    this.sent = { text: sent, at: Date.now() };
  }

  /** A value from a list: fields that depend on it come and go, and the screen loads the options that follow it. */
  changeSelectOpction(value: unknown, name: string): void {
    const control = this.form?.controls[name];
    const changed = !isEmpty(control?.value) && control?.value !== value;
    control?.setValue(value, { emitModelToViewChange: false });
    for (const field of this.fieldsForm.filter((one) => one.name === name)) {
      field.awaited = undefined;
      // What was chosen below belongs to the former value, also while the screen still loads or when it can't.
      if (changed && field.childrenChange) this.emptyChain(field.childrenChange);
      this.followChoice(field, value);
    }
  }

  /** Gives a field other options, which empties it and all below it. */
  changeChildresOpction({ children, childrens }: ChildOptions, above: string[] = []): void {
    if (above.includes(children)) return;
    for (const field of this.fieldsForm.filter(({ id }) => id === children)) {
      field.optionsSelect = withEmptyOption(field.label, childrens);
      field.children ??= childrenKey(childrens);
      if (this.takeAwaited(field)) continue;
      const { awaited } = field;
      this.empty(field);
      field.awaited = awaited;
      for (const below of [field.childrenChange, field.children]) {
        if (below) this.changeChildresOpction({ children: below, childrens: [] }, [...above, children]);
      }
      const value = childrens?.find((option) => option['default'] === true)?.value;
      if (isEmpty(value)) continue;
      field.control.setValue(value);
      this.onClickSelect(field);
    }
  }

  /** The list of a field was closed. */
  onClickSelect({ id, name }: Pick<FormField, 'id' | 'name'>): void {
    this.form?.controls[name]?.markAsTouched();
    for (const field of this.fieldsForm.filter((one) => one.id === id)) {
      field.statusInput = 'touched';
      void this.replaceFields(field);
    }
  }

  generateMaask(text: string | undefined, formObject: FormObject | undefined): string {
    return formatMask(text, String(findCharacteristic(formObject, 'mask')?.value ?? ''));
  }

  protected shows(name: string): boolean {
    return !!this.config?.forms?.[name]?.show;
  }

  protected headingOf(index: number): string | undefined {
    const { category } = this.fieldsForm[index];
    return category && category !== this.fieldsForm[index - 1]?.category ? category : undefined;
  }

  protected controlOf(field: FormField): FormControl<unknown> {
    return this.form?.controls[field.name] ?? field.control;
  }

  protected get canSubmit(): boolean {
    return this.isDrawn && !this.form?.invalid && !this.isLoading && this.confirmFormWithCheckbox;
  }

  protected get conditions(): { url?: string; label: string } {
    const parameters = this.config?.forms?.['chkConfirmSimcardChange']?.parameters;
    const find = (key: string) => parameters?.find((parameter) => parameter.key === key)?.value;
    return { url: find('url'), label: find('label') ?? '' };
  }

  protected confirm(checked: boolean): void {
    this.chkConfirmSimcardChange = checked;
    this.confirmFormWithCheckbox = checked;
  }

  /** The keyboard's "Go". The browser itself submits nothing while the button is disabled. */
  protected enter(event: Event): void {
    if (event.defaultPrevented || !(event.target instanceof HTMLInputElement)) return;
    event.preventDefault();
    if (!(event as KeyboardEvent).repeat) this.submitForm();
  }

  /** The link is part of the label, so it ticks the box as the rest of it does. */
  protected openConditions(event: Event, url: string): void {
    event.preventDefault();
    this.confirm(!this.chkConfirmSimcardChange);
    void this.browserService.open({ url, windowName: environment.pwa ? '_blank' : '_self' });
  }

  /** A long form shows its first fields at once, so that a slow phone doesn't stand still before it. */
  private draw(): void {
    this.drawn += FIELDS_AT_ONCE;
    this.changes.detectChanges();
    if (!this.isDrawn) {
      this.building = setTimeout(() => this.draw());
      return;
    }
    // The screen may have chosen for the retailer when the fields were ready.
    for (const field of this.fieldsForm.filter(isChoice)) this.followParent(field.name, field.control.value);
    void this.preload(this.fieldsForm);
  }

  private showFirstError(): void {
    const show = () => {
      const field = this.host.querySelector('kv-form-field.in-error');
      field?.scrollIntoView?.({ block: 'nearest' });
      field?.querySelector<HTMLElement>('input, textarea, button')?.focus({ preventScroll: true });
    };
    afterNextRender({ read: show }, { injector: this.injector });
  }

  /**
   * What the screen or a document writes into a field: it becomes what the field would give, and others follow it as
   * they follow a tap. A field that can't show the value stays empty, so that nothing unseen is sent.
   */
  private receive(control: FormControl<unknown>): void {
    const written = control.value;
    if (this.receiving || isEmpty(written)) return;
    const fields = this.fieldsForm.filter((field) => field.control === control);
    const field = fields.find(({ visible }) => visible) ?? fields[0];
    const value = toFieldValue(field, written, true);
    for (const one of fields) one.value = value;
    if (isChoice(field)) field.awaited = isEmpty(value) ? written : undefined;
    if (value !== written) {
      this.receiving = true;
      control.setValue(value);
      this.receiving = false;
    }
    if (isChoice(field)) {
      if (!isEmpty(value) && field.followed !== value) this.followChoice(field, value);
    } else if (isEmpty(value)) {
      control.markAsTouched();
    }
  }

  /** What was read from a document may be there before the options that hold it. */
  private takeAwaited(field: FormField): boolean {
    if (!findOption(field.optionsSelect, field.awaited)) return false;
    // The next list may have come before this one, and comes again now that its field is known.
    for (const next of this.fieldsForm.filter(({ id }) => id === field.childrenChange)) {
      next.awaited ??= next.control.value || undefined;
    }
    field.control.setValue(field.awaited);
    this.lock(field);
    return true;
  }

  private lock(field: FormField): void {
    if (field.disabledHasValue || (field.disabledExist && !this.infoFound)) field.control.disable();
  }

  /** Fields come, go or change places, and the screen loads the options that follow. Also without a tap. */
  private followChoice(field: FormField, value: unknown): void {
    const { childrenChange, levelChildren, name } = field;
    field.followed = value;
    this.followParent(name, value);
    void this.replaceFields(field);
    if (childrenChange)
      this.changeSelectEvent.emit({ arraychanged: childrenChange, name, value, level: levelChildren });
  }

  private followParent(name: string, value: unknown): void {
    const dependents = this.fieldsForm.flatMap((field) => {
      if (!field.showDependsOn) return [];
      // Of several values of one parent, the last one counts.
      const condition = field.dependsOn.map((entry) => entry.split('/')).findLast(([parent]) => parent === name);
      return condition ? [{ field, applies: (condition[1] ?? '') === String(value ?? '') }] : [];
    });
    // First those that go: one that comes may bear the same name.
    for (const { field, applies } of dependents) if (!applies) this.hide(field);
    for (const { field, applies } of dependents) if (applies) this.show(field);
  }

  private show(field: FormField): void {
    if (!this.form || field.visible) return;
    this.form.addControl(field.name, field.control);
    field.control = this.form.controls[field.name];
    this.fieldsFormReadyEvent.emit(this.fieldsForm);
    field.visible = true;
  }

  private hide(field: FormField): void {
    const wasVisible = field.visible;
    field.visible = false;
    if (!wasVisible || this.fieldsForm.some((other) => other.visible && other.control === field.control)) return;
    this.empty(field);
    field.control.markAsUntouched();
    field.control.markAsPristine();
    field.statusInput = 'untouched';
    this.form?.removeControl(field.name);
    this.fieldsFormReadyEvent.emit(this.fieldsForm);
    this.followParent(field.name, '');
  }

  /** A widget gives its value back on an empty write, so it's emptied first. */
  private empty(field: FormField): void {
    for (const rendered of this.rendered) if (rendered.control === field.control) rendered.clear();
    for (const other of this.fieldsForm) {
      if (other.control === field.control) Object.assign(other, { value: '', awaited: undefined, followed: undefined });
    }
    field.control.setValue('');
  }

  private emptyChain(id: string, above: string[] = []): void {
    for (const field of this.fieldsForm.filter((one) => one.id === id && !above.includes(id))) {
      this.empty(field);
      if (field.childrenChange) this.emptyChain(field.childrenChange, [...above, id]);
    }
  }

  /** The option chosen in a field may name the variant of another field that is to be shown. */
  private async replaceFields(field: FormField): Promise<void> {
    const option = findOption(field.optionsSelect, this.controlOf(field).value);
    const id = findCharacteristic(option, 'replaceFormObject')?.value;
    const tag = findCharacteristic(option, 'replaceFor')?.value;
    const variants = this.fieldsForm.filter((one) => id && one.id === id);
    // Nothing is replaced, and nothing typed is lost, when the list was only opened and closed.
    if (variants.every((variant) => variant.visible === (variant.replaceFor === tag))) return;
    for (const variant of variants) variant.visible = variant.replaceFor === tag;
    const shown = variants.filter(({ visible }) => visible);
    for (const variant of shown) {
      if (variant.disabled) variant.control.disable();
      else variant.control.enable();
      variant.control.setValidators(variant.validators);
      this.empty(variant);
      variant.control.markAsUntouched();
    }
    await this.preload(shown);
  }

  /** A hidden variant whose place another one has taken. */
  private isReplaced(field: FormField): boolean {
    const isOther = (other: FormField) => other.visible && other.id === field.id && other.control === field.control;
    return field.replaceFor !== undefined && !field.visible && this.fieldsForm.some(isOther);
  }

  /** Fills in what was read from the customer's document. */
  private async preload(fields: readonly FormField[]): Promise<void> {
    const { dataPreloadedCustomer: customer, form } = this;
    if (!customer?.validate || !form) return;
    for (const field of fields) {
      const control = form.controls[field.name];
      const read = customer.data.findLast(
        ({ key, value }) => value && (key === field.name || key === field.backend_property),
      );
      if (!control || isEmpty(read?.value) || this.isReplaced(field)) continue;
      field.statusInput = 'touched';
      control.setValue(field.mask === 'datetime' ? toFieldValue(field, read?.value) : read?.value);
      control.markAsTouched();
      if (!isEmpty(control.value)) this.lock(field);
      if (!isChoice(field)) continue;
      // What follows from the choice has to stand before the next fields are filled.
      this.changes.detectChanges();
      await Promise.resolve();
    }
  }
}
