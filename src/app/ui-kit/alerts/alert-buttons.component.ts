/*
 * Draws a button for each entry, and a tap does no more than call that entry's handler, so an
 * entry without one does nothing.
 */
import { Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { AlertButton } from './alert-options';

/** The actions of an alert, one under another unless the alert lays them out itself. */
@Component({
  selector: 'kv-alert-buttons',
  imports: [IonButton],
  template: `
    @for (button of buttons ?? []; track $index) {
      <ion-button shape="round" color="secondary" [expand]="expand" [fill]="fill(button)" (click)="button.handler?.()">
        {{ button.text }}
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--kv-space-2);
      width: 100%;
    }
  `,
})
export class AlertButtonsComponent {
  @Input() buttons?: AlertButton[];
  /**
   * Undefined leaves the buttons at their own width, as the image alert needs for its row.
   */
  @Input() expand: 'block' | undefined = 'block';

  /**
   * The cast only satisfies the template's type: other strings pass through unchanged.
   */
  protected fill(button: AlertButton): 'solid' | 'outline' | 'clear' | undefined {
    return button.fill as 'solid' | 'outline' | 'clear' | undefined;
  }
}
