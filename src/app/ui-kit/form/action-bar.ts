import { Injectable, TemplateRef, signal } from '@angular/core';

/** The bar under the thumb. A frame that has one provides this, and a form within it puts its button there. */
@Injectable()
export class ActionBar {
  readonly content = signal<TemplateRef<unknown> | undefined>(undefined);
}
