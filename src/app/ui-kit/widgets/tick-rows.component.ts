/*
 * Draws one checkbox row per option and leaves the state to its parent. A tap only emits the
 * option through tapped; the parent works out the new list, for which toggled serves, and hands it
 * back through ticked.
 */
import { Component, input, output } from '@angular/core';

import { ChoiceOption } from './choice-option';

let instances = 0;

/** The list without the value, or with it at the end. */
export const toggled = (ticked: readonly unknown[], value: unknown): unknown[] =>
  ticked.includes(value) ? ticked.filter((entry) => entry !== value) : [...ticked, value];

@Component({
  selector: 'kv-tick-rows',
  template: `
    <div class="rows">
      @for (item of items(); track $index) {
        <div class="row" [class.chosen]="ticked().includes(item.value)" [class.disabled]="disabled()">
          <label [for]="group + '-' + $index">{{ item.name }}</label>
          <input
            type="checkbox"
            [id]="group + '-' + $index"
            [checked]="ticked().includes(item.value)"
            [disabled]="disabled()"
            (change)="tapped.emit(item)"
          />
        </div>
      }
    </div>
  `,
  styleUrl: './choices.scss',
})
export class TickRowsComponent {
  readonly items = input<ChoiceOption[] | null>();
  readonly ticked = input.required<readonly unknown[]>();
  readonly disabled = input(false);
  readonly tapped = output<ChoiceOption>();

  /**
   * The counter gives each instance its own prefix, so labels find their own boxes: the second
   * instance's first row is kv-ticks-2-0.
   */
  protected readonly group = `kv-ticks-${++instances}`;
}
