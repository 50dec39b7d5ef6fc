/*
 * Draws one of three views: skeletons while loading, a retry notice after a failure, or a header
 * above a strip of projected cards. The parent owns the data and sets the flags, and taps on retry
 * or on the view-all button go back to it as outputs. Icon, title and button in the header each
 * depend on the show setting of their own configuration.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';

import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';

/** The frame of a best-seller carousel: title, the way to the whole catalogue, and a row of cards. */
@Component({
  selector: 'kv-best-sellers-section',
  imports: [IconComponent, LoadFailedComponent, SkeletonComponent],
  template: `
    @if (loading) {
      <kv-skeleton height="24px" width="50%" />
      <div class="kv-strip">
        @for (card of [1, 2, 3, 4]; track card) {
          <kv-skeleton [height]="cardHeight" width="112px" border="16px" />
        }
      </div>
    } @else if (failed) {
      <kv-load-failed class="kv-card" [message]="failedMessage" (kvRetry)="kvRetry.emit()" />
    } @else {
      <header>
        @if (icon?.show) {
          <kv-icon [src]="icon?.icon?.url" />
        }
        @if (title?.show) {
          <h2 class="subtitle-1-bold">{{ title?.label }}</h2>
        }
        @if (viewAll?.show) {
          <button type="button" class="kv-plain-button" (click)="viewAllClick.emit()">{{ viewAll?.label }}</button>
        }
      </header>
      <div class="kv-strip"><ng-content /></div>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    header {
      display: flex;
      align-items: center;
      gap: var(--kv-space-2);
      min-height: var(--kv-touch);
    }
    h2 {
      line-height: 1.2;
    }
    kv-icon {
      flex: none;
      width: 24px;
      height: 24px;
    }
    .kv-plain-button {
      flex: none;
      margin-inline-start: auto;
      color: var(--ion-color-secondary);
      font-size: 15px;
      font-weight: 650;
      white-space: nowrap;
    }
    kv-skeleton + .kv-strip {
      margin-top: var(--kv-space-3);
    }
  `,
})
export class BestSellersSectionComponent {
  /**
   * Checked before failed, so skeletons win if both are true. The parent creates the projected
   * cards even while the strip is not drawn, so its bindings must cope with absent data.
   */
  @Input() loading = false;
  @Input() failed = false;
  @Input() failedMessage = '';
  /**
   * Applies to the skeleton cards, not to the projected ones; the package carousel passes 140px
   * instead.
   */
  @Input() cardHeight = '92px';
  @Input() icon?: FormObject;
  @Input() title?: FormObject;
  @Input() viewAll?: ConfigAction;
  @Output() readonly kvRetry = new EventEmitter<void>();
  /**
   * Reports just the tap; the parent decides where it leads and what is tracked.
   */
  @Output() readonly viewAllClick = new EventEmitter<void>();
}
