import { Component } from '@angular/core';

import { DeviceStepConfig } from '@core/documents/ocr-step-config';
import { PhotoGuideComponent } from './photo-guide.component';
import { Side, TwoSidesStep } from './two-sides-step';

/** Photographs the handset that is being registered. A side that is given up holds nothing up. */
@Component({
  selector: 'kv-ocr-device-scan',
  imports: [PhotoGuideComponent],
  template: `
    <kv-photo-guide
      [config]="config"
      [busy]="taking.running"
      (kvTake)="onClickTakePhotoFront()"
      (kvBack)="onClickBackButton()"
    />
  `,
})
export class OcrDeviceScanPage extends TwoSidesStep<DeviceStepConfig> {
  protected override readonly cameraKind = 'generic';
  protected readonly captures = {
    front: ['Equipo-frontal', 'Document Scan'],
    // With a small "s": reports are counted by these names.
    back: ['Equipo-posterior', 'Document scan'],
  } as const;

  protected readConfig(): Promise<DeviceStepConfig> {
    return this.ocrDocumentScanService.getDeviceOcrConfig();
  }

  protected request(photo: string, sub_type: string) {
    return this.requestFor(photo, { validation_type: 'device_validation', type: 'device', sub_type });
  }

  protected giveUp(side: Side): Promise<void> {
    return side === 'front' ? this.photograph('back') : this.nextStepInFlow();
  }
}
