/*
 * Opens the camera, turns the photo into an OCR request and sends it through the inherited post
 * method. A tap runs openCamera, which ensures a request id, waits for the photo, builds the
 * request from the inputs and hands it on. A photo above MAX_PHOTO_SIZE is compressed within the
 * posted task. Without a photo nothing is posted.
 */
import { Component, forwardRef, inject } from '@angular/core';

import { OcrValidationRequest } from '@core/documents/ocr-validation';
import { MAX_PHOTO_SIZE } from '@core/images/compress-image';
import { OneAtATime } from '@core/one-at-a-time';
import { CameraPreviewService } from '@kit/camera/camera-preview.service';
import { provideFormWidget } from '@kit/widgets/form-widget';

import { DocumentBoxComponent } from './document-box.component';
import { PostedDocumentWidget } from './document-widget';

/** Photographs a document and has the backend read it. */
@Component({
  selector: 'kv-imput-file',
  imports: [DocumentBoxComponent],
  template: `
    <kv-document-box
      icon="assets/icons/icon-file-input.svg"
      [label]="fileLoaded ? otherLabel : label"
      [held]="fileLoaded"
      [disabled]="isDisabled"
      (opened)="openCamera()"
      (removed)="clearFile()"
    />
  `,
  host: { '[attr.id]': 'id || null' },
  providers: provideFormWidget(forwardRef(() => ImputFileComponent)),
})
export class ImputFileComponent extends PostedDocumentWidget {
  protected readonly failureText = 'Lo sentimos, la foto no puede ser procesada.';

  private readonly cameraPreviewService = inject(CameraPreviewService);
  /**
   * The whole course of a tap goes through this one object, from the request id to the end of the
   * post.
   */
  private readonly taps = new OneAtATime();

  openCamera(): Promise<void> {
    return this.taps.run(async () => {
      // Comes before the camera opens, and so before requestHead is read to build the request.
      this.ocrDocumentScanService.ensureRequestId();
      // A camera that rejects counts as one that gave no photo: the tap ends here without a post.
      const photo = await this.takePhoto().catch(() => undefined);
      if (photo) {
        await this.postOcrDocumentValidation(this.buildDataOcrDocumentToValidate(photo), this.loadingText ?? '');
      }
    });
  }

  async postOcrDocumentValidation(request: OcrValidationRequest, loadingText: string): Promise<void> {
    // The size check runs inside the callback, so a compression that rejects fails the posted task
    // and ends the loading just as a failed call does.
    await this.post(loadingText, async () =>
      this.ocrDocumentScanService.postOcrDocumentValidation(await this.validateSizeOfImage(request)),
    );
  }

  /**
   * Changes the request it is given and returns that same object. Only the first resource is
   * looked at, so there must be one. An image of exactly MAX_PHOTO_SIZE stays as it is.
   */
  async validateSizeOfImage(request: OcrValidationRequest): Promise<OcrValidationRequest> {
    const [resource] = request.resources;
    if (this.cameraPreviewService.getSizeOfBase64(resource.image) > MAX_PHOTO_SIZE) {
      resource.image = await this.cameraPreviewService.compressImage(resource.image);
    }
    return request;
  }

  buildDataOcrDocumentToValidate(image: string): OcrValidationRequest {
    // Inputs that are undefined go out as empty texts, which keeps their keys in the JSON.
    const { typeFile = '', subTypeFile = '', validationType = '' } = this;
    return {
      ...this.requestHead,
      validation_type: validationType,
      resources: [{ type: typeFile, sub_type: subTypeFile, image, image_type: 'jpg' }],
    };
  }

  private async takePhoto(): Promise<string | undefined> {
    const { takePhotoText, takePhotoIcon, cancelText, loadingText } = this;
    // The icon and the cancel button show only where they are configured: an empty cancelText
    // gives cancelShow false.
    const texts = {
      titleShow: false,
      subtitleShow: false,
      takePhotoText,
      takePhotoShow: true,
      takePhotoIcon,
      takePhotoIconShow: !!takePhotoIcon,
      cancelText,
      cancelShow: !!cancelText,
      loadingText,
    };
    // The reports of this field have a small "s".
    const typeCapture = 'Document scan';
    return this.cameraPreviewService.open(
      texts,
      this.captureElement ?? '',
      1,
      undefined,
      typeCapture,
      this.loading,
      'generic',
    );
  }
}
