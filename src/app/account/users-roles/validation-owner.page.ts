/*
 * Sends the request that records this device as the owner's, as soon as the view has entered.
 * There is no template: the user sees only a loading state and then a toast. Both outcomes close
 * the modals before the toast, so the journey ends here either way.
 */
import { Component, inject } from '@angular/core';

import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { SharedService } from '@core/feedback/shared.service';
import { unlessDone } from '@core/http/done-after-all';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { StepScreen } from '@journey/step-screen';
import { AuthService } from '@session/auth/auth.service';
import { BiometricService } from '@session/lock/biometric.service';
import { ValidationOwnerService } from './validation-owner.service';

/** The last step of the owner's verification. It has nothing to ask: it records this phone as the owner's. */
@Component({
  selector: 'kv-validation-owner',
  template: '',
})
export class ValidationOwnerPage extends StepScreen {
  private readonly authService = inject(AuthService);
  private readonly biometricService = inject(BiometricService);
  private readonly ocrDocumentScanService = inject(OcrDocumentScanService);
  private readonly sharedService = inject(SharedService);
  private readonly validationOwnerService = inject(ValidationOwnerService);

  /** Not before: a modal that is still opening can't be closed. */
  async ionViewDidEnter(): Promise<void> {
    // Opened by its address, no photos lead to it.
    if (!this.currentComponent) await this.router.navigateByUrl('/', { replaceUrl: true });
    else await this.taps.run(() => this.validate());
  }

  private async validate(): Promise<void> {
    try {
      // If sending fails, the second function asks for a fresh profile and looks for this device
      // in it. A request whose answer was lost can then still count as a success.
      await this.sharedService.whileLoading(() =>
        unlessDone(
          () => this.send(),
          () => this.validationOwnerService.isOwnersDevice(true),
        ),
      );
    } catch (error) {
      // Closed on a failure too, so there is no open step to try again from.
      await this.modalsService.closeAll();
      await this.tell(resultOf(error)?.result_message?.value || UNEXPECTED_ERROR, 'error');
      return;
    }
    await this.modalsService.closeAll();
    // From now on it lists this phone.
    void this.authService.getProfile(true).catch(() => undefined);
    // Doesn't wait for the profile requested above, whose failure is ignored because the device is
    // already recorded.
    await this.tell('Tu identidad se autentico exitosamente', 'success');
  }

  private async send(): Promise<void> {
    // The request id ties this to the scanned document. The device id comes from the same
    // getDeviceId that isOwnersDevice compares with, so the recorded device can be found again.
    await this.validationOwnerService.sendValidationOwner({
      requestId: this.ocrDocumentScanService.requestId,
      userType: 'owner',
      verifiedType: 'OCR',
      ownerDevice: await this.biometricService.getDeviceId(),
    });
  }

  /**
   * Resolves once the toast is presented, not when it has gone.
   */
  private async tell(message: string, type: 'success' | 'error'): Promise<void> {
    const toast = await this.sharedService.createToast({ message, type, showIcon: true });
    await toast.present();
  }
}
