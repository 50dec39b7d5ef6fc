import { AfterViewInit, Directive, ElementRef, NgZone, inject, input } from '@angular/core';

import { MaskOptions, maskInput } from '@core/format/masks';

/** Shapes what is typed into the kit's input; the value goes to its control without the mask's characters. */
@Directive({ selector: 'ion-input[kvMask]' })
export class MaskDirective implements AfterViewInit {
  readonly kvMask = input<MaskOptions | undefined>();

  private readonly element = inject<ElementRef<HTMLIonInputElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);

  async ngAfterViewInit(): Promise<void> {
    const options = this.kvMask();
    if (!options) return;
    const box = await this.element.getInputElement();
    this.zone.runOutsideAngular(() => maskInput(box, options));
  }
}
