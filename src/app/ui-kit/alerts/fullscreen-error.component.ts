/*
 * Shows an error over the whole screen from configured parts, with the icon and texts in the
 * middle and the buttons after them. A text or icon needs its show flag to appear; the buttons
 * only need to be present.
 */
import { Component, Input } from '@angular/core';
import { IconComponent } from '@kit/icon/icon.component';

import { AlertButtonsComponent } from './alert-buttons.component';
import { AlertButton, ConfiguredAlertOptions } from './alert-options';

@Component({
  selector: 'kv-fullscreen-error',
  imports: [AlertButtonsComponent, IconComponent],
  template: `
    <div class="alert fullscreen kv-on-primary">
      <div class="middle">
        @if (icon?.icon?.show) {
          <kv-icon class="alert-icon" [src]="icon?.icon?.url" />
        }
        @if (message?.show) {
          <h1 class="title-1">{{ message?.label }}</h1>
        }
        @if (description?.show) {
          <p class="body">{{ description?.label }}</p>
        }
      </div>
      @if (buttons?.length) {
        <kv-alert-buttons [buttons]="buttons" />
      }
    </div>
  `,
  styleUrl: './alerts.scss',
})
export class FullscreenErrorComponent {
  @Input() icon?: ConfiguredAlertOptions['icon'];
  /**
   * Bound as plain text, so markup in the label would be visible as characters, unlike in the
   * sheet.
   */
  @Input() message?: ConfiguredAlertOptions['message'];
  @Input() description?: ConfiguredAlertOptions['description'];
  @Input() buttons?: AlertButton[];
}
