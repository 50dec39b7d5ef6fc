/*
 * A form field whose list of options narrows as the user types. tapField or type opens the list,
 * ionChangeInputs refills optionsSimilars from the letters, and chosen puts the picked option's
 * name into the box. The text in valueInput is kept apart from the choice in value and select, so
 * the methods here bring the two back into step when the options, the value or the open state
 * change.
 */
import { Component, ElementRef, SimpleChanges, forwardRef, inject, viewChild } from '@angular/core';
import { IconComponent } from '@kit/icon/icon.component';

import { ChoiceOption } from './choice-option';
import { isEmpty, provideFormWidget } from './form-widget';
import { OptionsListComponent } from './options-list.component';
import { OptionsWidget } from './options-widget';

const MOST_SUGGESTIONS = 10;

@Component({
  selector: 'kv-select-input-form',
  imports: [IconComponent, OptionsListComponent],
  templateUrl: './select-input-form.component.html',
  styleUrl: './field.scss',
  host: { '[attr.id]': 'id || null', '[class.open]': 'isOpenOptions' },
  providers: provideFormWidget(forwardRef(() => SelectInputFormComponent)),
})
export class SelectInputFormComponent extends OptionsWidget {
  valueInput = '';
  optionsSimilars: ChoiceOption[] = [];

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly box = viewChild.required<ElementRef<HTMLInputElement>>('box');

  protected get shownOptions(): readonly ChoiceOption[] {
    return this.optionsSimilars;
  }

  override ngOnChanges(changes: SimpleChanges): void {
    super.ngOnChanges(changes);
    if (changes['options']) {
      this.valueInput = '';
      this.optionsSimilars = this.findSimilarWords(this.options, '');
    }
    // Must follow the reset above: new options blank the text, and the name of a choice that still
    // stands is then put back.
    if (changes['options'] || changes['value']) this.showChoice();
  }

  override writeValue(value: unknown): void {
    super.writeValue(value);
    // An empty value leaves the text alone, so a write of '' does not wipe letters that are being
    // typed.
    if (!isEmpty(value)) this.showChoice();
  }

  override clear(): void {
    super.clear();
    this.valueInput = '';
  }

  override toogleOptions(): void {
    // Runs before the base class changes the state, so a list about to open starts unfiltered,
    // whatever text the box still shows.
    if (!this.isOpenOptions) this.optionsSimilars = this.findSimilarWords(this.options, '');
    super.toogleOptions();
    // Typed letters without a choice would look like an answer.
    if (!this.isOpenOptions && isEmpty(this.value)) this.valueInput = '';
  }

  ionChangeInputs(event: { detail: { value?: string | null } }): void {
    const text = event.detail.value ?? '';
    this.valueInput = text;
    // New letters undo the choice only while the list is open; the form and kvChange then hold ''
    // until an option is picked.
    if (this.isOpenOptions) {
      this.clearChoice();
      this.tellChange('');
      this.kvChange.emit('');
    }
    this.status = 'touched';
    this.optionsSimilars = this.findSimilarWords(this.options, text);
    // Letters with a match make row 0 active; an empty box or no match gives -1.
    this.activeIndex = text && this.optionsSimilars.length ? 0 : -1;
  }

  /**
   * Matches anywhere in the name, ignoring case, and keeps the given order. Of 40 options an empty
   * text returns the first ten.
   */
  findSimilarWords(options: readonly ChoiceOption[] | null | undefined, text: string): ChoiceOption[] {
    const sought = text.toLowerCase();
    const similar: ChoiceOption[] = [];
    for (const option of options ?? []) {
      if (!sought || option.name?.toLowerCase().includes(sought)) similar.push(option);
      if (similar.length === MOST_SUGGESTIONS) break;
    }
    return similar;
  }

  protected type(text: string): void {
    if (!this.isOpenOptions) this.toogleOptions();
    this.ionChangeInputs({ detail: { value: text } });
  }

  protected tapField(): void {
    this.toogleOptions();
    if (!this.isOpenOptions) return;
    const box = this.box().nativeElement;
    box.focus();
    // The next letter starts a new search.
    box.select();
    // Leaves room for the list above the screen's keyboard.
    this.element.nativeElement.scrollIntoView?.({ block: 'start' });
  }

  protected override chosen(option: ChoiceOption): void {
    this.valueInput = isEmpty(option.value) ? '' : (option.name ?? '');
  }

  private clearChoice(): void {
    this.value = '';
    this.select = this.find('');
  }

  private showChoice(): void {
    if (!isEmpty(this.select?.value)) this.valueInput = this.select?.name ?? '';
  }
}
