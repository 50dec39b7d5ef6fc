import { Component, ElementRef, inject, viewChild } from '@angular/core';

import { CameraPreviewService } from '../camera-preview.service';
import { CameraArea, CameraScreen } from '../camera-screen';
import { CameraControlsComponent } from '../controls/camera-controls.component';

const RETRY_MS = 600;
/** Where the frame lies when the layout doesn't tell. */
const USUAL_TOP = 300;

/** Photographs an identity card through a window of its shape. */
@Component({
  selector: 'kv-camera-preview',
  imports: [CameraControlsComponent],
  templateUrl: './camera-preview.page.html',
  styleUrls: ['../camera-screen.scss', './camera-preview.page.scss'],
})
export class CameraPreviewPage extends CameraScreen {
  protected readonly ratio = 1.586;
  protected readonly quality = 100;
  protected readonly cameraPreviewService = inject(CameraPreviewService);

  private readonly layout = viewChild.required<ElementRef<HTMLElement>>('layout');
  private readonly frame = viewChild.required<ElementRef<HTMLElement>>('frame');

  /** On success the caller's overlay stays: the photo is validated under it. */
  override async onClickTakePhoto(): Promise<void> {
    if (this.isLoading) return;
    // An overlay that was dismissed after a failed photo has left the page.
    if (this.loading && !this.loading.isConnected) document.querySelector('ion-app')?.append(this.loading);
    await Promise.all([this.loading?.present(), super.onClickTakePhoto()]);
  }

  /** The back key leaves also while the photo is taken, under the caller's overlay. */
  override async onClickCancel(): Promise<void> {
    if (this.capture?.ended) return;
    await Promise.all([super.onClickCancel(), this.loading?.dismiss()]);
  }

  protected override async cameraArea(): Promise<CameraArea> {
    const frame = this.frame().nativeElement;
    while (!frame.offsetHeight || !frame.offsetWidth) await this.wait(RETRY_MS);
    const top = getComputedStyle(this.layout().nativeElement).paddingTop.replace(/[^\d.,-]/g, '');
    return {
      height: frame.offsetHeight,
      width: frame.offsetWidth,
      x: 0,
      y: Math.round(Number(top)) || USUAL_TOP,
    };
  }

  protected override async photoFailed(): Promise<void> {
    await this.loading?.dismiss();
  }
}
