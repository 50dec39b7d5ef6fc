import { AfterViewInit, Directive, ElementRef, NgZone, inject, input } from '@angular/core';
import { NgControl } from '@angular/forms';

import { MaskOptions, maskInput } from '@core/format/masks';

/** Shapes what is typed into the kit's input; the value goes to its control without the mask's characters. */
@Directive({ selector: 'ion-input[kvMask]' })
export class MaskDirective implements AfterViewInit {
  readonly kvMask = input<MaskOptions | undefined>();

  private readonly element = inject<ElementRef<HTMLIonInputElement>>(ElementRef).nativeElement;
  private readonly ngControl = inject(NgControl, { optional: true, self: true });
  private readonly zone = inject(NgZone);

  async ngAfterViewInit(): Promise<void> {
    const options = this.kvMask();
    if (!options) return;
    const box = await this.element.getInputElement();
    this.zone.runOutsideAngular(() => maskInput(box, options));
    const control = this.ngControl?.control;
    // A value that was there before comes out as typing would have given it.
    if (control?.value && box.value && String(control.value) !== box.value) {
      control.setValue(box.value, { emitModelToViewChange: false });
    }
  }
}
