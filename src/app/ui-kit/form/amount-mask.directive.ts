import { AfterViewInit, Directive, ElementRef, NgZone, inject, input } from '@angular/core';

import { AmountMask, maskAmount } from '@core/format/amount-input';

/** Shows what is typed into the kit's input as money; its value stays a plain number text. */
@Directive({ selector: 'ion-input[kvAmountMask]' })
export class AmountMaskDirective implements AfterViewInit {
  readonly kvAmountMask = input.required<AmountMask>();

  private readonly element = inject<ElementRef<HTMLIonInputElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);

  async ngAfterViewInit(): Promise<void> {
    const box = await this.element.getInputElement();
    this.zone.runOutsideAngular(() => maskAmount(box, this.kvAmountMask()));
  }
}
