import { Component, ElementRef, Input, inject } from '@angular/core';

import { picture } from '@core/images/picture';

/** The build puts every file that this may name into the app's first script. */
declare const require: (file: string) => string;

const drawn = new Map<string, Element | null>();

/** One of the app's own icons, by its address. */
function ownIcon(address: string): Element | null {
  const known = drawn.get(address);
  if (known !== undefined) return known;
  const template = document.createElement('template');
  const [, name] = /^assets\/icons\/([\w-]+)\.svg$/.exec(address) ?? [];
  try {
    if (name) template.innerHTML = require(`../../../assets/icons/${name}.svg`);
  } catch {
    // The app has none of that name.
  }
  drawn.set(address, template.content.firstElementChild);
  return template.content.firstElementChild;
}

/**
 * An icon by its address, as the configuration names it: `<kv-icon [src]="action.icon?.url" />`, in the size that the
 * style sheet gives it. The app's own are drawn as elements: as a picture, each would cost a slow phone a whole frame.
 */
@Component({
  selector: 'kv-icon',
  template: '',
  host: { '[attr.role]': "alt ? 'img' : null", '[attr.aria-label]': 'alt || null' },
})
export class IconComponent {
  /** For who doesn't see it; none where a text beside it says the same. */
  @Input() alt?: string;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  @Input() set src(address: string | undefined) {
    this.element.replaceChildren(...(address ? [ownIcon(address)?.cloneNode(true) ?? picture(address)] : []));
  }
}
