/*
 * Draws a list row from inputs or, where the icon or label input is empty, from projected content.
 * The other inputs turn into host classes, an arrow and keyboard access. Pressing Enter is turned
 * into a click on the host, so a screen needs no key handler of its own.
 */
import { Component, ElementRef, Input, inject } from '@angular/core';

/** A list row. Screens listen to its click. */
@Component({
  selector: 'kv-item',
  template: `
    @if (icon) {
      <img [src]="icon" alt="" />
    } @else {
      <ng-content select="[icon]" />
    }
    <span class="label">
      @if (label) {
        {{ label }}
      } @else {
        <ng-content select="[label]" />
      }
    </span>
    @if (showArrow) {
      <img src="assets/icons/short-arrow.svg" alt="" />
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--kv-space-3);
      padding: var(--kv-space-4) 0;
      color: var(--ion-color-primary);
      cursor: pointer;
    }
    :host(.padding) {
      padding: var(--kv-space-4);
    }
    :host(.white) {
      background: var(--kv-surface);
    }
    :host(.primary) {
      background: var(--ion-color-primary);
      color: #ffffff;
    }
    .label {
      flex: 1;
      min-width: 0;
      font-size: 16px;
      font-weight: 550;
    }
    img {
      flex: none;
      width: 24px;
      height: 24px;
    }
  `,
  host: {
    '[class.padding]': 'padding',
    '[class.white]': "color === 'white'",
    '[class.primary]': "color === 'primary'",
    // A row with an arrow leads somewhere, also for those who don't tap.
    '[attr.role]': "showArrow ? 'button' : null",
    '[attr.tabindex]': 'showArrow ? 0 : null',
    '(keydown.enter)': 'element.click()',
  },
})
export class ItemComponent {
  @Input() icon?: string;
  @Input() label?: string;
  /**
   * No boolean transform is applied, so bind it as [showArrow]="true": a bare attribute arrives as
   * an empty string, which counts as false.
   */
  @Input() showArrow?: boolean;
  @Input() padding?: boolean;
  /**
   * Just 'white' and 'primary' add a class; another string leaves the host's default colours.
   */
  @Input() color?: 'primary' | 'white' | string;

  protected readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
}
