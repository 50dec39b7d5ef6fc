/*
 * Renders a fixed message with an alert icon and a retry button, and hands the retry to its parent
 * through an output. It loads nothing itself, so the parent must start the new load and take this
 * element away. The alert role on the host lets screen readers announce the message when it
 * appears.
 */
import { Component, EventEmitter, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IconComponent } from '@kit/icon/icon.component';

/** In place of a report that could not be loaded. */
@Component({
  selector: 'kv-error-state',
  imports: [IconComponent, IonButton],
  template: `
    <p><kv-icon src="assets/icons/alert.svg" /> Error en carga de información</p>
    <ion-button fill="clear" (click)="kvRetry.emit()">Intentar de nuevo</ion-button>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: var(--kv-space-2);
      padding: var(--kv-space-5) var(--kv-space-4) var(--kv-space-3);
      border-radius: var(--kv-radius);
      background: var(--kv-surface);
      box-shadow: var(--kv-shadow);
    }
    p {
      display: flex;
      align-items: center;
      gap: var(--kv-space-2);
      font-weight: 600;
    }
    kv-icon {
      flex: none;
      width: 24px;
      height: 24px;
    }
  `,
  host: { role: 'alert', class: 'kv-fade-in' },
})
export class ErrorStateComponent {
  /**
   * Carries no value: the parent has to know which load to repeat.
   */
  @Output() readonly kvRetry = new EventEmitter<void>();
}
