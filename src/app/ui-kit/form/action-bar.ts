import { Injectable, TemplateRef, signal } from '@angular/core';

/** The bar under the thumb. A frame that has one provides this, and each form within it puts its button there. */
@Injectable()
export class ActionBar {
  readonly buttons = signal<readonly TemplateRef<unknown>[]>([]);

  add(button: TemplateRef<unknown>): void {
    this.buttons.update((buttons) => [...buttons, button]);
  }

  remove(button: TemplateRef<unknown>): void {
    this.buttons.update((buttons) => buttons.filter((other) => other !== button));
  }
}
