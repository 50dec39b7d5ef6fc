/*
 * Passes what a test driver does to the hidden twin on to the real input beside it. A change of
 * the twin copies its value, and focus on the twin moves to the real input. Both look the input up
 * anew each time, so it may be replaced in between.
 */
import { Component, ElementRef, Input, inject } from '@angular/core';

import { environment } from '@core/environment/environment';

/**
 * The method is optional because an Ionic element has it only once it is defined.
 */
type KitInput = HTMLElement & { value?: string | number | null; getInputElement?(): Promise<HTMLInputElement> };

/** Gives the input in it a hidden twin with a stable id, by which test drivers find it in automation builds. */
@Component({
  selector: 'kv-automation-input',
  template: `
    <ng-content />
    @if (automation) {
      <input
        #twin
        class="phantom-input"
        tabindex="-1"
        aria-hidden="true"
        [id]="'auto-' + idAuto"
        (change)="automatizationInpustsChange(twin.value)"
        (focus)="focusAutoInput()"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      width: 100%;
    }
    .phantom-input {
      width: 0.2px;
      height: 0.2px;
      padding: 0;
      border: 0;
      background: transparent;
      opacity: 0;
    }
  `,
  host: { class: 'automation-input' },
})
export class AutomationInputComponent {
  /**
   * With "pin" the twin's id is "auto-pin".
   */
  @Input() idAuto = 'auto';

  protected readonly automation = environment.automation;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  async automatizationInpustsChange(value: string): Promise<void> {
    const input = await this.textField();
    if (!input) return;
    input.value = value;
    // Masks and form controls listen to typing, not to the value.
    input.dispatchEvent(new Event('input', { bubbles: true }));
  }

  async focusAutoInput(): Promise<void> {
    (await this.textField())?.focus();
  }

  /**
   * Asks an Ionic field for its native input first, then looks for a plain one. Null makes both
   * callers do nothing.
   */
  private async textField(): Promise<HTMLInputElement | null> {
    const wrapped = this.element.querySelector<KitInput>('ion-input, ion-textarea, ion-searchbar');
    if (wrapped?.getInputElement) return wrapped.getInputElement();
    // The twin lies in the same element and must be left out, or it could be found as its own
    // target.
    return this.element.querySelector<HTMLInputElement>('input:not(.phantom-input), textarea');
  }
}
