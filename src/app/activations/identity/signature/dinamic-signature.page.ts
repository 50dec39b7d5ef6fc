import { Component } from '@angular/core';

import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';

@Component({
  selector: 'kv-dinamic-signature',
  imports: [StepFrameComponent],
  template: '<kv-step-frame heading="" (kvBack)="back()" />',
})
export class DinamicSignaturePage extends StepScreen {}
