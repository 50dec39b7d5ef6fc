/*
 * Shows an alert as a sheet from configured parts, each of which carries its own show flag. A part
 * that is absent or has no true flag is left out, even if it has a label or an address.
 */
import { Component, Input } from '@angular/core';
import { IconComponent } from '@kit/icon/icon.component';

import { AlertButtonsComponent } from './alert-buttons.component';
import { AlertButton, ConfiguredAlertOptions, SheetCloseButton } from './alert-options';

@Component({
  selector: 'kv-alart-sheet-modal',
  imports: [AlertButtonsComponent, IconComponent],
  template: `
    <div class="alert sheet">
      @if (closeButton?.show) {
        <button type="button" class="kv-plain-button close" aria-label="Cerrar" (click)="closeButton?.handler?.()">
          <img [src]="closeButton?.icon" alt="" width="24" height="24" />
        </button>
      }
      @if (icon?.icon?.show) {
        <kv-icon class="alert-icon" [src]="icon?.icon?.url" />
      }
      @if (message?.show) {
        <!-- The only text with markup; the binding takes scripts and event attributes out. -->
        <h2 class="title-2" [innerHTML]="message?.label"></h2>
      }
      @if (description?.show) {
        <p class="alert-text">{{ description?.label }}</p>
      }
      @if (buttons?.length) {
        <kv-alert-buttons [buttons]="buttons" />
      }
    </div>
  `,
  styleUrl: './alerts.scss',
})
export class AlertSheetModalComponent {
  /**
   * Nested twice: the inner icon holds both the flag and the address.
   */
  @Input() icon?: ConfiguredAlertOptions['icon'];
  @Input() message?: ConfiguredAlertOptions['message'];
  @Input() description?: ConfiguredAlertOptions['description'];
  @Input() buttons?: AlertButton[];
  /**
   * Needs show to be true to appear. The tap only calls the handler; without one the sheet stays
   * open, unlike the image alert, which then dismisses itself.
   */
  @Input() closeButton?: SheetCloseButton;
}
