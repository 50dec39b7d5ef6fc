import { Directive, ElementRef, OnDestroy, inject } from '@angular/core';

const listStep = 60;

/** Fades in. The fades themselves are classes of the theme. */
@Directive({ selector: '[kvFade]', host: { class: 'kv-fade-in' } })
export class FadeDirective {}

/** Fades in, and out when it leaves. */
@Directive({
  selector: '[kvFadeInOut]',
  host: { 'animate.enter': 'kv-fade-in', 'animate.leave': 'kv-fade-out' },
})
export class FadeInOutDirective {}

/** Fades the children that come into a list in one after another. */
@Directive({ selector: '[kvList]' })
export class ListDirective implements OnDestroy {
  private readonly observer = new MutationObserver((changes) => {
    const added = changes
      .flatMap(({ addedNodes }) => [...addedNodes])
      .filter((node) => node instanceof HTMLElement && node.isConnected) as HTMLElement[];
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    added.forEach((element, index) =>
      element.animate(
        { opacity: [0, 1] },
        { duration: 200, delay: index * listStep, easing: 'ease-out', fill: 'backwards' },
      ),
    );
  });

  constructor() {
    this.observer.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement, { childList: true });
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
  }
}

/** A row of a `kvList` fades out when it leaves. */
@Directive({ selector: '[kvListRow]', host: { 'animate.leave': 'kv-fade-out' } })
export class ListRowDirective {}

/** For a component's `imports`: `kvFade`, `kvFadeInOut`, and `kvList` with `kvListRow`. */
export const SharedAnimations = [FadeDirective, FadeInOutDirective, ListDirective, ListRowDirective] as const;
