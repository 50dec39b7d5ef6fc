/*
 * Lays an oval over the camera frame and wires the shared controls to the inherited methods. The
 * bare closeIcon attribute counts as true, so the way out is an icon.
 */
import { Component, inject } from '@angular/core';

import { CameraPreviewService } from '../camera-preview.service';
import { CameraScreen } from '../camera-screen';
import { CameraControlsComponent } from '../controls/camera-controls.component';

/** Photographs the customer, who stands before the retailer: with the rear camera, too. */
@Component({
  selector: 'kv-selfie-preview',
  imports: [CameraControlsComponent],
  template: `
    <div id="space" class="frame"></div>
    <div class="oval"></div>
    <kv-camera-controls
      closeIcon
      [config]="config"
      [busy]="isLoading"
      [failed]="failed"
      (takePhoto)="onClickTakePhoto()"
      (leave)="onClickCancel()"
    />
  `,
  styleUrls: ['../camera-screen.scss', './selfie-preview.page.scss'],
})
export class SelfiePreviewPage extends CameraScreen {
  /**
   * The crop gets this ratio alone and knows nothing of the oval: 900 pixels wide gives 1600 high.
   */
  protected readonly ratio = 9 / 16;
  protected readonly quality = 100;
  protected readonly cameraPreviewService = inject(CameraPreviewService);
}
