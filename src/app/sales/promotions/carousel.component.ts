import {
  AfterContentInit,
  Component,
  ContentChildren,
  Directive,
  ElementRef,
  EventEmitter,
  Input,
  NgZone,
  OnChanges,
  OnDestroy,
  Output,
  QueryList,
  ViewChild,
  inject,
} from '@angular/core';

/** Scrolling counts as ended after this long without a move. */
const SETTLED_MS = 100;

const slideStyle =
  'flex: 0 0 100%; min-width: 0; margin: var(--kv-space-2) 0; scroll-snap-align: start; scroll-snap-stop: always';

@Directive({ selector: '[kvSlide]', host: { style: slideStyle } })
export class SlideDirective {
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
}

/** Slides that scroll sideways one by one, by the finger or by themselves. As tall as the slide on show. */
@Component({
  selector: 'kv-carousel',
  template: `
    <div #track class="track"><ng-content /></div>
    @if (slides.length > 1) {
      <div class="bullets" aria-hidden="true">
        @for (slide of slides; track slide) {
          <span [class.active]="$index === active"></span>
        }
      </div>
    }
  `,
  styleUrl: './carousel.component.scss',
})
export class CarouselComponent implements AfterContentInit, OnChanges, OnDestroy {
  /** Milliseconds that each slide stays. */
  @Input() delay = 5000;
  @Input() autoplay = true;
  /** The slide that has come on show, from 0. */
  @Output() readonly slideChange = new EventEmitter<number>();

  protected active = 0;

  private readonly zone = inject(NgZone);
  private readonly stillness = matchMedia('(prefers-reduced-motion: reduce)');
  private readonly heights = new ResizeObserver(([{ target }]) => this.fitHeight(target as HTMLElement));
  private readonly appearances = new ResizeObserver(() => this.appear());
  private readonly listeners = new AbortController();
  private startOnShow = false;
  private shown?: HTMLElement;
  private touched?: Element;
  private next?: ReturnType<typeof setTimeout>;
  private settling?: ReturnType<typeof setTimeout>;

  @ContentChildren(SlideDirective) protected readonly slides!: QueryList<SlideDirective>;
  @ViewChild('track', { static: true }) private readonly track!: ElementRef<HTMLElement>;

  ngAfterContentInit(): void {
    this.zone.runOutsideAngular(() => {
      const options = { passive: true, signal: this.listeners.signal };
      const touch = ({ target, touches }: TouchEvent) => {
        this.touched = touches.length ? (target as Element) : undefined;
        this.wait();
      };
      for (const type of ['touchstart', 'touchend', 'touchcancel'] as const) {
        this.element.addEventListener(type, touch, options);
      }
      this.element.addEventListener('scroll', () => this.settleSoon(), options);
      this.appearances.observe(this.element);
    });
    this.slides.changes.subscribe(() => {
      // A browser keeps to the slide that it showed, also when others come before it.
      if (this.active === 0) this.toStart();
      this.zone.runOutsideAngular(() => this.settleSoon());
    });
  }

  ngOnChanges(): void {
    this.zone.runOutsideAngular(() => this.wait());
  }

  ngOnDestroy(): void {
    clearTimeout(this.next);
    clearTimeout(this.settling);
    this.listeners.abort();
    this.heights.disconnect();
    this.appearances.disconnect();
  }

  /** At once, so that nothing in between comes on show. */
  toStart(): void {
    // On a hidden tab nothing scrolls, and the way back finds the slide that was left.
    this.startOnShow = !this.element.clientWidth;
    this.element.scrollTo({ left: 0, behavior: 'instant' });
  }

  private get element(): HTMLElement {
    return this.track.nativeElement;
  }

  private wait(): void {
    clearTimeout(this.next);
    if (this.autoplay && !this.stillness.matches) this.next = setTimeout(() => this.advance(), this.delay);
  }

  private advance(): void {
    const { slides, active, element } = this;
    if (slides.length > 1 && this.isWatched()) {
      const { offsetLeft } = slides.get((active + 1) % slides.length)!.element;
      element.scrollTo({ left: offsetLeft - slides.first.element.offsetLeft, behavior: 'smooth' });
    }
    this.wait();
  }

  /** Not while a finger or the focus is on it, nor under another screen, on another tab or out of sight. */
  private isWatched(): boolean {
    const { element, touched } = this;
    if (document.hidden || touched?.isConnected || element.querySelector(':focus-visible')) return false;
    const { left, top, width, height } = element.getBoundingClientRect();
    return element.contains(document.elementFromPoint(left + width / 2, top + height / 2));
  }

  private appear(): void {
    if (!this.element.clientWidth) return;
    if (this.startOnShow) this.toStart();
    this.settleSoon();
  }

  private settleSoon(): void {
    clearTimeout(this.settling);
    this.settling = setTimeout(() => this.settle(), SETTLED_MS);
  }

  private settle(): void {
    const { scrollLeft, scrollWidth, clientWidth } = this.element;
    if (!clientWidth) return;
    // Nothing to scroll with a single slide.
    const way = scrollWidth - clientWidth;
    const active = way > 0 ? Math.round((scrollLeft / way) * (this.slides.length - 1)) : 0;
    this.show(this.slides.get(active)?.element);
    if (active === this.active) return;
    this.zone.run(() => {
      this.active = active;
      this.slideChange.emit(active);
    });
    this.wait();
  }

  private show(slide: HTMLElement | undefined): void {
    if (slide === this.shown) return;
    this.shown = slide;
    this.heights.disconnect();
    if (slide) this.heights.observe(slide);
    else this.element.style.height = '';
  }

  private fitHeight({ offsetHeight }: HTMLElement): void {
    // On a hidden tab nothing has a height.
    if (offsetHeight) this.element.style.height = `calc(${offsetHeight}px + 2 * var(--kv-space-2))`;
  }
}
