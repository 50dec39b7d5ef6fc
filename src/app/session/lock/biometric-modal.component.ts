/*
 * Gives a retailer whose unlock failed two ways on: asking the device again or signing out.
 * BiometricService opens this modal under a fixed id and lifts its lock once the modal is
 * dismissed, so closing it is what frees the app. Both buttons go through one shared guard.
 */
import { Component, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ModalController } from '@ionic/angular/modal-controller';

import { FormObject } from '@core/config/configuration-document';
import { onBack } from '@core/modals/on-back';
import { OneAtATime } from '@core/one-at-a-time';
import { IconComponent } from '@kit/icon/icon.component';

import { LogoutService } from '../auth/logout.service';
import { BiometricService } from './biometric.service';

type Texts = Awaited<ReturnType<BiometricService['getConfigBiometrics']>>;

/** The way out of both doors is there also when the texts can't be read. */
const withoutTexts: Pick<Texts, 'actions'> & { form: Record<string, FormObject> } = {
  actions: {
    retry: { show: true, label: 'Intentar de nuevo' },
    closeSession: { show: true, label: 'Cerrar sesión' },
    sessionActivate: undefined,
    sessionSkip: undefined,
  },
  form: {},
};

/** After a failed unlock: try again or sign out. */
@Component({
  selector: 'kv-biometric-modal',
  imports: [IconComponent, IonButton],
  templateUrl: './biometric-modal.component.html',
  styleUrl: './biometric-modal.component.scss',
})
export class BiometricModalComponent implements OnInit {
  /**
   * Undefined until the texts have been read or have failed to load.
   */
  protected config?: Pick<Texts, 'actions'> & { form: Partial<Texts['form']> };
  protected readonly taps = new OneAtATime();

  private readonly biometricService = inject(BiometricService);
  private readonly logoutService = inject(LogoutService);
  private readonly modalController = inject(ModalController);

  constructor() {
    // Else the key would reach the screens beneath.
    onBack(() => undefined);
  }

  async ngOnInit(): Promise<void> {
    this.config = await this.biometricService.getLockTexts().catch(() => withoutTexts);
  }

  protected async retry(): Promise<void> {
    await this.taps.run(async () => {
      try {
        await this.biometricService.verify();
      } catch {
        // A failed try leaves the modal open and the lock on, and the retailer can choose again.
        return;
      }
      // The watch starts again here, since the failed login ended without starting it.
      this.biometricService.idleWatch();
      await this.close('clear-bloked');
    });
  }

  protected async closeSession(): Promise<void> {
    // The modal closes through the callback handed to the logout, not when the button is tapped.
    await this.taps.run(() => this.logoutService.logout(() => this.close()));
  }

  /**
   * The id must match the one that showFailedUnlock gives.
   */
  private async close(data?: string): Promise<void> {
    await this.modalController.dismiss(data, undefined, 'biometric-modal-options');
  }
}
