import { Directive, Input, OnInit, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { OcrDocumentScanService, UnusablePhoto } from '@core/documents/ocr-document-scan.service';
import { OcrStepConfig, guideLine } from '@core/documents/ocr-step-config';
import { DOCUMENT_CHANNEL, OcrValidation, OcrValidationRequest } from '@core/documents/ocr-validation';
import { SharedService } from '@core/feedback/shared.service';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { StepScreen } from '@journey/step-screen';
import { CameraPreviewService } from '@kit/camera/camera-preview.service';
import { CameraPreviewTexts } from '@kit/camera/camera-preview-texts';

const SUCCESS_MS = 2000;

/** What the photo steps share: the camera's texts, the backend's judgement of a photo, and how it is told. */
@Directive()
export abstract class PhotoStep<Config extends OcrStepConfig> extends StepScreen implements OnInit {
  /** "test-identity" when the step stands by itself, to prove an identity, in no journey. */
  @Input() originFlow?: string;
  /** The modal id under which the step then closes itself. */
  @Input() upModalTestIdentiy?: string;

  readonly config = new Loading(() => this.readConfig());
  /** From the tap on the button until the step waits for the next one. */
  protected readonly taking = new OneAtATime();

  protected readonly analyticsService = inject(AnalyticsService);
  protected readonly cameraPreviewService = inject(CameraPreviewService);
  protected readonly ocrDocumentScanService = inject(OcrDocumentScanService);
  protected readonly sharedService = inject(SharedService);

  private readonly modalController = inject(ModalController);

  protected abstract readonly unusablePhotoText: string;
  protected abstract readConfig(): Promise<Config>;

  ngOnInit(): void {
    this.sharedService.journey = String(this.analyticsService.currentPropertiesActivation()['journey'] ?? '');
    void this.config.load();
  }

  protected get isTest(): boolean {
    return this.originFlow === 'test-identity';
  }

  /** Before the first of a person's photos. Where a correction changes the person, the later steps come anew. */
  protected photographCustomer(): void {
    this.startOver(Symbol('whoever stands before the camera'));
    // A test's photos belong together, and to no journey.
    if (this.currentComponent) this.journeyMemory.photographCustomer(this.currentComponent.modal_name);
  }

  /** Ends a test. What the role means is the step's own matter. */
  protected async closeTest(role: 'true' | 'false', data?: string): Promise<void> {
    await this.modalController.dismiss(data, role, this.upModalTestIdentiy);
  }

  protected cameraTexts(subject: FormObject | undefined): CameraPreviewTexts {
    const { forms, actions } = this.config.value!;
    const title = guideLine(subject, 'description_important');
    const subtitle = guideLine(subject, 'description');
    return {
      titleText: title?.label,
      titleShow: title?.show,
      subtitleText: subtitle?.label,
      subtitleShow: subtitle?.show,
      takePhotoText: actions.takePicture?.label,
      takePhotoShow: actions.takePicture?.show,
      takePhotoIcon: actions.takePicture?.icon?.url,
      takePhotoIconShow: actions.takePicture?.icon?.show,
      cancelText: actions.takePictureCancel?.label,
      cancelShow: actions.takePictureCancel?.show,
      loadingText: forms.loadingText?.label,
    };
  }

  protected createOverlay(): Promise<HTMLIonLoadingElement> {
    return this.overlay(this.config.value!.forms.documentScanLoading, 'loading');
  }

  /** Goes by itself: meanwhile the next camera or step opens. */
  protected async showSuccess(): Promise<void> {
    const overlay = await this.overlay(this.config.value!.forms.documentScanSuccess, 'confirm', SUCCESS_MS);
    await overlay.present();
    // Over the next camera's own overlay, which only says that it opens.
    overlay.style.zIndex = '60000';
  }

  protected requestFor(photo: string, kind: { validation_type: string; type: string; sub_type: string }) {
    const { validation_type, type, sub_type } = kind;
    return {
      journey: this.activationPortabilityService.journey,
      validation_type,
      channel: DOCUMENT_CHANNEL,
      request_id: this.ocrDocumentScanService.requestId,
      resources: [{ type, sub_type, image: photo, image_type: 'jpg' }],
    } satisfies OcrValidationRequest;
  }

  /** Nothing when no judgement came; the retailer has been told why. */
  protected async judge(request: OcrValidationRequest): Promise<{ result?: OcrValidation } | undefined> {
    try {
      return { result: await this.ocrDocumentScanService.validate(request) };
    } catch (failure) {
      if (failure instanceof UnusablePhoto) await this.showError(this.unusablePhotoText);
      return undefined;
    }
  }

  protected showError(message?: string): Promise<void> {
    return this.sharedService.presentFailure(message, 3000);
  }

  protected report(event: string, properties: EventProperties): void {
    const activation = this.analyticsService.currentPropertiesActivation();
    void this.analyticsService.track(event, { ...activation, ...properties });
  }

  private overlay(text: FormObject | undefined, icon: string, duration?: number): Promise<HTMLIonLoadingElement> {
    return this.sharedService.createLoadingPrimary({
      message: (text?.show && text.label) || '',
      icon,
      iconShow: text?.icon?.show ? text.icon.url : undefined,
      duration,
    });
  }
}

/** What a refusal is reported with. */
export function refusalReport(result: OcrValidation | undefined): EventProperties {
  const { description, type, id } = result?.status ?? {};
  return {
    error_message: description,
    error_type: type,
    error_id: id,
    raw_response: JSON.stringify(result ?? ''),
  };
}
