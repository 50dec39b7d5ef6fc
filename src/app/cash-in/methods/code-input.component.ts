/*
 * Shows a code in separate boxes while one invisible field takes the typing. Each input event
 * cleans the text, writes it back to the field, keeps it and emits it; the boxes are drawn from
 * the kept code alone.
 */
import { Component, ElementRef, EventEmitter, Input, Output, afterNextRender, viewChild } from '@angular/core';

/** A one-time code, one box for each of its characters. Beneath the boxes it is one field, so that codes can be pasted. */
@Component({
  selector: 'kv-code-input',
  template: `
    <input
      #field
      type="text"
      autocomplete="one-time-code"
      aria-label="Código"
      [attr.inputmode]="allowNumbersOnly ? 'numeric' : 'text'"
      (input)="type(field)"
      (focus)="toEnd(field)"
      (click)="toEnd(field)"
    />
    @for (place of places; track $index) {
      <span aria-hidden="true" [class.next]="$index === code.length" [class.empty]="!code[$index]">{{ place }}</span>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: flex;
      justify-content: center;
      gap: var(--kv-space-2);
    }
    input {
      position: absolute;
      inset: 0;
      width: 100%;
      opacity: 0;
    }
    span {
      display: flex;
      align-items: center;
      justify-content: center;
      flex: 1;
      max-width: 44px;
      height: 48px;
      border: 1px solid var(--kv-line-strong);
      border-radius: var(--kv-radius-small);
      background: var(--kv-surface);
      font-size: 20px;
      font-weight: 650;
    }
    .empty {
      color: var(--kv-text-soft);
      font-weight: 400;
    }
    input:focus ~ .next {
      border-color: var(--ion-color-secondary);
      box-shadow: inset 0 0 0 1px var(--ion-color-secondary);
    }
  `,
})
export class CodeInputComponent {
  @Input() length = 6;
  @Input() allowNumbersOnly = true;
  @Input() isPasswordInput = false;
  @Input() placeholder = '';
  /**
   * Emits unfinished and empty codes too, so the listener has to check the length itself.
   */
  @Output() readonly kvChange = new EventEmitter<string>();

  protected code = '';

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    // A field that is still hidden takes no focus.
    afterNextRender(() => this.field().nativeElement.focus());
  }

  protected get places(): string[] {
    // With a length of 6 and the code '12' this gives '1', '2' and four placeholders. For a
    // password the two typed characters become bullets, but the emitted code keeps them as they
    // are.
    return Array.from({ length: this.length }, (_, place) => {
      if (!this.code[place]) return this.placeholder;
      return this.isPasswordInput ? '•' : this.code[place];
    });
  }

  protected type(field: HTMLInputElement): void {
    const unwanted = this.allowNumbersOnly ? /\D/g : /\s/g;
    // Unwanted characters go before the cut, or they would use up places: '12-34 567' becomes
    // '1234567' and then '123456'. Writing the result back keeps the hidden field and the boxes
    // the same.
    this.code = field.value = field.value.replace(unwanted, '').slice(0, this.length);
    this.kvChange.emit(this.code);
  }

  /** The boxes show no cursor: typing goes on, and deleting begins, at the last character. */
  protected toEnd(field: HTMLInputElement): void {
    field.setSelectionRange(field.value.length, field.value.length);
  }
}
