import { Component, ElementRef, Input, booleanAttribute, inject } from '@angular/core';

import { BadgeComponent } from '@kit/badge/badge.component';
import { IconComponent } from '@kit/icon/icon.component';

/**
 * The row of every list. Screens listen to its click.
 *
 *     <div class="kv-list">
 *       <kv-row icon="…" label="Depósito" showArrow (click)="open()" />
 *       <kv-row initials="AM" label="Ana Mora" detail="10:32 AM" amount="C$120.00" (click)="open()" />
 *       <kv-row label="Huella digital" [switched]="isOn" (click)="toggle()" />
 *     </div>
 *
 * What these inputs can't say goes into its slots: `icon`, `label`, `detail` and `end`.
 */
@Component({
  // Automation finds the rows of menus as "kv-item".
  selector: 'kv-row, kv-item',
  imports: [BadgeComponent, IconComponent],
  template: `
    @if (icon || initials) {
      <span class="kv-round-icon" aria-hidden="true">
        @if (icon) {
          <kv-icon [src]="icon" />
        } @else {
          {{ initials }}
        }
      </span>
    } @else {
      <ng-content select="[icon]" />
    }
    <span class="text">
      <span class="label">
        @if (label) {
          {{ label }}
        } @else {
          <ng-content select="[label]" />
        }
      </span>
      <span class="detail">{{ detail }}<ng-content select="[detail]" /></span>
    </span>
    @if (amount || badge) {
      <span class="end">
        @if (amount) {
          <span class="amount">{{ amount }}</span>
        }
        @if (badge) {
          <kv-badge [color]="badgeColor">{{ badge }}</kv-badge>
        }
      </span>
    }
    <ng-content select="[end]" />
    @if (switched !== undefined) {
      <span class="switch" [class.on]="switched"></span>
    }
    @if (showArrow) {
      <kv-icon class="arrow" src="assets/icons/short-arrow.svg" />
    }
  `,
  styleUrl: './row.component.scss',
  host: {
    '[class.white]': "color === 'white'",
    '[class.primary]': "color === 'primary'",
    '[class.tappable]': 'tappable',
    '[class.flush]': '!padding',
    '[attr.role]': "!tappable ? null : switched === undefined ? 'button' : 'switch'",
    '[attr.aria-checked]': 'tappable ? switched : null',
    '[attr.tabindex]': 'tappable ? 0 : null',
    '(keydown.enter)': 'press($event)',
    '(keydown.space)': 'press($event)',
  },
})
export class RowComponent {
  @Input() icon?: string;
  /** In place of an icon. */
  @Input() initials?: string;
  @Input() label?: string;
  /** The soft second line. */
  @Input() detail?: string;
  @Input() amount?: string;
  /** A state in a word, below the amount where there is one. */
  @Input() badge?: string;
  @Input() badgeColor?: string;
  /** Makes the row a switch, which its screen turns. */
  @Input() switched?: boolean;
  @Input({ transform: booleanAttribute }) showArrow = false;
  /** Off for a row that only tells something. */
  @Input({ transform: booleanAttribute }) tappable = true;
  /** Off where what holds the row has its own. */
  @Input({ transform: booleanAttribute }) padding = true;
  @Input() color?: 'primary' | 'white' | string;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected press(event: Event): void {
    if (!this.tappable || event.target !== this.element) return;
    event.preventDefault();
    this.element.click();
  }
}
