/*
 * Shows an alert with a picture on top, optional texts and a row of buttons, each part drawn only
 * when its input is filled. The close icon either runs the caller's handler or dismisses the modal
 * around the component.
 */
import { Component, ElementRef, Input, inject } from '@angular/core';

import { AlertButtonsComponent } from './alert-buttons.component';
import { AlertButton } from './alert-options';

@Component({
  selector: 'kv-alert-image-modal',
  imports: [AlertButtonsComponent],
  template: `
    <div>
      @if (closeButton) {
        <button type="button" class="kv-plain-button close" aria-label="Cerrar" (click)="close()">
          <img src="assets/icons/close-white.svg" alt="" width="24" height="24" />
        </button>
      }
      @if (image) {
        <img class="picture" [src]="image" alt="" />
      }
      <div class="alert with-image">
        @if (message) {
          <h2 class="subtitle-1-bold kv-text-primary">{{ message }}</h2>
        }
        @if (description) {
          <p class="alert-text">{{ description }}</p>
        }
        @if (buttons?.length) {
          <kv-alert-buttons class="in-row" [buttons]="buttons" [expand]="undefined" />
        }
      </div>
    </div>
  `,
  styleUrl: './alerts.scss',
})
export class AlertImageModalComponent {
  @Input() image?: string;
  @Input() message?: string;
  @Input() description?: string;
  /**
   * An empty array draws no row at all.
   */
  @Input() buttons?: AlertButton[];
  /** True when the caller gave no handler: the icon then dismisses the alert. */
  @Input() closeButton?: (() => unknown) | boolean;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * A handler replaces the dismissal, so it has to close the alert itself. Without one, the
   * nearest ion-modal above this element is dismissed; outside a modal the tap has no effect.
   */
  protected close(): void {
    if (typeof this.closeButton === 'function') this.closeButton();
    else void this.element.closest('ion-modal')?.dismiss();
  }
}
