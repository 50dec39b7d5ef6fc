/*
 * Feeds fixed sample figures to the chart component as bars and as lines. Raw numbers pass through
 * one helper that adds label, money text and highlight colour, and the class keeps the finished
 * points for its template.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { ChartPoint, placeOfGreatest } from '@kit/chart/chart-point';
import { ChartComponent } from '@kit/chart/chart.component';

const money = (value: number) => `C$${value.toLocaleString('en-US', { minimumFractionDigits: 2 })}`;

function pointsOf(labels: string[], values: number[]): ChartPoint[] {
  // Found once for the whole series, so just the point at that place gets the colour and the
  // others leave it undefined.
  const best = placeOfGreatest(values);
  return values.map((value, place) => ({
    label: labels[place],
    value,
    text: money(value),
    colour: place === best ? '#37C846' : undefined,
  }));
}

@Component({
  selector: 'kv-charts-section',
  imports: [ChartComponent, IonContent],
  template: `
    <ion-content>
      <main class="kv-page">
        <kv-chart class="kv-card" title="Una semana" [points]="week" />
        <kv-chart class="kv-card" title="Un mes" [points]="month" />
        <kv-chart class="kv-card" kind="line" title="Un año" [points]="year" [scaleLabel]="scaleLabel" />
        <kv-chart class="kv-card" kind="line" title="Un solo mes" [points]="year.slice(0, 1)" />
      </main>
    </ion-content>
  `,
})
export class ChartsSectionComponent {
  protected readonly week = pointsOf(
    ['LUN', 'MAR', 'MIÉ', 'JUE', 'VIE', 'SÁB', 'DOM'],
    [1250, 980.5, 0, 1470, 2310.75, 12045, 800],
  );
  /**
   * Repeatable figures from 0 to 999 without a random source: day index 3 gives 1137 % 1000 = 137.
   */
  protected readonly month = pointsOf(
    Array.from({ length: 30 }, (_, day) => String(day + 1)),
    Array.from({ length: 30 }, (_, day) => (day * 379) % 1000),
  );
  protected readonly year = pointsOf(
    'Ene Feb Mar Abr May Jun Jul Ago Sep Oct Nov Dic'.split(' '),
    [320, 410, 380, 520, 610, 590, 720, 680, 840, 910, 870, 12040],
  );

  /**
   * Zero is falsy, so it is written without the currency sign.
   */
  protected readonly scaleLabel = (value: number) => (value ? `C$${value}` : '0');
}
