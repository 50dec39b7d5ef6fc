/*
 * Draws an icon, a title and a subtitle, centred on a card, each from its own configuration
 * object. A part whose object is missing or has no show is left out, so without inputs only the
 * empty card remains.
 */
import { Component, Input } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';

/** In place of a list that has nothing to show. */
@Component({
  selector: 'kv-empty-state',
  template: `
    @if (icon?.show) {
      <div class="kv-round-icon">
        @if (icon?.icon?.show) {
          <img [src]="icon?.icon?.url" alt="" width="50" height="50" />
        }
      </div>
    }
    @if (title?.show) {
      <h2 class="title-2">{{ title?.show_label ? title?.label : '' }}</h2>
    }
    @if (subtitle?.show) {
      <p class="body-2">{{ subtitle?.show_label ? subtitle?.label : '' }}</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: var(--kv-space-2);
      padding: var(--kv-space-6) var(--kv-space-5);
      border-radius: var(--kv-radius);
      background: var(--kv-surface);
      box-shadow: var(--kv-shadow);
      text-align: center;
    }
    .kv-round-icon {
      width: 88px;
      height: 88px;
      margin-bottom: var(--kv-space-2);
    }
    img {
      width: 50px;
      height: 50px;
    }
    p {
      color: var(--kv-text-soft);
    }
  `,
})
export class EmptyStateComponent {
  /**
   * Has two switches: the outer show draws the round frame, the inner icon.show the picture within
   * it.
   */
  @Input() icon?: FormObject;
  /**
   * With show but no show_label the heading is still drawn, though empty. The subtitle follows the
   * same rule.
   */
  @Input() title?: FormObject;
  @Input() subtitle?: FormObject;
}
