import { Component, ElementRef, Input, NgZone, OnChanges, OnDestroy, OnInit, inject, viewChild } from '@angular/core';

import { inTime } from '@core/http/no-answer';
import { script } from '@core/scripts';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { priceText } from '@kit/result/amounts';
import { ChartKind, ChartPoint, placeOfGreatest } from './chart-point';
import type { Drawing, drawChart } from './draw-chart';

/**
 * Few values over time, as bars or as a line. A tap anywhere in a column shows its amount; the greatest one's shows at
 * first. The code that draws comes with the first chart.
 */
@Component({
  selector: 'kv-chart',
  imports: [LoadFailedComponent],
  templateUrl: './chart.component.html',
  styleUrl: './chart.component.scss',
  host: { role: 'group', '[attr.aria-label]': 'title' },
})
export class ChartComponent implements OnInit, OnChanges, OnDestroy {
  @Input() kind: ChartKind = 'bars';
  @Input({ required: true }) points: readonly ChartPoint[] = [];
  /** Before each amount. */
  @Input() currency?: string = '';
  /** For those who can't see it. */
  @Input() title?: string;
  /** Writes a value on the vertical axis; without it there is none. */
  @Input() scaleLabel?: (value: number) => string;

  protected chosen = -1;
  protected drawing?: Drawing;
  protected failed = false;

  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');
  private readonly zone = inject(NgZone);
  private draw?: typeof drawChart;
  /** In a screen that is still opening there is no width yet: it tells when there is. */
  private readonly sizes = new ResizeObserver(() => this.zone.run(() => this.redraw()));

  ngOnInit(): void {
    void this.load();
  }

  ngOnChanges(): void {
    this.chosen = placeOfGreatest(this.points.map(({ value }) => value));
    this.redraw();
  }

  ngOnDestroy(): void {
    this.sizes.disconnect();
  }

  protected async load(): Promise<void> {
    this.failed = false;
    try {
      this.draw = (await inTime(script(import('./draw-chart')))).drawChart;
      this.sizes.observe(this.place().nativeElement);
    } catch (error) {
      console.warn(error);
      this.failed = true;
    }
  }

  protected textOf({ text }: ChartPoint): string {
    return priceText(this.currency, text);
  }

  private redraw(): void {
    if (!this.draw) return;
    const place = this.place().nativeElement;
    this.drawing = place.clientWidth && this.points.length ? this.draw(place, this) : undefined;
  }
}
