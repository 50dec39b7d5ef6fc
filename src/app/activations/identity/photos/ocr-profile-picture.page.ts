/*
 * Takes a photo of the customer's face, has it judged and repeats until it is accepted, the
 * attempts run out or no photo comes. takeOcrPicture drives this by calling itself after a
 * refusal, with attemptsSelfies as the count shared by the limit, the camera and the reports.
 * Running out ends in a closed test, the next step or the failure page, depending on the mode and
 * the configuration.
 */
import { Component } from '@angular/core';

import { ActivationModalId } from '@core/constants/constants';
import { CustomerPhotoStepConfig, isOn, isUsedUp } from '@core/documents/ocr-step-config';
import { OcrValidationRequest, isError } from '@core/documents/ocr-validation';
import { FailedAttemptsErrorPage } from './failed-attempts-error.page';
import { PhotoGuideComponent } from './photo-guide.component';
import { PhotoStep, refusalReport } from './photo-step';

/** Photographs the customer's face. */
@Component({
  selector: 'kv-ocr-profile-picture',
  imports: [PhotoGuideComponent],
  template: `
    <kv-photo-guide
      [config]="config"
      [busy]="taking.running"
      (kvTake)="onClickTakePhoto()"
      (kvBack)="onClickBackButton()"
    />
  `,
})
export class OcrProfilePicturePage extends PhotoStep<CustomerPhotoStepConfig> {
  /** The number of the next photo. */
  attemptsSelfies = 1;

  protected readonly unusablePhotoText = 'Lo sentimos, la foto no puede ser procesada.';
  private readonly captureElementSegment = 'selfie';
  private readonly segmentTittle = 'Photo Capture';

  async onClickTakePhoto(): Promise<void> {
    await this.taking.run(() => {
      // Done once per tap and not per retake, since the retakes belong to the same person.
      this.photographCustomer();
      return this.takeOcrPicture();
    });
  }

  async onClickBackButton(): Promise<void> {
    this.attemptsSelfies = 1;
    await (this.isTest ? this.closeTest('false') : this.back());
  }

  protected readConfig(): Promise<CustomerPhotoStepConfig> {
    return this.ocrDocumentScanService.getConfigOcrProfilePicture();
  }

  private async takeOcrPicture(): Promise<void> {
    if (this.left) return;
    // The count is already that of the coming photo, so the limit is checked before the camera
    // opens.
    if (isUsedUp(this.attemptsSelfies, this.config.value!.formatting.ocrRetriesScant)) {
      return this.maximumAttemptsExceeded();
    }
    const photo = await this.selfieModalOpen();
    if (!photo) {
      // No photo means the camera was closed or failed; the next tap starts again at the first
      // attempt.
      this.attemptsSelfies = 1;
      return;
    }
    // Raised before the judgement, so a photo that gets none has still used up an attempt.
    this.attemptsSelfies++;
    const outcome = await this.postOcrDocumentValidation(this.request(photo));
    // Without a judgement neither line applies, and the step waits for another tap.
    if (outcome === 'refused') await this.takeOcrPicture();
    if (outcome === 'accepted') await (this.isTest ? this.closeTest('true') : this.sendNextPage());
  }

  private async selfieModalOpen(): Promise<string | undefined> {
    try {
      // The undefined argument is where the two-sided step passes its loading overlay. Here the
      // overlay is only created once there is a photo to judge.
      return await this.cameraPreviewService.open(
        this.cameraTexts(this.config.value!.forms.documentScan),
        this.captureElementSegment,
        this.attemptsSelfies,
        'client-photo-modal',
        this.segmentTittle,
        undefined,
        'selfie',
      );
    } catch (error) {
      console.warn(error);
      return undefined;
    }
  }

  private request(photo: string): OcrValidationRequest {
    const kind = { validation_type: 'national_id_validation', type: 'profile_image', sub_type: 'front_image' };
    return { ...this.requestFor(photo, kind), action: this.activationPortabilityService.headerXFunction };
  }

  /** Nothing when no judgement came. */
  private async postOcrDocumentValidation(request: OcrValidationRequest): Promise<'accepted' | 'refused' | undefined> {
    // Shown while the photo is judged and dismissed in the finally block on each way out, so it is
    // gone before a retake opens the camera.
    const overlay = await this.createOverlay();
    await overlay.present();
    try {
      const judgement = await this.judge(request);
      if (!judgement) return undefined;
      const { result } = judgement;
      const capture_element = this.captureElementSegment;
      if (isError(result)) {
        // The first photo has already raised the count to 2, so its refusal reports 1, while its
        // acceptance would report 2.
        const retake_count = this.attemptsSelfies - 1;
        this.report(`${this.segmentTittle} Failed`, { capture_element, retake_count, ...refusalReport(result) });
        await this.showError(result?.status?.description);
        return 'refused';
      }
      // Two blanks, and one more than a failure reports: the event is counted as it always was.
      this.report(`${this.segmentTittle}  Completed`, { capture_element, retake_count: this.attemptsSelfies });
      await this.showSuccess();
      return 'accepted';
    } finally {
      await overlay.dismiss();
    }
  }

  private async maximumAttemptsExceeded(): Promise<void> {
    if (this.isTest) return this.closeTest('false');
    if (isOn(this.config.value!.formatting.retryManualEntry)) return this.sendNextPage();
    // No indentificationMatch is passed, so the page keeps its default of false and shows the
    // general texts.
    const page = await this.modalsService.open({
      id: ActivationModalId.failedAttemptsError,
      load: async () => FailedAttemptsErrorPage,
      backdropDismiss: false,
      componentProps: { config: this.config.value },
    });
    // Ionic's modal events bubble, so the target is compared: only the dismissal of this page
    // itself may close the remaining modals.
    page.addEventListener('ionModalWillDismiss', ({ target }) => {
      if (target === page) void this.modalsService.closeAll();
    });
  }

  private async sendNextPage(): Promise<void> {
    this.attemptsSelfies = 1;
    await this.next();
  }
}
