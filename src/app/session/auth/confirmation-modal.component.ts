/*
 * Puts a yes-or-no question in a modal and runs the logout when the main button is tapped. Its
 * texts and icon come from whoever opens it. The main button hands LogoutService a callback that
 * dismisses this modal, so the service decides when it closes; the second button dismisses it
 * directly.
 */
import { Component, Input, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ModalController } from '@ionic/angular/modal-controller';

import { OneAtATime } from '@core/one-at-a-time';
import { IconComponent } from '@kit/icon/icon.component';

import { LogoutService } from './logout.service';

/** Asks whether to sign out. */
@Component({
  selector: 'kv-confirmation-modal',
  imports: [IconComponent, IonButton],
  template: `
    <section class="kv-result">
      <kv-icon [src]="icon" />
      <h2>{{ message }}</h2>
      <p>{{ description }}</p>
    </section>
    <ion-button expand="block" [disabled]="taps.running" (click)="logout()">{{ mainButton }}</ion-button>
    <ion-button expand="block" fill="outline" [disabled]="taps.running" (click)="close()">{{
      secondaryButton
    }}</ion-button>
  `,
  styles: `
    :host {
      position: static;
      display: flex;
      flex-direction: column;
      gap: var(--kv-space-2);
      contain: none;
      padding: var(--kv-space-4);
    }
  `,
})
export class ConfirmationModalComponent {
  @Input() icon = '';
  @Input() message = '';
  @Input() description = '';
  @Input() mainButton = '';
  @Input() secondaryButton = '';
  /** Reported with the logout. */
  @Input() method?: string;

  /**
   * Its `running` flag disables both buttons, so the modal can't be cancelled by a tap while a
   * logout is under way.
   */
  protected readonly taps = new OneAtATime();

  private readonly logoutService = inject(LogoutService);
  private readonly modalController = inject(ModalController);

  protected logout(): Promise<void> {
    return this.taps.run(() => this.logoutService.logout(() => this.close(), this.method));
  }

  /**
   * The third argument is the overlay's id and must equal the one LogoutService creates the modal
   * with, or the dismissal won't find it.
   */
  protected close(): Promise<boolean> {
    return this.modalController.dismiss('closeModal', undefined, 'confirmationModal');
  }
}
