/*
 * Puts the shared controls over a plain camera frame and hands their taps to the inherited photo
 * and cancel methods; only the crop and quality are set here.
 */
import { Component, inject } from '@angular/core';

import { CameraPreviewService } from '../camera-preview.service';
import { CameraScreen } from '../camera-screen';
import { CameraControlsComponent } from '../controls/camera-controls.component';

/** Photographs anything that needs no guide: devices, papers. */
@Component({
  selector: 'kv-generic-camera-preview',
  imports: [CameraControlsComponent],
  template: `
    <div id="space" class="frame"></div>
    <kv-camera-controls
      [config]="config"
      [busy]="isLoading"
      [failed]="failed"
      (takePhoto)="onClickTakePhoto()"
      (leave)="onClickCancel()"
    />
  `,
  styleUrl: '../camera-screen.scss',
})
export class GenericCameraPreviewPage extends CameraScreen {
  /**
   * Upright: a crop 900 pixels wide is 1600 high.
   */
  protected readonly ratio = 9 / 16;
  protected readonly quality = 70;
  protected readonly cameraPreviewService = inject(CameraPreviewService);
}
