import { Injectable, Type, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { CameraPreview } from '@core/device/camera-preview';
import { compressImage } from '@core/images/compress-image';
import { base64ToFile, fileToBase64, formatBytes, getSizeOfBase64 } from '@core/images/image-files';
import { CameraModal } from './camera-modal';
import { CameraPreviewTexts, CaptureKind } from './camera-preview-texts';
import { CameraPreviewPage } from './document/camera-preview.page';
import { GenericCameraPreviewPage } from './generic/generic-camera-preview.page';
import { SelfiePreviewPage } from './selfie/selfie-preview.page';

/** Takes one photo through a full-screen camera and hands it back cropped, as a JPEG data URL. */
@Injectable({ providedIn: 'root' })
export class CameraPreviewService {
  /** Sent with every event of the capture. */
  segmentProperties = { capture_element: '', retake_count: 0 };
  /** Begins the names of the capture's events; an empty one reports none. */
  typeCapture = 'Document Scan';
  /** The running capture, or the last one. */
  capture?: CameraModal<string>;

  readonly compressImage = compressImage;
  readonly base64ToFile = base64ToFile;
  readonly fileToBase64 = fileToBase64;
  readonly getSizeOfBase64 = getSizeOfBase64;
  readonly formatBytes = formatBytes;

  private readonly modalController = inject(ModalController);
  private readonly analyticsService = inject(AnalyticsService);

  /** Resolves with the photo, or with nothing when the retailer leaves without one. */
  open(
    config: CameraPreviewTexts,
    captureElement: string,
    retakeCount: number,
    cssClass?: string,
    typeCapture = 'Document Scan',
    loading?: HTMLIonLoadingElement,
    kind?: CaptureKind,
  ): Promise<string | undefined> {
    this.segmentProperties = { capture_element: captureElement, retake_count: retakeCount };
    this.typeCapture = typeCapture;
    void this.analyticsService.pageOrScreen(`Foto de ${captureElement}`);
    this.report('Requested');
    this.capture = new CameraModal<string>(this.modalController, 'camera-preview', () => CameraPreview.stop());
    return this.capture.open({
      component: this.componentSelect(kind),
      componentProps: { config, loading },
      cssClass,
    });
  }

  componentSelect(kind?: CaptureKind): Type<unknown> {
    if (kind === 'selfie') return SelfiePreviewPage;
    return kind === 'generic' ? GenericCameraPreviewPage : CameraPreviewPage;
  }

  async start(height: number, width: number | undefined, x: number, y: number): Promise<void> {
    const { capture } = this;
    await CameraPreview.start({
      parent: 'space',
      position: 'rear',
      toBack: true,
      lockAndroidOrientation: true,
      height,
      width,
      x,
      y,
    });
    // The screen closed while the device was still opening its camera.
    if (capture?.ended) await CameraPreview.stop();
  }

  /** Base64 text without a header. */
  async takePhoto(): Promise<string> {
    const { value } = await CameraPreview.capture({ quality: 100 });
    this.report('Attempted');
    return value;
  }

  /** Closes the camera; `open` resolves with the data. A screen names its own capture: a new one may have begun. */
  async stop(data?: string, capture = this.capture): Promise<void> {
    if (!capture || capture.ended) return;
    const stopped = await capture.end();
    if (stopped && !data) this.report('Cancelled');
    await capture.dismiss(data);
  }

  private report(step: 'Requested' | 'Attempted' | 'Cancelled'): void {
    if (!this.typeCapture) return;
    const properties: EventProperties = {
      ...this.analyticsService.currentPropertiesActivation(),
      ...this.segmentProperties,
    };
    void this.analyticsService.track(`${this.typeCapture} ${step}`, properties);
  }
}
