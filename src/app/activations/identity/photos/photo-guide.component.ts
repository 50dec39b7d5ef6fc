/*
 * Draws the guide shared by the photo steps from their loaded configuration. It takes no photo
 * itself: taps on the button and on back go out as events, and the step around it decides what
 * follows.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { Loading } from '@core/loading';
import { OcrStepConfig, guideLines } from '@core/documents/ocr-step-config';
import { StepFrameComponent } from '@journey/step-frame.component';
import { IconComponent } from '@kit/icon/icon.component';

/** What every photo step shows: what to photograph, how it becomes a good photo, and the button under the thumb. */
@Component({
  selector: 'kv-photo-guide',
  imports: [IconComponent, IonButton, StepFrameComponent],
  templateUrl: './photo-guide.component.html',
  styleUrl: './photo-guide.component.scss',
})
export class PhotoGuideComponent {
  @Input({ required: true }) config!: Loading<OcrStepConfig>;
  @Input() busy = false;
  @Output() readonly kvBack = new EventEmitter<void>();
  @Output() readonly kvTake = new EventEmitter<void>();

  /**
   * Undefined while the configuration is loading, and also when the image has no image_url
   * parameter.
   */
  protected get imageUrl(): string | undefined {
    return this.config.value?.forms.documentImage?.parameters?.find(({ key }) => key === 'image_url')?.value;
  }

  /**
   * Lines that are switched off in the configuration are left out here.
   */
  protected get help() {
    return guideLines(this.config.value?.forms.helpCard).filter(({ show }) => show);
  }
}
