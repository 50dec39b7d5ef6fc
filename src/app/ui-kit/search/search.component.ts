/*
 * Wraps a native search input and its icon in the automation wrapper and hands what is typed to
 * the parent. Each input event emits the box's whole text, without delay or trimming, so a parent
 * that queries a server has to space out its calls itself. Enter emits nothing: it takes the focus
 * off the box, which also puts an on-screen keyboard away.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';

import { AutomationInputComponent } from '@kit/automation-input/automation-input.component';
import { IconComponent } from '@kit/icon/icon.component';

/** The search field above a list. */
@Component({
  selector: 'kv-search',
  imports: [AutomationInputComponent, IconComponent],
  template: `
    <kv-automation-input [idAuto]="idAuto">
      <kv-icon [src]="icon || 'assets/icons/search.svg'" />
      <input
        #box
        class="kv-field"
        type="search"
        enterkeyhint="search"
        autocomplete="off"
        [attr.inputmode]="inputMode"
        [value]="value ?? ''"
        [placeholder]="placeholder ?? ''"
        [attr.aria-label]="placeholder || 'Buscar'"
        (input)="kvSearch.emit(box.value)"
        (keydown.enter)="box.blur()"
      />
    </kv-automation-input>
  `,
  styles: `
    :host {
      display: block;
      position: relative;
    }
    kv-icon {
      position: absolute;
      top: 16px;
      left: var(--kv-space-4);
      width: 24px;
      height: 24px;
      pointer-events: none;
    }
    input {
      padding-inline-start: 52px;
    }
  `,
})
export class SearchComponent {
  @Input() icon?: string;
  /**
   * Doubles as the accessible name; when it is absent or empty, that name is 'Buscar'.
   */
  @Input() placeholder?: string;
  /** What stands in it at first. */
  @Input() value?: string;
  /** The keyboard, where only numbers are searched. */
  @Input() inputMode?: 'numeric' | 'tel';
  @Input() idAuto = 'search';
  /** The text, with each letter. */
  @Output() readonly kvSearch = new EventEmitter<string>();
}
