import { Component, booleanAttribute, input, output } from '@angular/core';
import { IconComponent } from '@kit/icon/icon.component';

import { CameraPreviewTexts } from '../camera-preview-texts';
import { CameraFailureComponent } from './camera-failure.component';

/** The texts and buttons over the camera: the shutter where the thumb is, and always a way out. */
@Component({
  selector: 'kv-camera-controls',
  imports: [CameraFailureComponent, IconComponent],
  templateUrl: './camera-controls.component.html',
  styleUrls: ['./close-button.scss', './camera-controls.component.scss'],
})
export class CameraControlsComponent {
  readonly config = input.required<CameraPreviewTexts>();
  readonly busy = input(false);
  readonly failed = input(false);
  readonly titled = input(false, { transform: booleanAttribute });
  /** Cancels by an icon at the top instead of by a text; the shutter has no icon then. */
  readonly closeIcon = input(false, { transform: booleanAttribute });

  readonly takePhoto = output();
  readonly leave = output();

  protected get showClose(): boolean {
    const { cancelShow, takePhotoShow } = this.config();
    // A screen on which nothing else can be done can still be left.
    return cancelShow ? this.closeIcon() : this.failed() || !takePhotoShow;
  }
}
