import { AfterViewInit, Component, ElementRef, NgZone, OnDestroy, inject, viewChild } from '@angular/core';

/**
 * One line that is never cut, such as an amount of money: where it is longer than its place, as with a large font, it
 * is drawn smaller. It takes the room that its surroundings leave.
 */
@Component({
  selector: 'kv-fit',
  template: '<span #line><ng-content /></span>',
  styles: `
    :host {
      display: block;
      min-width: 0;
    }
    span {
      display: inline-block;
      transform-origin: left center;
      white-space: nowrap;
    }
  `,
})
export class FitComponent implements AfterViewInit, OnDestroy {
  private readonly place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly line = viewChild.required<ElementRef<HTMLElement>>('line');
  private readonly zone = inject(NgZone);
  private readonly sizes = new ResizeObserver(() => this.fit());

  ngAfterViewInit(): void {
    this.zone.runOutsideAngular(() => {
      this.sizes.observe(this.place);
      this.sizes.observe(this.line().nativeElement);
    });
  }

  ngOnDestroy(): void {
    this.sizes.disconnect();
  }

  private fit(): void {
    const line = this.line().nativeElement;
    const ratio = this.place.clientWidth / line.offsetWidth;
    line.style.transform = ratio < 1 ? `scale(${ratio})` : '';
  }
}
