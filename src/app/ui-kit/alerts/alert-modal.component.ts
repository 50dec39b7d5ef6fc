/*
 * Shows the plain alert: an optional icon, title, description and buttons, all taken as ready
 * texts with no flags for showing them.
 */
import { Component, Input } from '@angular/core';
import { IconComponent } from '@kit/icon/icon.component';

import { AlertButtonsComponent } from './alert-buttons.component';
import { AlertButton } from './alert-options';

@Component({
  selector: 'kv-alert-modal',
  imports: [AlertButtonsComponent, IconComponent],
  template: `
    <div class="alert">
      @if (icon) {
        <kv-icon class="alert-icon" [src]="icon" />
      }
      @if (message) {
        <h2 class="title-2">{{ message }}</h2>
      }
      @if (description) {
        <div class="alert-text">
          <p>{{ description }}</p>
          @for (line of descriptionItems ?? []; track $index) {
            <p>{{ line }}</p>
          }
        </div>
      }
      @if (buttons?.length) {
        <kv-alert-buttons [buttons]="buttons" />
      }
    </div>
  `,
  styleUrl: './alerts.scss',
})
export class AlertModalComponent {
  @Input() icon?: string;
  @Input() message?: string;
  @Input() description?: string;
  /**
   * Drawn inside the description's block, so these lines appear only together with a description.
   * Each becomes a paragraph of its own, in the given order.
   */
  @Input() descriptionItems?: string[];
  /**
   * Undefined and an empty array both leave the button area out.
   */
  @Input() buttons?: AlertButton[];
}
