import { Directive } from '@angular/core';

import { EventProperties } from '@core/analytics/analytics.service';
import { DeviceStepConfig, isUsedUp } from '@core/documents/ocr-step-config';
import { OcrValidation, OcrValidationRequest, isError } from '@core/documents/ocr-validation';
import { mergeBackSide } from '@core/documents/preloaded-customer';
import { CaptureKind } from '@kit/camera/camera-preview-texts';
import { PhotoStep, refusalReport } from './photo-step';

export type Side = 'front' | 'back';

/** Where each side's things are. */
const sides = {
  front: {
    attempts: 'attemptsFront',
    form: 'documentScanFront',
    limit: 'ocrRetriesScanFront',
    subType: 'front_image',
    reportedAs: 'ID front',
  },
  back: {
    attempts: 'attemptsBack',
    form: 'documentScanBack',
    limit: 'ocrRetriesScanBack',
    subType: 'back_image',
    reportedAs: 'ID back',
  },
} as const;

/** How one photo ended; "stopped" leaves the next step to the retailer. */
type Outcome = 'accepted' | 'refused' | 'mismatch' | 'stopped';

/** Photographs the front, then the back: the camera opens again by itself until a side is accepted or given up. */
@Directive()
export abstract class TwoSidesStep<Config extends DeviceStepConfig> extends PhotoStep<Config> {
  /** The number of each side's next photo. */
  attemptsFront = 1;
  attemptsBack = 1;

  protected readonly unusablePhotoText = 'Lo sentimos, la foto de este documento no puede ser procesada.';
  protected readonly cameraKind?: CaptureKind;
  /** What the camera reports of each side: the element, then the kind of capture. */
  protected abstract readonly captures: Record<Side, readonly [element: string, type: string]>;

  protected begin(): void {
    this.startOver();
  }

  protected abstract request(photo: string, subType: string): OcrValidationRequest;
  /** A side's attempts have run out, the last one by a photo of another document if so said. */
  protected abstract giveUp(side: Side, indentificationMatch: boolean): Promise<void>;

  async onClickTakePhotoFront(): Promise<void> {
    await this.taking.run(() => {
      this.begin();
      return this.photograph('front');
    });
  }

  /** Opens the next step. Coming back, the retailer photographs both sides again. */
  async nextStepInFlow(): Promise<void> {
    this.resetAttempts();
    await this.next();
  }

  async onClickBackButton(): Promise<void> {
    this.resetAttempts();
    await this.back();
  }

  protected async photograph(side: Side, afterMismatch = false): Promise<void> {
    const { form, limit, attempts } = sides[side];
    const { forms, formatting } = this.config.value!;
    if (this.left) return;
    if (!forms[form]?.show) return side === 'front' ? this.photograph('back') : this.nextStepInFlow();
    if (isUsedUp(this[attempts], formatting[limit])) return this.giveUp(side, afterMismatch);

    const outcome = await this.takeOne(side);
    if (outcome === 'stopped') return;
    if (outcome !== 'accepted') await this.photograph(side, outcome === 'mismatch');
    else if (side === 'front') await this.photograph('back');
    else await this.finish();
  }

  /** The last side is accepted. */
  protected finish(): Promise<void> {
    return this.nextStepInFlow();
  }

  /** Whether the photo shows the document that is expected. */
  protected validIdentification(_result: OcrValidation | undefined): boolean {
    return true;
  }

  /** For the forms of later steps. */
  protected keep(side: Side, result: OcrValidation | undefined, replaceIdentification = false): void {
    const service = this.ocrDocumentScanService;
    const read = result?.data ?? [];
    const known = service.dataPreloadedCustomer.data;
    service.dataPreloadedCustomer = {
      data: side === 'front' ? read : mergeBackSide(known, read, replaceIdentification),
      validate: true,
    };
  }

  protected refusalReport(result: OcrValidation | undefined): EventProperties {
    return refusalReport(result);
  }

  protected successReport(_result: OcrValidation | undefined): EventProperties {
    return {};
  }

  private async takeOne(side: Side): Promise<Outcome> {
    const { form, attempts, limit, subType, reportedAs } = sides[side];
    const { forms, formatting } = this.config.value!;
    const [element, type] = this.captures[side];
    const overlay = await this.createOverlay();
    try {
      const texts = this.cameraTexts(forms[form]);
      const photo = await this.cameraPreviewService.open(
        texts,
        element,
        this[attempts],
        undefined,
        type,
        overlay,
        this.cameraKind,
      );
      if (!photo) {
        this.resetAttempts();
        return 'stopped';
      }
      this[attempts]++;
      await overlay.present();
      const judgement = await this.judge(this.request(photo, subType));
      if (!judgement || this.left) return 'stopped';

      const { result } = judgement;
      const reported = { capture_element: reportedAs, retake_count: this[attempts] - 1 };
      if (isError(result)) {
        this.report('Document Scan Failed', { ...reported, ...this.refusalReport(result) });
        await this.showError(result?.status?.description);
        return 'refused';
      }
      if (!this.validIdentification(result)) {
        // Without a limit there is no last attempt, and no message either.
        if (Number(formatting[limit]?.value ?? NaN) >= this[attempts]) {
          await this.showError(forms.errorDocumentMessage?.label);
        }
        return 'mismatch';
      }
      this.report('Document Scan Succeeded', { ...reported, ...this.successReport(result) });
      this.keep(side, result);
      await this.showSuccess();
      return 'accepted';
    } catch (error) {
      console.warn(error);
      return 'stopped';
    } finally {
      await overlay.dismiss();
      // One that was never shown stays on the page.
      overlay.remove();
    }
  }

  private resetAttempts(): void {
    this.attemptsFront = 1;
    this.attemptsBack = 1;
  }
}
